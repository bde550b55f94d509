// An aircraft without a shield falls, bursts, and is lost.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/stage_points.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

/// What PlayerRecord::modeTimer counts while it falls.
enum Phase : int32_t { kStarts, kFalls, kBursts, kIsGone };

constexpr float kFallTime = 2;  // seconds
constexpr int32_t kGoneFrames = 120;
constexpr int32_t kTrailEndsAt = 100, kFireEndsAt = 60;  ///< frames that are left then

constexpr float kGravity = 0.005f;  ///< metres a frame, in each frame
constexpr float kDriftKept = 0.98f, kSideDriftKept = 0.96f, kAnglesKept = 0.97f;

constexpr int kTumbles[] = {170, 169};  // motions
constexpr float kPuffScatter = 1.5f;
constexpr Vec2 kTrailSize{2, 2}, kFireSize{2, 2};
constexpr Vec3 kSmokeRises{0, 0.25f, 0.05f};
constexpr int kTrailPoint = 4;  ///< of the stage, which the smoke stays behind with

constexpr float kFallRumble = 0.5f, kBurstRumble = 1;
constexpr int32_t kBurstRumbleFrames = 80;

void StartFall(PlayerRecord& player) {
  if (player.flags & kPlayerLocal) FlowSetTask31Flags(kPartnerIsFalling);
  player.fallSound = SndPlayNoCheck(kSoundPlayerFalls);
  MotionStart(player.motionCursor, kTumbles[RandInt() % 2]);
  // Keeps counting after a burst, as SlowDown() and the end of BurnOut() depend on it too.
  player.mode3Countdown = FrameScale(kFallTime);
  player.fallVelocity = {0, 0, -1};
  player.fallDrift = player.move;
  player.partnerOffset = {};
  // At zero, the first puff comes with the first falling frame.
  player.puffTimer = 0;
  PlayerRumble(player, kFallRumble, player.mode3Countdown, 3);
  player.modeTimer = kFalls;
}

/// True when it has touched something.
bool Sink(PlayerRecord& player) {
  MotionAdvance(player.motionCursor, 1);
  const MotionPose tumble = MotionEvaluate(player.motionCursor).value_or(MotionPose{});
  if (MotionIsAtEnd(player.motionCursor)) MotionSetTime(player.motionCursor, 0);
  player.drawAttitude = player.attitude + tumble.angles;
  player.drawPosition += player.fallVelocity;
  // Comes after the move, so the first frame does not sink yet. By itself this makes 0.5 a frame
  // after 100 frames, and a drop of 0.005 * 4950 = 24.75.
  player.fallVelocity.y -= kGravity;

  const Vec3 start = player.previousDrawPosition - player.move;
  Vec3 way = player.drawPosition - start;
  const bool touches = PlayerCollideMove(player, start, way, nullptr, 1);
  if (touches) player.drawPosition = start + way;
  return touches;
}

void DriftOn(PlayerRecord& player) {
  // The sideways part dies out sooner: after 50 frames about 0.13 of it is left, against 0.36 of
  // the others. fallDrift is kept apart from move, so a move changed by a collision does not carry
  // over into the next frame's drift.
  player.fallDrift = {player.fallDrift.x * kSideDriftKept, player.fallDrift.y * kDriftKept,
                      player.fallDrift.z * kDriftKept};
  player.move = player.fallDrift;
  player.controlAngles = player.controlAngles * kAnglesKept;
  for (f32* control : {&player.yawControl, &player.bankControl, &player.pitchControl}) *control *= kAnglesKept;
  player.attitude = player.controlAngles;
  Vec3 move = player.move;
  PlayerCollideMove(player, player.position, move, nullptr, 1);
  player.move = move;
}

