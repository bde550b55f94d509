// What lies over everything while the title waits for a player: the call to press START, and in a continue the credits.
// The notices of awards are drawn with them.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

void DisplayCueTaskCreate();

// For the next frame:

enum DisplayCueFlag : uint32_t { kHideCredits = 1, kHideCall = 2 };
void DisplayCueSetFlags(uint32_t flags);
/// How far they are moved.
void DisplayCueSetOffset(const Vec2& offset);

}  // namespace title
