// The screen on which the player chooses a mode of the game.
#pragma once

#include <cstdint>

namespace title {

void ModeScreenOpen();
void ModeScreenClose();
bool ModeScreenIsOpen();
void ModeScreenReset();

/// The mode that was chosen last: 0 for the main one.
int32_t ModeScreenGetKind();
/// Whether a game of the main mode is played.
bool ModeIs7Kind0();

}  // namespace title
