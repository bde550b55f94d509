// How a pursuer flies: the player's place is its own, with offsets that follow what he does.
#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/approach.h"
#include "title/engine/math/math.h"
#include "title/engine/world/player_flight.h"
#include "title/game/enemies/pursuer_steps.h"
#include "title/game/player/player.h"

namespace title {
namespace {

// How far behind the player it flies. Speeds are for a second, all other rates for a frame.
const Constant<float> kFarthestBehind{0x82008C10, 50}, kFallBackSpeed{0x82001C30, 20};
const Constant<float> kOvertakeSpeed{0x820030C0, 0.8f}, kOvertakeBraking{0x8201A108, 2.2f};
const Constant<float> kFullThrottle{0x820019CC, 0.9f};
const Constant<float> kSpeedShare{0x8201A100, 0.28f}, kSpeedRate{0x8201A0B4, 0.04f};
const Constant<float> kFullThrottleSpeed{0x820012DC, -1}, kSecondFullThrottleSpeed{0x8201A104, -5};

// How it leaves.
const Constant<float> kPassSpeed{0x82001350, 15}, kTurnDepth{0x82009940, -25}, kTurnGain{0x8200238C, 1.5f};
const Constant<float> kFleeSpeed{0x82001798, 13}, kFleeShare{0x82008C14, 0.1f}, kFleeTurnGain{0x820012D8, 0.3f};
// Sixty degrees to either side.
const Constant<float> kTurnLeft{0x8201A10C, -1.04719755f}, kTurnRight{0x82009970, 1.04719755f};
const Constant<float> kTurnRate{0x82008C1C, 0.02f}, kLiftRate{0x820012D8, 0.3f}, kLiftRadii{0x82000F34, 2};
const Constant<float> kFarAside{0x8200994C, 2000}, kAwayTime{0x82000F34, 2};

// How it follows the player sideways.
const Constant<float> kSteadyGain{0x82008C14, 0.1f}, kSteadyRate{0x82008C0C, 0.4f}, kSecondGain{0x82000F80, 0.16f};
const Constant<float> kSideRate{0x8201A0E4, 0.14f}, kBankRate{0x820012D8, 0.3f}, kBankSpan{0x82001784, 4};
// What is left of the sideways lead after each frame: the first two for a plain pursuer, the last
// two for a second one, the latter of each pair while it overshoots.
const Constant<float> kLeadKept[] = {
    {0x8201A0E8, 0.97f}, {0x8201A0EC, 0.96f}, {0x8201A0F0, 0.94f}, {0x8201A0F4, 0.92f}};
const Constant<float> kHeightRate{0x82001778, 0.05f}, kSecondHeightRate{0x8201A0D4, 0.09f};

// How it follows him along his way.
const Constant<float> kOvershootStep{0x82008C14, 0.1f}, kNearestLead{0x82009978, -2};
const Constant<float> kRadiiAhead{0x82001400, 3}, kPlainAhead{0x8201A0DC, -8};
const Constant<float> kDepthRate{0x8201A0D8, 0.06f}, kRollDepthRate{0x8201A0E0, 0.03f};
const Constant<float> kDepthByBank{0x82009938, 0.7f}, kDepthAlways{0x820012D8, 0.3f};
const Constant<float> kLeavingDepthRate{0x8200993C, 0.07f};

const Constant<float> kPitchRate{0x8201A0D0, 0.18f}, kHeadingRate{0x820099B4, 0.22f}, kRollRate{0x820012D8, 0.3f};
const Constant<float> kTiltRate{0x820012D8, 0.3f}, kHalf{0x820250B8, 0.5f};
const Constant<float> kLeavingRate{0x82001778, 0.05f}, kLeavingRollRate{0x8201A0E4, 0.14f};
const Constant<float> kLeavingPitch{0x820030C4, 0.2f}, kLeavingHeading{0x82009938, 0.7f};

// How it sways.
const Constant<float> kHardTurn{0x82008C14, 0.1f}, kSwayGrowth{0x8201A0FC, 0.025f}, kSwayKept{0x8201A0F8, 0.98f};
const Constant<float> kSmallSway{0x82001784, 4}, kLargeSway{0x82001998, 6}, kFastestSway{0x82019FD8, 1.2f};
const Constant<float> kQuarterTurn{0x820023A0, 1.57079633f}, kLastSwingFrom{0x8200990C, -1.57079633f};
const Constant<float> kLastSwingSlows{0x8201A0CC, 0.55f};
// Together with kPerSway, a sixth, this gives 45 degrees of roll at the full sway of 6.
const Constant<float> kSwayRoll{0x82008BFC, 0.785398163f}, kPerSway{0x8201A0C8, 0.16666667f};
const Constant<float> kSwayRollRate{0x82009944, 0.85f};

const Constant<float> kBlendTime{0x82000F34, 2}, kNearestBlend{0x82002828, 7};

// Lives for one step and reads the player's state once, so all parts of the step work with the
// same values. What lasts from frame to frame is kept in the entry and its pursuer block. The
// place is the player's x and y with a depth of its own, plus playerOffset, which trails behind
// lead, plus the shifts of sway, turn and tilt.
class Follower {
 public:
  Follower(StageWorldEntry& entry, float rate) : entry_(entry), pursuer_(entry.pursuer), rate_(rate) {}

