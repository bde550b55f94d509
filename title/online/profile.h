// The players' profiles and options.
#pragma once

namespace title {

void ProfileInit();
/// Writes changes back. Once a frame.
void ProfileUpdate();

/// Grants a controller's player an award; -1: the active one's.
void ProfileSetAwardBit(int award, int controller);

}  // namespace title
