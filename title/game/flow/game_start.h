// The game from its start to its end.
#pragma once

namespace title {

/// Starts what the game stands on and the tasks that live as long as it does. From then on the application runs its
/// frames.
void GameStartUp();
/// One frame. After a request to quit, the next one ends the game.
void GameFrameHook();

}  // namespace title
