// The players and their aircraft.
#pragma once

namespace title {

/// Makes a player current; -1: the one that the progress record names.
void PlayerRecordsInit(int player);
void PlayerCreateBaseTask();
bool PlayerAnyActive();

/// The number of the current player, 0 or 1.
int PlayerGetIndex();

}  // namespace title
