// The steps of a player and his aircraft, one after another in each update pass, and what they share. They are for the
// player's own modules.
#pragma once

#include <algorithm>

#include "title/game/player/player_record.h"

namespace title {

constexpr float kContinueTime = 10;  ///< seconds in which he decides whether he continues

// Set-up, at the start of a stage and when the player continues.

/// All that the stage, the aircraft and the options say.
void PlayerStageSetup(PlayerRecord& player);
void PlayerInitAimSprite(PlayerRecord& player);
/// Where and how he starts to fly: the player in a stage, a partner when he joins.
void PlayerSetUp(PlayerRecord& player);
/// Takes away what sounds, shines and is shown around his aircraft.
void PlayerRelease(PlayerRecord& player);
void PlayerActorCreate(PlayerRecord& player);

// In each update pass, in this order.

/// Whether he steers, and whether the aircraft is shown. Forgets what happened in the last pass.
void PlayerControlGate(PlayerRecord& player);
/// Follows the change from one stage to the next.
void PlayerAreaParamsUpdate(PlayerRecord& player);
/// Reads the stick, and moves the throttle.
void PlayerThrottleUpdate(PlayerRecord& player);
/// The special mode, and the shake at full throttle. A partner's machine tells of his.
void PlayerModeUpdate(PlayerRecord& player);
void PlayerMoveStep(PlayerRecord& player);
void PlayerAimUpdate(PlayerRecord& player);
void PlayerHitUpdate(PlayerRecord& player);
void PlayerHitTimersUpdate(PlayerRecord& player);
void PlayerSoundUpdate(PlayerRecord& player);
/// The way that he has covered.
void PlayerProgressUpdate(PlayerRecord& player);
/// The sprites of the display.
void PlayerHudUpdate(PlayerRecord& player);

/// Ends the game once he has lost his last aircraft, or asks whether he continues.
void PlayerDownStep(PlayerRecord& player);

/// Later in the same pass: tells the actor how the aircraft flies, and moves what hangs on it.
void PlayerAttachedUpdate(PlayerRecord& player);

// In each draw pass.

/// The aircraft and the display.
void PlayerDrawRecord(const PlayerRecord& player);
/// What surrounds the aircraft in the special mode.
void PlayerEffectDraw(PlayerRecord& player);

// What PlayerMoveStep does in each PlayerMode.
void PlayerEntryStep(PlayerRecord& player);
void PlayerFlyUnderControl(PlayerRecord& player);
void PlayerDestroyedStep(PlayerRecord& player);
void PlayerRecoveryStep(PlayerRecord& player);

// What it does in every mode, before and after that.

/// Goes on with a roll.
void PlayerRollStep(PlayerRecord& player);
/// Throws the aircraft about after a hit.
void PlayerStaggerMotionStep(PlayerRecord& player);
/// Tells the stage what he does.
void PlayerStageSignalStep(PlayerRecord& player);

// For these steps.

/// Lets his controller vibrate for some frames, if he likes that.
void PlayerRumble(const PlayerRecord& player, float strength, int32_t frames, int32_t priority);

/// Seconds in which hits do no damage to an aircraft that has just come, times its `staggerFactor`.
constexpr float kSafeTime = 3;
/// How much of its shield an aircraft starts with.
int32_t PlayerStartShield(const PlayerRecord& player);
/// The next one flies in, with something in its gauge and some missiles.
void PlayerSendAircraft(PlayerRecord& player);

/// How he may fly between two stages: 0 stands for the first one, 1 for the second one. The camera follows.
void PlayerSetArea(PlayerRecord& player, int32_t from, int32_t to, float factor);
/// Starts a roll when the stick is thrown from one side to the other.
void PlayerRollGestureStep(PlayerRecord& player);

/// The controls of PlayerFlyUnderControl, from -1 to 1.
struct FlightInput {
  float lateral, vertical, throttle;
};
constexpr float ClampControl(float control) { return std::clamp(control, -1.f, 1.f); }
/// What the game steers instead of him.
FlightInput PlayerProcessInput(PlayerRecord& player, const FlightInput& input);

/// Keeps a move out of all that can be touched. True when something was touched in this pass. What the move keeps of
/// its length is `damping`; while it touches something, it turns to the guide if there is one.
bool PlayerCollideMove(PlayerRecord& player, const Vec3& start, Vec3& move, const Vec3* guide, float damping);

/// Adds the time that he has played since the last call to the statistics.
void PlayerFlushPlayTime(PlayerRecord& player);

}  // namespace title