  /// False when it has left.
  bool Step() {
    MoveAlong();
    // The position and projection judged here are those of the last frame, as PursuerUpdate
    // projects after the step.
    if (Is(kPursuerLeaves) && IsAway() && !Leave()) return false;
    // Called once and handed on, because it also moves followGain.
    const float side = SideStep();
    FollowSpeed();
    // Taken after FollowSpeed, which still changes depthOffset.
    const float depth = player_.z + pursuer_.depthOffset;
    if (Is(kPursuerLeaves)) {
      FlyAway(side, depth);
    } else {
      Follow(side);
    }
    // Written no earlier, because FlyAway takes its direction from the old position.
    entry_.position = Vec3{player_.x, player_.y, depth} + pursuer_.playerOffset;
    // Needs the amplitude that Follow has set, and has to come before Shift, which adds the sway.
    Sway();
    entry_.position += Shift();
    entry_.angles = pursuer_.angles + Vec3{0, 0, pursuer_.roll + pursuer_.turnAngle};
    if (Is(kPursuerBlends)) Blend(depth);
    return true;
  }

 private:
  bool Is(PursuerFlag flag) const { return pursuer_.flags & flag; }

  // Its depth.

  void MoveAlong() {
    if (Is(kPursuerLeaves)) return Is(kPursuerGivesUp) ? Flee() : Pass();
    if (Is(kPursuerFallsBack)) {
      // From 15 to 50 at 20 a second takes 1.75 seconds if nothing else moves it. Then the hold
      // makes PursuerUpdate end it.
      if (pursuer_.depthOffset > kFarthestBehind) {
        pursuer_.flags |= kPursuerHeld;
      } else {
        pursuer_.depthOffset += FrameScaleFloat(kFallBackSpeed) * rate_;
      }
    } else if (isSecond_ && throttle_ < kFullThrottle) {
      // Braking lets it catch up faster: a throttle of -0.5 gives 0.8 + 1.1 = 1.9 a second. From a
      // throttle of 0.9 on it gains nothing.
      const float speed = kOvertakeSpeed + std::max(-throttle_, 0.f) * kOvertakeBraking;
      pursuer_.depthOffset -= FrameScaleFloat(speed) * rate_ * rate_;
    }
  }

  /// Past the player, then away.
  void Pass() {
    // Two stages: it flies on at a steady speed until it is 25 ahead, then just turns. The way
    // from 15 behind takes about 2.7 seconds.
    if (pursuer_.depthOffset <= kTurnDepth) return TurnAway(kTurnGain);
    pursuer_.depthOffset -= FrameScaleFloat(kPassSpeed);
    // A turn already begun keeps its angle and drift.
    if (pursuer_.depthOffset > kTurnDepth || Is(kPursuerTurns)) return;
    StartTurn();
    pursuer_.releaseDrift = pursuer_.releaseLift = 0;
  }
  /// Ever faster.
  void Flee() {
    if (!Is(kPursuerTurns)) StartTurn();
    // Zero while it is behind the player, so it doesn't drift aside yet. At 20 ahead it is 2,
    // which doubles the speed to 26 a second; up to 10 ahead the speed stays at 13.
    const float ahead = std::max(-pursuer_.depthOffset * kFleeShare, 0.f);
    pursuer_.depthOffset -= FrameScaleFloat(kFleeSpeed) * std::max(ahead, 1.f);
    TurnAway(ahead * kFleeTurnGain);
  }

