// The pause that holds the game's tasks and effects.
#pragma once

namespace title {

void PauseStateInit();
void PauseTaskCreate();

bool PauseIsActive();
/// While it is, only the root task updates.
bool PauseSecondIsActive();

/// From now on the game can be paused.
void PauseStateAllow();
/// Ends a pause, and allows none.
void PauseStateClear();

}  // namespace title