void Smoke(PlayerRecord& player) {
  if (--player.puffTimer <= 0) {
    Vec3 place = player.drawPosition;
    for (int axis = 0; axis < 3; ++axis) place[axis] += RandFloatRange(-kPuffScatter, kPuffScatter);
    SpawnCreate(kBurstSmall, place, {});
    player.puffTimer = static_cast<float>(2 + 2 * RandIntRange(0, 2));
  }
  const EffectParams trail{.position = player.drawPosition, .pair = kTrailSize};
  // The trail is made once, in the first falling frame, and from then on only moved along.
  if (player.trailEffect) {
    EffectApplyParams(player.trailEffect, trail);
    EffectSetDrift(player.trailEffect, StagePointGet(kTrailPoint));
  } else {
    player.trailEffect = EffectCreate(kEffectBurningTrail, kNoObjectList, trail);
  }
}

void Burst(PlayerRecord& player) {
  SndRelease(player.fallSound);
  player.partnerOffset = player.move = {};
  SpawnCreate(kBurstOfPlayer, player.drawPosition, {});
  SndPlay(kSoundPlayerCrashes);
  // Counts from the next step on, so the trail ends 21 steps after the burst, at 99, and the fire
  // after 61, at 59.
  player.explosionCountdown = kGoneFrames;
  PlayerRumble(player, kBurstRumble, kBurstRumbleFrames, 4);
  if (!player.burstEffect) {
    player.burstEffect =
        EffectCreate(kEffectWreckFire, kNoObjectList, {.position = player.drawPosition, .pair = kFireSize});
  }
  player.modeTimer = kIsGone;
}

/// Its last particles die out.
void EndEffect(Ptr<DisplayObject>& effect) {
  // Forgetting the effect makes further calls do nothing, which BurnOut() needs because it comes
  // here in each later frame.
  if (effect) EffectStop(effect, false);
  effect = nullptr;
}

void BurnOut(PlayerRecord& player) {
  player.flags |= kPlayerHidden;
  if (player.explosionCountdown < kTrailEndsAt) {
    EndEffect(player.trailEffect);
    if (player.explosionCountdown < kFireEndsAt) EndEffect(player.burstEffect);
  } else {
    for (DisplayObject* effect : {+player.trailEffect, +player.burstEffect}) {
      EffectApplyParams(effect, {.position = player.drawPosition, .direction = kSmokeRises, .pair = kFireSize});
      EffectSetDrift(effect, {});
    }
  }
  // Waits for both, so an aircraft that hits something early is not lost before its falling time
  // has run out as well.
  if (player.explosionCountdown > 0 || player.mode3Countdown > 0) return;
  player.controlAngles = {};
  player.mode = PlayerMode::IsLost;
  // The vibration and the partner's flag belong to the local player alone; StartFall() set that
  // flag under the same condition.
  if (!(player.flags & kPlayerLocal)) return;
  PadSlotStopVibration(0);
  FlowClearTask31Flags(kPartnerIsFalling);
}

void SlowDown(PlayerRecord& player) {
  player.controlAngles = player.controlAngles * kAnglesKept;
  const float left = static_cast<float>(player.mode3Countdown) / static_cast<float>(FrameScale(kFallTime));
  const float fallen = std::clamp(1 - left, 0.f, 1.f);
  player.controlThird = -1;
  // The cube brakes late: halfway through the fall, 0.125 of what is left to -1 goes in a frame,
  // and at its end all of it.
  player.throttle += (-1 - player.throttle) * fallen * fallen * fallen;
}

}  // namespace

void PlayerDestroyedStep(PlayerRecord& player) {
  // Counts down before the phases, so a countdown set by one of them keeps its full value until
  // the next step.
  for (s32* countdown : {&player.mode3Countdown, &player.explosionCountdown}) {
    if (*countdown > 0) --*countdown;
  }
  // Expects modeTimer to be kStarts when the aircraft is destroyed. The phases are tested in order
  // without an else, so one call can go through several: the start falls at once, and a touch
  // bursts and begins to burn out in the same frame.
  if (player.modeTimer == kStarts) StartFall(player);
  if (player.modeTimer == kFalls) {
    const bool touches = Sink(player);
    DriftOn(player);
    Smoke(player);
    // With nothing to hit, it bursts in the air when the time is up.
    if (touches || player.mode3Countdown <= 0) player.modeTimer = kBursts;
  }
  if (player.modeTimer == kBursts) Burst(player);
  if (player.modeTimer == kIsGone) BurnOut(player);
  SlowDown(player);
}

}  // namespace title
