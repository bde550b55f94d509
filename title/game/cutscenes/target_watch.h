// Follows the scenes at the end of a game.
#pragma once

#include <cstdint>

namespace title {

struct TargetWatchWork {
  int32_t frames;  ///< five seconds
  int32_t step;    ///< 1: the first scene is played, 2: it is over; 3 and 4: the same for the second one
};

/// Task 48.
void TargetWatchCreateTask();

}  // namespace title
