// What the title's data say about each award, and about the options that awards unlock.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kAwardCount = 35, kBonusOptionCount = 14;

inline const Static<u32[kAwardCount]> awardThresholds{0x82001460};  ///< as the menu shows them
inline const Static<u8[kAwardCount]> awardCounters{0x820014EC};     ///< of their progress; 0x80 and up: none
inline const Static<u32[kAwardCount]> awardNotices{0x82001510};     ///< the kind of notice, 0 to 2
inline const Static<u32[kAwardCount]> awardIcons{0x820015A0};       ///< image ids
inline const Static<u32[kAwardCount]> awardOptions{0x82001630};     ///< the option that it unlocks a value of

inline const Static<u32[kBonusOptionCount]> bonusDefaults{0x820016BC};
inline const Static<u32[kBonusOptionCount]> bonusAwards{
    0x820016F4};  ///< it unlocks the last value; the one before it, the value before

}  // namespace title
