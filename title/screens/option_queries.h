// What the player's bonus options mean for the game.
#pragma once

namespace title {

/// Whether play is free: no continue takes a credit.
bool OptIsByte0Eq4();
/// The credits of a game.
int OptGetByte0Mapped();

/// Whether chains of hits last longer.
bool OptIsByte12Eq1();
/// Whether chains of hits never end in flight.
bool OptIsByte12Eq2();

/// Whether the last stages may always be played.
bool OptIsByte13Eq1();

}  // namespace title
