// The pause that holds the game's tasks and effects.
#pragma once

namespace title {

bool PauseIsActive();
/// While it is, only the root task updates.
bool PauseSecondIsActive();

}  // namespace title
