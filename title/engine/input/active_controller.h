// The controller whose player drives the menus, and which users the title counts on.
#pragma once

namespace title {

/// 0 to 3; -1 when there is none.
int PadGetActiveIndex();
/// Does nothing while there is one. A number that isn't a controller's leaves the title without one.
void PadSetActiveIfNone(int controller);

/// A claimed controller's player is one whose sign-out matters.
void ControllerSetClaimed(int controller, bool claimed);
void ControllerClaimIfNotActive(int controller, bool claimed);

/// Not while a claimed player's sign-out is waiting to be dealt with.
bool ProfileIsSignedIn(int controller);
/// Whether the active player is connected to the console's network.
bool LiveActiveUserOnline();

}  // namespace title
