// The screen on which the player chooses a mode of the game.
#pragma once

namespace title {

void ModeScreenOpen();
void ModeScreenClose();
bool ModeScreenIsOpen();
void ModeScreenReset();

}  // namespace title
