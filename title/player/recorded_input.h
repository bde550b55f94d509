// Input from a file, in place of the first pad's.
#pragma once

#include <cstdint>

namespace title {

/// Starts to load a recording; a number below 0 ends it. It waits until InputPlaybackSetHold lets it play, and steers
/// no more after its end.
void InputFileRequest(int32_t number);
bool InputFileIsReady();
void InputPlaybackSetHold(bool holds);

}  // namespace title
