// The players and their aircraft.
#pragma once

#include "title/tasks/score.h"
#include "title/vector.h"

namespace title {

/// Makes a player current; -1: the one that the progress record names.
void PlayerRecordsInit(int player);
void PlayerCreateBaseTask();
bool PlayerAnyActive();

/// The number of the current player, 0 or 1.
int PlayerGetIndex();
bool PlayerIsCurrent(int player);  ///< true for -1

// Of player 0 or 1, or the current one.
constexpr int kCurrentPlayer = -1;
ScoreRecord& PlayerGetSubRecord(int player);
/// At most 7 characters.
const char* PlayerGetName(int player);
void PlayerSetName(int player, const char* name);
/// The aircraft, 0 to 2, and its colours.
int32_t PlayerGetAircraftChoice(int player = kCurrentPlayer);
void PlayerSetAircraftChoice(int player, int32_t aircraft);
int32_t PlayerGetVariantChoice(int player = kCurrentPlayer);
void PlayerSetVariantChoice(int player, int32_t variant);

bool PlayerIsPlaying(int player = kCurrentPlayer);
/// Whether he has lost his aircraft.
bool PlayerIsDown(int player = kCurrentPlayer);

// Of the current player.
Vec3 PlayerGetPosition();
float PlayerGetThrottle();
bool PlayerIsSpecialMode();
/// Whether he steers the aircraft.
bool PlayerControlsActive();
/// Parts of the display that are drawn up to this level are hidden; 0: none.
int32_t PlayerGetHudThreshold();
/// Fills the gauge of the special mode, with a sound.
void PlayerGaugeAdd(float amount);
/// Fills it once the special mode is over.
void PlayerAddGaugeBonus(float amount);

void PlayersStartGame();
/// Also forgets what was chosen.
void PlayersEndGame();
/// The tasks that fly the aircraft.
void PlayerCreateTasks(uint32_t runMode);

/// 1 when the player continues, -1 when he doesn't, 0 while he hasn't decided.
int PlayerGetContinueResult();
/// 0: yes, 1: no.
int PlayerGetContinueCursor();
/// Frames that are left to decide.
int32_t PlayerGetContinueTimer();
/// The decision waits while this is on.
void PlayersSetContinueHold(bool on);

}  // namespace title
