// The players' profiles and options.
#pragma once

namespace title {

void ProfileInit();
/// Writes changes back. Once a frame.
void ProfileUpdate();

}  // namespace title
