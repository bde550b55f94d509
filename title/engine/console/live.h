// The online services as a whole.
#pragma once

namespace title {

void LiveStartup();
/// Reads what the system has to say. Once a frame.
void LiveDispatchNotifications();

/// For the console's network: whether an invitation waits and the active player is there to follow it.
bool LiveInviteReady();

}  // namespace title
