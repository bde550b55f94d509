// Tells the console what its players have earned.
#pragma once

#include <cstdint>

namespace title {

void AwardNamesTell();
/// Which awards a player has, a bit for each.
void AwardQueueMask(int controller, uint32_t awards);
/// Once a frame.
void AwardQueueFlush();

}  // namespace title
