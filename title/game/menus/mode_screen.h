// The screen on which the player chooses a kind of game.
#pragma once

namespace title {

void ModeScreenOpen();
void ModeScreenClose();
bool ModeScreenIsOpen();
void ModeScreenReset();

/// Whether a game was chosen since the last question.
bool ModeScreenTakeDone();
/// Lets the screen save the profiles when it opens after a normal game.
void ModeScreenMarkSave();

}  // namespace title
