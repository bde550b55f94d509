// The online services as a whole.
#pragma once

#include <cstdint>

namespace title {

void LiveStartup();
/// Reads what the system has to say. Once a frame.
void LiveDispatchNotifications();
/// Starts the game by this function. When that fails the title goes on with its screens alone.
void LiveTitleStart(void (*start)());

/// Tells the friends of a controller's player, or of all players for -1, what he is doing.
void LiveUpdatePresence(int controller);

/// Whether an invitation waits and the active player is there to follow it.
bool LiveInviteReady();

/// Tells the console which awards a player has, a bit for each.
void AwardQueueMask(int controller, uint32_t awards);
/// Once a frame.
void AwardQueueFlush();

}  // namespace title
