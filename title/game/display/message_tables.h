// What the radio messages of the game say.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int32_t kMessageCount = 943;

// A message is a place in each of these lists.

/// Its cue, which also names its voice; -1 ends the list.
inline const Static<s32[kMessageCount + 1]> messageCues{0x82530E10};
/// Not 0: it is only heard.
inline const Static<u8[kMessageCount + 1]> messageIsHeardOnly{0x82531CD0};
/// The greater, the more important.
inline const Static<s8[kMessageCount + 1]> messagePriorities{0x82532080};

/// One list for each language class.
inline const Static<Ptr<const Ptr<const char>>[2]> messageTexts { 0x82532434 };

}  // namespace title
