// What the player's bonus options mean for the game.
#pragma once

namespace title {

// In every game.

/// Whether play is free: no continue takes a credit.
bool OptIsByte0Eq4();
/// The credits of a game.
int OptGetByte0Mapped();

// In normal games.

/// The aircraft of a game.
int OptGetByte1Mapped();

// Aiming.
bool OptIsByte2Eq1();  ///< the marker is always large
bool OptIsByte2Eq2();  ///< there is none
bool OptIsByte2Eq3();  ///< targets needn't be near it

// Weapons.
bool OptIsByte3Eq1();  ///< missiles don't come back
bool OptIsByte3Eq2();  ///< missiles never run out
bool OptIsByte4Eq1();  ///< missiles are fired by themselves
bool OptIsByte5Eq1();  ///< the gun does more damage, and reaches farther
bool OptIsByte5Eq2();  ///< the gun does less damage
bool OptIsByte6Eq1();  ///< the gun always fires

// The gauge of the special mode.
float OptGetByte7Factor();  ///< how fast it fills
bool OptIsByte7Eq3();       ///< it isn't used up

// The shield.
bool OptIsByte8Eq1();       ///< hits do half the damage
float OptGetByte8Mapped();  ///< how much of it there is, 0 to 1
bool OptIsByte8Eq3();       ///< hits do none

// What enemies don't fire. Each value adds to the one before.
bool OptIsByte9In1To5();  ///< guns
bool OptIsByte9In2To5();  ///< mines
bool OptIsByte9In3To5();  ///< missiles, and barriers are off
bool OptIsByte9In4To5();  ///< anything

// What isn't shown.
bool OptIsByte10Is1Or3();  ///< trails of smoke and fire
bool OptIsByte10Is2Or3();  ///< debris
bool OptIsByte10Eq3();     ///< effects, except for weather
bool OptIsByte10Eq4();     ///< displays

// The throttle: the aircraft goes at full speed, or stalls, all the time.
bool OptIsByte11Eq1();
bool OptIsByte11Eq2();

/// Whether chains of hits last longer.
bool OptIsByte12Eq1();
/// Whether chains of hits never end in flight.
bool OptIsByte12Eq2();

/// Whether the last stages may always be played.
bool OptIsByte13Eq1();

}  // namespace title
