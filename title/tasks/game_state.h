// The state of the game in progress.
#pragma once

#include <cstdint>

namespace title {

/// The step of the game's flow; -1 while no game runs.
int32_t GameStateGetStep();

}  // namespace title
