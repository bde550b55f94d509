/*
 * Turns the speed and the control inputs of an aircraft into angles and gains for its parts, most
 * of which ease towards a target from one update to the next. ActorMotionUpdate first works out
 * what the kinds share, then branches by the kind's motion. The swept and flapped wings read the
 * gain and lead of that first step, so it has to come before them. ActorMotionReset puts the
 * fields back to their starting values. ActorExternalPose goes the other way: it takes the parts
 * from a given pose and reads the wing angle back out of it.
 */
#include "title/game/actors/actor_motion.h"

#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

constexpr float kLowestGain = 0.5f;
constexpr float kLevelRoll = 0.35f;  // radians; beyond, up and down count for sideways
constexpr float kRollGain = 1;
constexpr float kRollEnds = 0.8f;  // of the way round
constexpr float kRollFade = 5;
constexpr float kFollow = 0.2f;

constexpr float kFixedWingAngle = 20;
constexpr float kWingFollow = 0.05f;
constexpr float kFoldingFollow = 0.1f;
constexpr float kSpreadWingAngle = 45;  // flaps work below
constexpr float kStraightWingAngle = 30;
constexpr float kSwing = 0.05f;
constexpr float kFullSwing = 360;

constexpr float kBrakesBelow = -0.5f;
constexpr float kBrakesOpen = 2, kBrakesClose = 2;  // a second
constexpr float kFlapFollow = 0.5f;
constexpr float kFlapGain = 0.5f;
constexpr float kFlapDecay = 0.1f;

// Covers a fixed share of the remaining way in each call, whatever the frame rate. From 0 towards
// 10 at a rate of 0.2 the value becomes 2, then 3.6.
void Follow(f32& value, float target, float rate) { value = std::fma(rate, target - value, +value); }

void MoveBrakes(Actor& actor, const ActorUpdateParams& params) {
  const int32_t framesPerSecond = FrameScale(1);
  // With a rate of 0 the step is 0 too, which avoids the division and leaves the brakes where they
  // are.
  const float seconds = framesPerSecond ? 1 / static_cast<float>(framesPerSecond) : 0;
  const float target = params.lift < 0 && params.speed < kBrakesBelow ? 1 : 0;
  const float value = actor.fadeValue;
  // The limits keep a step from passing the target. At 60 frames a second a step is 2/60, so the
  // brakes open fully in 30 updates.
  actor.fadeValue = value < target ? std::min(value + kBrakesOpen * seconds, target)
                                   : std::max(value - kBrakesClose * seconds, target);
}

float WingAngle(const ActorMotionParams& kind, const ActorUpdateParams& params) {
  // Boost overrides the throttle. It is squared, so the wings move little at first: half the boost
  // gives a quarter of the way from the fast angle to the boost angle.
  const float boost = params.motionInputE;
  if (boost > 0) return kind.fastAngle + (kind.boostAngle - kind.fastAngle) * boost * boost;
  const auto towards = [&](float angle, float distance) {
    return kind.restAngle + (angle - kind.restAngle) * std::clamp(distance * kind.sweep, 0.f, 1.f);
  };
  // Brings a speed from -1 to 1 into the range 0 to 1, in which the kind's limits are given.
  const float throttle = (params.speed + 1) / 2;
  // With slowBelow at 0.4 and a speed of -0.4, the throttle is 0.3 and the distance 0.25. A sweep
  // of 2 makes that 0.5, half way from the rest angle to the slow one.
  if (kind.slowBelow > throttle) return towards(kind.slowAngle, (kind.slowBelow - throttle) / kind.slowBelow);
  if (kind.fastAbove < throttle) return towards(kind.fastAngle, (throttle - kind.fastAbove) / (1 - kind.fastAbove));
  return kind.restAngle;
}

void ActorMotionSpinA(Actor& actor, const ActorUpdateParams& params) {
  if (!actor.kindEntry->motionParams) return;
  const float wings = WingAngle(*actor.kindEntry->motionParams, params);
  // A negative angle takes the target at once instead of easing towards it.
  if (actor.spinAngle < 0) {
    actor.spinAngle = wings;
  } else {
    Follow(actor.spinAngle, wings, kWingFollow);
  }
  // This goes by the angle the wings are heading for, so the flaps start to move in before the
  // wings have swept back. The test for kindMotionA below uses the angle reached so far.
  if (kSpreadWingAngle > wings) {
    Follow(actor.kindMotionC, actor.motionGain, kFlapFollow);
  } else {
    Follow(actor.kindMotionC, 0, kFlapDecay);
  }
  MoveBrakes(actor, params);
  actor.kindMotionA = kStraightWingAngle > actor.spinAngle ? -actor.motionLead : 0;
  actor.kindMotionB = kFlapGain * actor.motionLead;
}

void ActorMotionSpinB(Actor& actor, const ActorUpdateParams& params) {
  Follow(actor.kindMotionC, actor.motionGain, kFlapFollow);
  MoveBrakes(actor, params);
  actor.kindMotionA = -actor.motionLead;
  actor.kindMotionB = kFlapGain * actor.motionLead;
}

