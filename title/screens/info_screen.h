// Says what happened to a controller or a player.
#pragma once

#include <cstdint>

namespace title {

void InfoScreenClose();

/// Notes gallery items that the game has unlocked, a bit for each.
void InfoScreenAddUnlocks(uint32_t items);

}  // namespace title
