// The pause that holds the game's tasks and effects.
#pragma once

#include <cstdint>

namespace title {

/// Task 28, which acts on the requests once in each frame.
void PauseTaskCreate();

bool PauseIsActive();
/// Whether only the root task updates. There is no such pause in this title.
constexpr bool PauseSecondIsActive() { return false; }

/// From now on the game can be paused.
void PauseStateAllow();
/// Ends a pause, and allows none.
void PauseStateClear();

enum class PauseCommand : int32_t {
  Pause,
  Resume,
  Step,  ///< runs one frame of a paused game
  Toggle,
};
/// False while the game can't be paused.
bool PauseRequest(PauseCommand command);

}  // namespace title
