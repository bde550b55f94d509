// The state of the game in progress.
#pragma once

#include <cstdint>

namespace title {

void GameStateReset();
/// Once for each update pass.
void GameStateUpdatePose();

/// The step of the game's flow; -1 while no game runs.
int32_t GameStateGetStep();

/// Asks for the game to be left.
void GameStateSetFlag21();

}  // namespace title