  void StartTurn() {
    // It turns against its present roll.
    pursuer_.turnTarget = pursuer_.roll > 0 ? +kTurnLeft : +kTurnRight;
    pursuer_.turnAngle = 0;
    pursuer_.flags |= kPursuerTurns;
  }
  void TurnAway(float gain) {
    Approach(pursuer_.turnAngle, pursuer_.turnTarget, rate_ * kTurnRate);
    // The drift adds up over the frames, so it curves away more and more; a negative angle carries
    // it to the right.
    pursuer_.releaseDrift -= std::sin(pursuer_.turnAngle) * gain;
    const bool turns = !IsNearZero(+pursuer_.turnTarget);
    // The lift grows with the share of the turn done: half a turn gives one hitRadius, the whole
    // turn two. A target of zero would divide by zero and gives no lift.
    const float lift = turns ? entry_.hitRadius * kLiftRadii * (pursuer_.turnAngle / pursuer_.turnTarget) : 0;
    Approach(pursuer_.releaseLift, lift, rate_ * kLiftRate);
  }

  bool IsAway() const {
    const Vec3& seen = entry_.projected;
    // Away is either far to the side once it is ahead of z 0, or deep enough in the picture.
    return (entry_.position.z < 0 && std::abs(seen.x) > kFarAside) || seen.z < pursuer_.leaveDepth;
  }
  /// False when it will come back.
  bool Leave() {
    // Held means the end. True lets the step finish, and PursuerUpdate sees the flag in the same
    // frame.
    if (Is(kPursuerGivesUp) || isSecond_) {
      pursuer_.flags |= kPursuerHeld;
      return true;
    }
    pursuer_.flags |= kPursuerGone;
    // Makes PursuerUpdate wait two seconds before it places the pursuer anew.
    pursuer_.entryDelay = kAwayTime;
    entry_.flags &= ~kEntryHasActor;
    return false;
  }

  // What it takes over from the player.

  float SideStep() {
    float change = change_.x;
    if (isSteady_) {
      // While the player rolls or is in special mode the gain glides to its value; otherwise it is
      // set at once.
      Approach(pursuer_.followGain, kSteadyGain, kSteadyRate);
    } else {
      pursuer_.followGain = isSecond_ ? +kSecondGain : +kSteadyGain;
      // The harder he banks, the less it follows: a bank of 0.8 leaves a fifth of the change.
      if (Is(kPursuerOvershoots)) change *= 1 - std::abs(bank_);
    }
    return pursuer_.followScale * pursuer_.followGain * change + (isRolling_ ? +PlayerGetRollDelta().x : 0);
  }

  void FollowSpeed() {
    const float most = isSecond_ ? kSecondFullThrottleSpeed : kFullThrottleSpeed, level = 1 - std::abs(bank_);
    // At full throttle the change is held at -1 or below, -5 for a second pursuer, so depthRate
    // heads below zero and the pursuer drops back.
    const float change = throttle_ >= 1 ? std::min(+change_.z, most) : +change_.z;
    // Banking weakens this by the square: a bank of 0.5 leaves a quarter.
    const float speed = kSpeedShare * pursuer_.followScale * change * level * level;
    Approach(pursuer_.depthRate, speed, rate_ * kSpeedRate);
    pursuer_.depthOffset -= pursuer_.depthRate * rate_;
  }

  float OvershootStep() const { return Is(kPursuerOvershoots) ? +kOvershootStep : 0; }

