// Who steers, and how fast the aircraft is to fly.
#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/input/game_input.h"
#include "title/engine/world/played_scene.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr float kTouched = 0.1f;  ///< the stick
// Below this a stick counts as centred.
constexpr float kIdle = 0.01f;

// The boost lasts while the stick is pushed far enough, and no longer than this. Then it has to be let go first.
constexpr float kBoostFrom = 0.9f, kBoostUntil = 0.5f;
constexpr float kBoostTime = 6;  ///< seconds
// Commands from 0 to 0.9 are halved, so without a boost the throttle is led to 0.45 at most.
constexpr float kWithoutBoost = 0.5f;

// Looks at pad 0 alone. Small movements of a stick up to 0.1 don't count, so one that rests off
// its centre doesn't end the hands-off time.
bool PlayerDoesSomething() {
  const auto isTouched = [](GameInput axis) { return std::abs(GameInputGetAnalog(0, axis)) > kTouched; };
  return isTouched(kInputLateral) || isTouched(kInputVertical) || isTouched(kInputThrottle) ||
         GameInputTestButton(0, kInputGun) || GameInputTestButton(0, kInputMissile) ||
         GameInputTestButton(0, kInputSpecial);
}

// Without the controls flag the stick reads as zero. The local player's comes from the pad, the
// other one's from the partner session. The third axis changes its sign on the way: -1 on the
// stick is full throttle.
void ReadStick(PlayerRecord& player) {
  const bool isLocal = player.flags & kPlayerLocal;
  Vec3 stick{};
  if (player.flags & kPlayerControls) {
    stick = isLocal ? Vec3{GameInputGetAnalog(0, kInputLateral), GameInputGetAnalog(0, kInputVertical),
                           GameInputGetAnalog(0, kInputThrottle)}
                    : PartnerGetFlight().stick;
  }
  player.controlLateral = stick.x;
  player.controlVertical = stick.y;
  player.controlThird = -stick.z;
  if (!isLocal) return;
  // With this option a centred stick already means full throttle, and only pulling it back past
  // 0.01 slows the aircraft. The next option is its mirror image: full braking unless the stick is
  // pushed.
  if (OptIsByte11Eq1() && player.controlThird >= -kIdle) player.controlThird = 1;
  if (OptIsByte11Eq2() && player.controlThird <= kIdle) player.controlThird = -1;
}

/// What the throttle is to become.
float BoostStep(PlayerRecord& player) {
  const float command = player.controlThird;
  const bool isLetGo = command <= kBoostUntil || (std::abs(command) < kIdle && std::abs(player.throttle) < kIdle);
  // A negative count means that the boost is used up. Until the stick is let go the command is
  // held to 0.9, which the caller halves to 0.45.
  if (player.boostFrames < 0) {
    player.flags &= ~kPlayerBoostRuns;
    if (isLetGo) player.boostFrames = 0;
    return std::min(command, kBoostFrom);
  }
  // Starting takes 0.9, but going on only takes more than 0.5: a stick at 0.7 keeps a running
  // boost and doesn't begin one.
  if (command >= kBoostFrom) player.flags |= kPlayerBoostRuns;
  if (!(player.flags & kPlayerBoostRuns)) return command;

  // Time counts only at full throttle, so the climb up to it costs nothing.
  if (player.throttle >= 1) ++player.boostFrames;
  // The option that holds the throttle open also keeps the boost from running out.
  if (OptIsByte11Eq1()) player.boostFrames = 0;
  const bool isOver = player.boostFrames >= FrameScale(kBoostTime);
  if (isOver || isLetGo) {
    // A boost that ran out has to be let go first (-1). One that was let go early may start again
    // at once (0).
    player.boostFrames = isOver ? -1 : 0;
    player.flags &= ~kPlayerBoostRuns;
  }
  return 1;
}

}  // namespace

// Clears what the last frame left in the flags and decides who steers in this one. It has to run
// before PlayerThrottleUpdate, which reads the controls flag.
void PlayerControlGate(PlayerRecord& player) {
  // Kept before this frame moves anything, so that the last frame's place is still known.
  player.previousPosition = player.position;
  player.previousDrawPosition = player.drawPosition;
  player.flags &= ~(kPlayerHitTaken | kPlayerCollided | kPlayerFaceContact | kPlayerDamaged | kPlayerBodyHit |
                    kPlayerHandsOff | kPlayerHidden | kPlayerControls);
  player.hitRecord = nullptr;
  player.contactSurface = player.damageThisFrame = 0;
  player.contactOffset = player.collisionCorrection = player.separationCorrection = {};

  player.flags |= kPlayerShown;
  const bool flies = player.mode == PlayerMode::Flies && !(player.statusBits & (kStatusDown | kStatusGameOver));
  if (StageRecInPlay() && flies && !Task39GetTarget() && !GameStateTestFlag30()) player.flags |= kPlayerControls;
  if (Task39GetTarget()) player.flags &= ~kPlayerShown;
  const bool isPartner = !(player.flags & kPlayerLocal);
  if (isPartner) {
    // This replaces what was decided above: the partner steers just when the current player does.
    PlayerSetFlag(player, kPlayerControls, PlayerCurrent().flags & kPlayerControls);
    if (player.stock <= 0) player.flags &= ~kPlayerShown;
  }

  if (player.handsOffFrames > 0) {
    // Any touch ends the time at once instead of pausing it, and a partner has none at all.
    player.handsOffFrames = isPartner || PlayerDoesSomething() ? 0 : player.handsOffFrames - 1;
  }
  if (player.handsOffFrames > 0 || GameStateTestFlag30()) player.flags |= kPlayerHandsOff;
}

// Turns the command into a target, and moves the throttle towards it by no more than throttleRate
// a call. A rate of 0.05 takes it from 0.4 to 1 in 12 calls.
void PlayerThrottleUpdate(PlayerRecord& player) {
  ReadStick(player);
  float target = BoostStep(player);
  // 0.8 becomes 0.4. A boost's 1 lies above the range and braking below it, so both stay whole.
  if (target >= 0 && target <= kBoostFrom) target *= kWithoutBoost;
  PlayerSetFlag(player, kPlayerBoosts, player.flags & kPlayerBoostRuns);

  // A falling aircraft keeps the throttle that it had.
  if (player.mode != PlayerMode::Falls) {
    const float step = player.flight.throttleRate;
    player.throttle = std::clamp<float>(target, player.throttle - step, player.throttle + step);
  }
  player.throttle = ClampControl(player.throttle);
}

}  // namespace title
