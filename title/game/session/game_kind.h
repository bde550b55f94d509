// The kind of game that the player has chosen.
#pragma once

namespace title {

enum GameKind { kNoGame = -1, kNormalGame = 0, kScoreAttack = 1, kStageSelect = 3 };

/// What was chosen last.
GameKind ModeScreenGetKind();
void ModeScreenSetKind(GameKind kind);

/// Whether a normal game is played.
bool ModeIs7Kind0();
/// Whether a game is played in which only points count, or one stage.
bool ModeIs7Kind1Or3();

}  // namespace title
