// Counts what earns the player awards, and grants them.
#pragma once

#include <cstdint>

namespace title {

void AwardCheckScore(uint32_t score);
void AwardCounterInc4();  ///< a kill with an aimed shot
void AwardCounterInc7();  ///< a kill

}  // namespace title
