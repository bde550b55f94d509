// Reads how the active player likes to play, as his console knows it.
#pragma once

namespace title {

/// Chooses a player who is signed in when there is no active one.
void ProfileSettingsStart();
bool ProfileSettingsIdle();

/// Whether the active player is signed in.
bool ProfileActiveIsSignedIn();

}  // namespace title
