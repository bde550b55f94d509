// Watches what is left to be hit.
#pragma once

namespace title {

/// Task 48, which waits for the last targets of a game.
void TargetWatchCreateTask();

}  // namespace title
