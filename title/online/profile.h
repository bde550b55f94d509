// The players' profiles and options.
#pragma once

namespace title {

void ProfileInit();
/// Writes changes back. Once a frame.
void ProfileUpdate();

constexpr int kActiveController = -1;
/// Grants a controller's player an award.
void ProfileSetAwardBit(int award, int controller = kActiveController);

}  // namespace title