/// How the rudders, ailerons and tail planes turn while the actor rolls round, against the controls at first.
float RollTarget(const ActorUpdateParams& params, float gain) {
  // The fade joins without a jump, as 5 * (1 - 0.8) is 1. It reaches 0 at the end of the roll.
  const float roll = params.motionInputD < kRollEnds ? 1 : kRollFade * (1 - params.motionInputD);
  // While the factor is 1 the control has no share, and the target is 1 or -1 by the sign of
  // motionInputC. At 0.9 of the way round the factor is 0.5, so half the control's share is back.
  return gain * params.motionInputA * (1 - roll) + (params.motionInputC > 0 ? -roll : roll);
}

float RudderTarget(const ActorUpdateParams& params, float gain) {
  const float roll = params.angles.z;
  const float sideways = gain * params.motionInputA, upwards = gain * params.motionInputB;
  // Up to a roll of 0.35 only the sideways input counts, and from 1.35 on only the upwards one. At
  // 0.85 each has half. The sign of the roll decides which way the upwards input turns the rudder.
  const float blend = std::clamp(kRollGain * (std::abs(roll) - kLevelRoll), 0.f, 1.f);
  return (1 - blend) * sideways + (roll >= 0 ? blend : -blend) * upwards;
}

void ActorMotionCommon(Actor& actor, const ActorUpdateParams& params) {
  // The gain falls with speed, to 0.5 at a speed of 1. Speeds of 0 and below give 1, which keeps
  // the divisor away from 0.
  actor.motionGain = params.speed > 0 ? 1 / (1 + params.speed) : 1;
  // Only the local gain has a lower limit. The flaps follow the stored one, which can go below it.
  const float gain = std::max(+actor.motionGain, kLowestGain);
  actor.motionLead = -(gain * params.motionInputB);

  const bool rolls = params.motionMode != 0;
  const float wings = rolls ? RollTarget(params, gain) : gain * params.motionInputA;
  // In a roll the rudder takes the same target as the other two values. Otherwise it blends by the
  // bank angle.
  Follow(actor.smoothedVector[0], rolls ? wings : RudderTarget(params, gain), kFollow);
  Follow(actor.smoothedVector[1], wings, kFollow);
  Follow(actor.smoothedVector[2], wings, kFollow);
  actor.partFrame = std::abs(params.speed);
}

}  // namespace

void ActorMotionUpdate(Actor& actor, const ActorUpdateParams& params) {
  ActorMotionCommon(actor, params);
  const ActorMotionParams* kind = actor.kindEntry->motionParams;
  switch (ActorKindGetTraits(actor.kind).motion) {
    case ActorMotion::None:
      return;
    case ActorMotion::SweptWings:
      return ActorMotionSpinA(actor, params);
    case ActorMotion::FixedWings:
      return MoveBrakes(actor, params);
    case ActorMotion::FlappedWings:
      return ActorMotionSpinB(actor, params);
    case ActorMotion::CrossedSwings:
    case ActorMotion::PairedSwings:
      // Whole turns are taken off, so 361 becomes 1, while exactly 360 stays.
      actor.swingAngle += kSwing * FrameScale(1);
      while (actor.swingAngle > kFullSwing) actor.swingAngle -= kFullSwing;
      return;
    case ActorMotion::SpreadWings:
      actor.spinAngle = kFixedWingAngle;
      return;
    case ActorMotion::FoldingWings:
      if (kind) Follow(actor.spinAngle, kind->fastAngle, kFoldingFollow);
      return;
  }
}

void ActorMotionReset(Actor& actor) {
  actor.motionGain = actor.motionLead = actor.partFrame = 0;
  for (f32& value : actor.smoothedVector) value = 0;
  const ActorMotionParams* kind = actor.kindEntry->motionParams;
  switch (ActorKindGetTraits(actor.kind).motion) {
    case ActorMotion::None:
      return;
    case ActorMotion::SweptWings:
      if (!kind) return;
      actor.kindMotionA = actor.kindMotionB = actor.kindMotionC = 0;
      // Swept wings also start from the rest angle, which is set below.
      [[fallthrough]];
    case ActorMotion::FoldingWings:
      if (kind) actor.spinAngle = kind->restAngle;
      return;
    case ActorMotion::FlappedWings:
      actor.kindMotionA = actor.kindMotionB = actor.kindMotionC = 0;
      [[fallthrough]];
    case ActorMotion::FixedWings:
      actor.fadeValue = 0;
      return;
    case ActorMotion::CrossedSwings:
    case ActorMotion::PairedSwings:
      actor.swingAngle = 0;
      return;
    case ActorMotion::SpreadWings:
      actor.spinAngle = kFixedWingAngle;
      return;
  }
}

void ActorExternalPose(Actor& actor, const ActorUpdateParams& params) {
  // The slots are set first, as the left wing's rotation is read from them further down.
  ActorSetSlots(&actor, ListEntries(params.poseList.get()));
  actor.partFrame = params.frameFactor * std::abs(params.speed);

  if (!actor.paramBlock) return;
  const SpinPivot* pivots = actor.paramBlock->spinPivots;
  // Without pivots the wings are taken to turn about y. If several axes are flagged, the first of
  // x, y and z wins.
  const uint32_t axes = pivots ? +pivots->axes : kPartRotatesY;
  const Vec3& wing = actor.partSlots[kPartLeftWing].rotation;
  if (axes & kPartRotatesX) {
    actor.spinAngle = wing.x;
  } else if (axes & kPartRotatesY) {
    actor.spinAngle = wing.y;
  } else if (axes & kPartRotatesZ) {
    actor.spinAngle = wing.z;
  }
}

}  // namespace title
