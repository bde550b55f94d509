// What the players' friends read about them.
#pragma once

namespace title {

/// Tells the friends of a controller's player, or of all players for -1, what he is doing.
void LiveUpdatePresence(int controller);
/// Tells the friends of all players when somebody has signed in or out. Once a frame.
void LivePresenceStep();

}  // namespace title
