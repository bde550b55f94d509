// Short messages that blink on the screen.
#pragma once

#include <cstdint>

namespace title {

void DisplayCueTaskCreate();
/// Shows cue 0 to 10 for some frames.
void DisplayCueStart(int32_t cue, int32_t duration);
/// Cue 2 in another style.
void DisplayCueStartKind2(int32_t style, int32_t duration);
void DisplayCueSuppressBlink(bool suppress);
void DisplayCueSetFlags(uint32_t flags);

}  // namespace title
