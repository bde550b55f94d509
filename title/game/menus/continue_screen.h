// Asks whether the player continues, over the game.
#pragma once

namespace title {

void GsctCreateTask();
void GsctKillTask();

}  // namespace title
