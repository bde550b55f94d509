// The notice that takes over the screen when the game can't go on.
#pragma once

#include <cstdint>

namespace title {

enum GameError : int32_t {
  kNoError = 0,
  kDisplayError = 1,
  kDisplayError104 = 3,
  kDisplayError105 = 4,  ///< to 108
  kMustRestart = 6,
  kGameError = 7,  ///< with a detail
  kDisplayStopped = 8,
};

/// Shows what the game record tells. Stays until the task is killed.
void MmieTaskCreate();

}  // namespace title
