// Lets the player enter his name after a game.
#pragma once

namespace title {

/// Task 49, which tells the game's flow when it is done.
void Task49Create();

}  // namespace title
