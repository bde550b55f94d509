// The players and their aircraft, for the rest of the game. Where they are is told by
// title/engine/world/player_flight.h.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/world/player_flight.h"
#include "title/game/scores/score.h"

namespace title {

struct Capsule;

/// Makes a player current; -1: the one who played last.
void PlayerRecordsInit(int player);
/// The task that lets players join and continue, in a pause too.
void PlayerCreateBaseTask();
/// The tasks that fly the aircraft.
void PlayerCreateTasks(uint32_t runMode);

void PlayersStartGame();
/// Forgets what was chosen, too.
void PlayersEndGame();
// For a flight that the title shows by itself: before and after it.
void PlayerLocalReset();
void PlayersClearOut();
/// Gives the camera its place in the next stage.
void PlayerApplyStageParams();

/// Whether somebody plays.
bool PlayerAnyActive();

// What belongs to player 0 or 1, or to the current one.
ScoreRecord& PlayerGetSubRecord(int player);
/// At most 7 characters.
const char* PlayerGetName(int player);
void PlayerSetName(int player, const char* name);
/// The aircraft, 0 to 2, and its colors, 0 to 4. Others become the nearest one.
int32_t PlayerGetAircraftChoice(int player = kCurrentPlayer);
void PlayerSetAircraftChoice(int player, int32_t aircraft);
int32_t PlayerGetVariantChoice(int player = kCurrentPlayer);
void PlayerSetVariantChoice(int player, int32_t variant);

bool PlayerIsPlaying(int player = kCurrentPlayer);
/// Whether he has lost his last aircraft.
bool PlayerIsDown(int player = kCurrentPlayer);
/// Whether his aircraft falls.
bool PlayerIsDestroyed(int player = kCurrentPlayer);

/// What ActorCreate and ActorReset take for an aircraft and its colors. Any number counts as one that there is.
int32_t PlayerAircraftParamOf(int32_t aircraft);
int32_t PlayerVariantWordOf(int32_t variant);

// All others tell about the current player.

int32_t PlayerGetAircraftParam();  ///< the kind of his actor

// His aircraft's place and motion. Motions are those of one frame.
Vec3 PlayerGetDrawPosition();
Vec3 PlayerGetRollDelta();     ///< what the roll adds to the move
Vec3 PlayerGetRelativeMove();  ///< in parts of the cruise speed, which isn't in it

// The controls, from -1 to 1.
float PlayerGetThrottle();
float PlayerGetLateralControl();
struct PlayerBankPitch {
  float bank, pitch;
};
PlayerBankPitch PlayerGetBankPitch();

/// The way in a frame.
struct PlayerSpeeds {
  float slow, cruise, fast;
};
PlayerSpeeds PlayerGetSpeeds();

/// He may leave the heights between floor and ceiling by the limit band.
struct PlayerHeightBand {
  float floor, ceiling, limitBand;
};
PlayerHeightBand PlayerGetHeightBand();
/// How far the band's middle has moved in this frame. So far nobody asks.
float PlayerGetHeightShift();

struct PlayerRadii {
  float separation;  ///< that he keeps from what he could touch
  float hit;
};
PlayerRadii PlayerGetRadii();
bool PlayerSegmentHits(const Capsule& capsule);
/// Whether he has touched something in this frame.
bool PlayerGetCollided();

struct PlayerRoll {
  bool isRolling;
  bool isOver;  ///< and waits for the camera
  float angle;
  float progress;  ///< 0 to 1
  float radius;    ///< below 0: to the left
};
PlayerRoll PlayerGetRoll();

/// Where he aims, from the middle of the screen; none while he doesn't fly.
std::optional<Vec2> PlayerGetAimOffset();
Vec3 PlayerGetAimPoint();  ///< in the world
/// How far the special mode has opened the marker, 0 to 1.
float PlayerGetAimBlend();

bool PlayerSpecialModeChanged();  ///< in this frame
/// How fast things move while he is in the special mode; 1 otherwise.
float PlayerGetSpecialScale();
/// Full is 1, as the special mode wants it.
void PlayerSetGauge(float level);
/// Fills it, with a sound.
void PlayerGaugeAdd(float amount);
/// Fills it once the special mode is over.
void PlayerAddGaugeBonus(float amount);

/// Whether he steers the aircraft.
bool PlayerControlsActive();
/// He never loses his last aircraft. Only while no game is played.
void PlayerSetKeepLife(bool on);
/// Whether a beam that he was to avoid has touched him.
bool PlayerGetFlag15();
void PlayerSetFlag15(bool on);

/// Parts of the display that are drawn up to this level are hidden; 0: none.
int32_t PlayerGetHudThreshold();
void PlayerSetHudThreshold(int32_t level);

/// 1 when the player continues, -1 when he doesn't, 0 while he hasn't decided.
int PlayerGetContinueResult();
/// 0: yes, 1: no.
int PlayerGetContinueCursor();
/// Frames that are left to decide.
int32_t PlayerGetContinueTimer();
/// The decision waits while this is on, and the game steers.
void PlayersSetContinueHold(bool on);

}  // namespace title
