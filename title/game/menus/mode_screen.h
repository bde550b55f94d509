// The screen on which the player chooses a mode of the game.
#pragma once

#include <cstdint>

namespace title {

void ModeScreenOpen();
void ModeScreenClose();
bool ModeScreenIsOpen();
void ModeScreenReset();

enum GameKind { kNoGame = -1, kNormalGame = 0, kScoreAttack = 1, kStageSelect = 3 };
/// What was chosen last.
GameKind ModeScreenGetKind();
/// Whether a normal game is played.
bool ModeIs7Kind0();
/// Whether a game is played in which only points count, or one stage.
bool ModeIs7Kind1Or3();
/// Whether a game was chosen since the last question.
bool ModeScreenTakeDone();
/// Lets the screen save the profiles when it opens after a normal game.
void ModeScreenMarkSave();

}  // namespace title
