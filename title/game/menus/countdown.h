// The time that a player has for a choice.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

/// Takes away a frame, with a sound in each of the last seconds.
void CountDown(s32& frames);

}  // namespace title