  void FlyAway(float side, float depth) {
    Vec3 &lead = pursuer_.lead, &offset = pursuer_.playerOffset;
    lead -= {side, change_.y, OvershootStep()};
    // It keeps its sideways offset until it is ahead of the player by both radii; with 5 and 3
    // that is beyond -8.
    if (offset.z < -(radii_.separation + radii_.hit)) Approach(offset.x, lead.x, rate_ * kSideRate);
    // The player's height is part of the position, so his climb is taken off again and it keeps
    // its own.
    offset.y -= move_.y;
    Approach(offset.z, lead.z, rate_ * kLeavingDepthRate);

    // It looks where it flies.
    const Vec3 next = Vec3{player_.x, player_.y, depth} + offset + Shift();
    // Without a movement there is no direction, and the angles stay as they are.
    if (Vec3 way; VecToAngles(next - entry_.position, &way)) {
      Approach(pursuer_.angles.x, isSecond_ ? +way.x : way.x * kLeavingPitch, rate_ * kLeavingRate);
      Approach(pursuer_.angles.y, isSecond_ ? +way.y : way.y * kLeavingHeading, rate_ * kLeavingRate);
    }
    Approach(pursuer_.angles.z, controls_.z * kLeavingPitch, rate_ * kLeavingRollRate);
  }

  void Follow(float side) {
    const float most = isSecond_ ? kSmallSway : kLargeSway, least = isSecond_ ? 0 : +kSmallSway;
    const float sway = pursuer_.swayAmplitude;
    // Hard turns widen the sway by 0.025 a frame, calm flight takes off 2 percent, as from 6 to
    // 5.88. The clamp keeps it from 4 to 6, or from 0 to 4 for a second pursuer.
    const float wanted = std::abs(side) > kHardTurn ? sway + kSwayGrowth * rate_ : sway * kSwayKept;
    pursuer_.swayAmplitude = std::clamp(wanted, least, most);

    Vec3 &lead = pursuer_.lead, &offset = pursuer_.playerOffset;
    // The lead fades so that it drifts back behind the player; in special mode it is kept whole.
    if (!isSpecial_) lead.x *= kLeadKept[2 * isSecond_ + Is(kPursuerOvershoots)];
    lead -= {side, change_.y, OvershootStep()};
    lead.z = std::max(+lead.z, +kNearestLead);
    // Comes after the limit above, because a second pursuer's overshoot goes further ahead than
    // -2.
    if (Is(kPursuerOvershoots)) lead.z = OvershootDepth();

    Approach(offset.x, lead.x, rate_ * kSideRate);
    // The square with its sign kept makes gentle banks count little: -0.5 with a hit radius of 4
    // gives -0.25 * 8 = -2. Shift subtracts it.
    Approach(pursuer_.sideCorrection, bank_ * std::abs(bank_) * (radii_.hit + kBankSpan), rate_ * kBankRate);
    FollowDepth(lead.z);
    offset.y -= move_.y;
    // Its height returns to the player's by 5 or 9 percent a frame, except while he rolls or is in
    // special mode.
    if (!isSteady_) offset.y -= offset.y * (isSecond_ ? kSecondHeightRate : kHeightRate) * rate_;

    Approach(pursuer_.angles.x, attitude_.x, rate_ * kPitchRate);
    Approach(pursuer_.angles.y, attitude_.y, rate_ * kHeadingRate);
    Approach(pursuer_.angles.z, controls_.z, rate_ * kRollRate);
    pursuer_.tilt = Tilt(offset.z);
  }

  float OvershootDepth() const {
    if (!isSecond_) return kNearestLead;
    // With a separation of 4 it aims 12 ahead.
    return radii_.separation > 0 ? -(kRadiiAhead * radii_.separation) : +kPlainAhead;
  }
  void FollowDepth(float lead) {
    f32& depth = pursuer_.playerOffset.z;
    if (Is(kPursuerOvershoots) && isRolling_) return Approach(depth, lead, rate_ * kRollDepthRate);
    const float target = lead - OvershootStep();
    // At full throttle it doesn't close up: a target further ahead is left alone, while one
    // further behind is still followed.
    if (throttle_ >= 1 && depth > target) return;
    // A second pursuer closes up slowly in level flight and faster in a bank: 0.3 at none, 0.65 at
    // a bank of 0.5.
    const float gain = isSecond_ ? std::abs(bank_) * kDepthByBank + kDepthAlways : 1;
    Approach(depth, target, gain * rate_ * kDepthRate);
  }

  /// It stays behind the player's tail when he turns.
  Vec3 Tilt(float depth) const {
    Vec3 tilt{};
    const float yaw = controls_.y * kHalf, pitch = attitude_.x;
    // The tangent has no bounds near a right angle, so that part then stays zero.
    if (!IsNearZero(std::cos(yaw))) {
      tilt.x = depth * std::tan(yaw) * rate_ * kTiltRate;
      // Banking draws it closer: at depth 10 and 60 degrees this gives -5.
      tilt.z = depth * std::cos(controls_.z) - depth;
    }
    if (!IsNearZero(std::cos(pitch))) tilt.y = -depth * std::tan(pitch) * rate_ * kTiltRate;
    return tilt;
  }

