// The players' controllers.
#pragma once

namespace title {

void PadClear();
/// Reads the controllers. Once a frame.
void PadPoll();

}  // namespace title
