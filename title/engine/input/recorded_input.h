// Input from a file, in place of the first pad's.
#pragma once

#include <cstdint>

namespace title {

struct PadFrame;

/// Starts to load a recording, which then waits for InputPlaybackSetHold; a number below 0 ends it. After its last
/// frame nothing steers.
void InputFileRequest(int32_t number);
bool InputFileIsReady();
/// While it holds, the pad steers.
void InputPlaybackSetHold(bool holds);

/// Puts the next frame of the recording in place of the pad's. Once for each update pass.
void InputPlaybackStep(PadFrame& frame);

}  // namespace title