  // What comes on top.

  void Sway() {
    const float before = pursuer_.swayPhase, from = std::sin(before), amplitude = pursuer_.swayAmplitude;
    float pace = 1;
    if (!Is(kPursuerGivesUp)) {
      // Small sways run faster: amplitude 6 gives pace 1, amplitude 4 would give 1.5 and is held
      // at 1.2. Without amplitude the phase stands still.
      pace = amplitude > 0 && !IsNearZero(amplitude) ? std::min(kLargeSway / amplitude, +kFastestSway) : 0;
    } else if (before > kLastSwingFrom) {
      // Once it gives up, the last swing slows towards the middle: pace 1 at -90 degrees, about
      // 0.14 near 0.
      pace = 1 - (kQuarterTurn - std::abs(before)) * kLastSwingSlows;
    }
    pursuer_.swayPhase = AngleNormalize(before + pace * rate_ * pursuer_.swayRate);
    // The swing stops as it comes up through the middle, and stays stopped until a reset sets the
    // rate again.
    if (Is(kPursuerGivesUp) && before < 0 && pursuer_.swayPhase >= 0) pursuer_.swayRate = 0;
    const float to = std::sin(pursuer_.swayPhase);
    pursuer_.sway = to * amplitude;

    if (isSecond_) return;
    const float most = kSwayRoll * kPerSway * amplitude;
    // Swinging outwards, the roll grows with the sway. On the way back it goes to the full angle
    // against the movement, 45 degrees at amplitude 6.
    const float target = std::abs(from) < std::abs(to) ? to * most : from < to ? -most : most;
    Approach(pursuer_.roll, target, kSwayRollRate);
  }

  Vec3 Shift() const {
    // FlyAway calls this before Sway and Step after it, so the two results differ by one frame's
    // sway.
    return pursuer_.tilt +
           Vec3{pursuer_.releaseDrift + pursuer_.sway - pursuer_.sideCorrection, -pursuer_.releaseLift, 0};
  }

  /// Shows itself beside the player, then takes its place.
  void Blend(float depth) {
    const float time = pursuer_.blendTimer;
    if (time > kBlendTime) pursuer_.flags &= ~kPursuerBlends;
    // Rises from 0 to 1 in the first second and falls back to 0 in the next. At 1 the depth is the
    // player's plus depthOffset alone; at both ends the position stays as worked out.
    const float share = std::max(std::min(time, kBlendTime - time), 0.f);
    const float place = entry_.position.z + (depth - entry_.position.z) * share;
    // Places at z 7 or less are refused, so the blend doesn't draw it too near.
    if (place > kNearestBlend) entry_.position.z = place;
    pursuer_.blendTimer += FrameScaleFloat(1);
  }

  StageWorldEntry& entry_;
  StageEntryBlock& pursuer_;
  const float rate_;

  const Vec3 player_ = PlayerGetPosition(), attitude_ = PlayerGetAttitude(), controls_ = PlayerGetControlAngles();
  // In the frame in which special mode changes the delta counts as zero, so the switch itself
  // gives no jolt.
  const Vec3 move_ = PlayerGetMove(), change_ = PlayerSpecialModeChanged() ? Vec3{} : PlayerGetMoveDelta();
  const float throttle_ = PlayerGetThrottle(), bank_ = PlayerGetBankPitch().bank;
  const PlayerRadii radii_ = PlayerGetRadii();
  const bool isRolling_ = PlayerGetRoll().isRolling, isSpecial_ = PlayerIsSpecialMode();
  // Members are set in the order of their declaration: pursuer_, isRolling_ and isSpecial_ have to
  // stand before this line.
  const bool isSteady_ = isRolling_ || isSpecial_, isSecond_ = pursuer_.flags & kPursuerSecond;
};

}  // namespace

bool PursuerFollowStep(StageWorldEntry& entry, float rate) { return Follower(entry, rate).Step(); }

}  // namespace title
