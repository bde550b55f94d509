// Plays the title's closing sequence.
#pragma once

#include <cstdint>

namespace title {

void SequenceTaskCreate();
bool SequenceTaskIsAlive();

// What its scene needs. The demonstration shows that, too.
constexpr int kCreditsBanks[] = {3, 20, 24, 22, 21, 31, 39, 6, 7, 8, 9};
constexpr int32_t kCreditsSky = 0x18000C;

}  // namespace title
