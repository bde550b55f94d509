// The data of the aircraft. The selection has all aircraft loaded, a game only the chosen one, with its colors, and
// the partner's.
#pragma once

namespace title {

/// Starts to load the colors of the chosen aircraft, and a chosen one that was given up.
void AircraftBanksAcquire();
/// Gives up the other aircraft.
void AircraftBanksDropOthers();

/// Gives up the colors.
void AircraftBanksRelease();
/// Starts to load the other aircraft again.
void AircraftBanksRestoreOthers();

/// Whether any of them is still being loaded.
bool AircraftBanksAreLoading();

}  // namespace title
