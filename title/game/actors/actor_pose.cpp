// Moves the parts of an aircraft as it flies: wings, flaps, rudders and brakes.
#include "title/game/actors/actor_motion.h"

#include <algorithm>
#include <bit>

#include "title/game/actors/actor_places.h"

namespace title {
namespace {

constexpr float kLesserSide = 0.5f;  // of a pair that turns against each other, the part that goes the other way
constexpr double kGreaterSide = 1.5;

/// `axis` is one of kPartRotatesX to kPartRotatesZ.
void Turn(Actor& actor, uint32_t axis, std::initializer_list<int> parts, float angle) {
  // The flags of the three axes are successive bits: kPartRotatesZ / kPartRotatesX is 4, whose two
  // trailing zeros pick rotation[2], the z.
  const int number = std::countr_zero(axis / kPartRotatesX);
  for (const int part : parts) {
    ActorPartSlot& slot = actor.partSlots[part];
    // ActorApplySlot ignores the angle of an axis without its flag.
    slot.slotFlags |= axis;
    slot.rotation[number] = angle;
  }
}

/// The two parts that turn against each other by `spinAngle` or `swingAngle`.
void TurnPair(Actor& actor, uint32_t axis, int first, int second, float angle) {
  Turn(actor, axis, {first}, angle);
  Turn(actor, axis, {second}, -angle);
}

// Parts 5 and 6 share the pitch and oppose each other in the roll: a pitch of 10 and a roll of 4
// give 14 and 6.
void TurnTail(Actor& actor, const ActorMotionParams& kind) {
  const float pitch = kind.tailPitch * actor.motionLead, roll = kind.tailRoll * actor.smoothedVector[1];
  Turn(actor, kPartRotatesX, {5}, pitch + roll);
  Turn(actor, kPartRotatesX, {6}, pitch - roll);
  Turn(actor, kPartRotatesX, {7}, kind.brake * actor.fadeValue);
  Turn(actor, kPartRotatesY, {9, 10}, kind.rudder * actor.smoothedVector[0]);
}

struct AileronAngles {
  float left, right;
};
// The two parts turn by unequal amounts, and the split depends on the sign: an angle of 20 gives
// left 20 and right -30, one of -20 gives left -10 and right 20.
AileronAngles Ailerons(const Actor& actor, const ActorMotionParams& kind) {
  const float angle = kind.aileron * actor.smoothedVector[1];
  if (actor.smoothedVector[1] > 0) return {angle, static_cast<float>(-kGreaterSide * angle)};
  return {kLesserSide * angle, -angle};
}

/// `motion` moves a flap while `opening` is above 0.
float FlapAngle(const Actor& actor, float gain, float motion, float opening) {
  // motionGain counts squared: a gain of 12, a motion of 0.5 and a motionGain of 0.8 give 12 * 0.5
  // * 0.64 = 3.84.
  return opening > 0 ? gain * motion * actor.motionGain * actor.motionGain : 0;
}

void PoseSweptWings(Actor& actor, const ActorMotionParams& kind) {
  TurnPair(actor, kPartRotatesY, kPartLeftWing, kPartRightWing, actor.spinAngle);
  TurnTail(actor, kind);
  Turn(actor, kPartRotatesX, {8}, kind.tailBrake * actor.fadeValue);
  Turn(actor, kPartRotatesX, {11, 14}, 0);
  Turn(actor, kPartRotatesX, {12, 15}, FlapAngle(actor, kind.innerFlap, actor.kindMotionA, actor.kindMotionA));
  Turn(actor, kPartRotatesX, {19, 22}, FlapAngle(actor, kind.outerFlap, actor.kindMotionB, actor.kindMotionB));

  // motionGain counts as at least 0.5 here. A result of -9.6 turns part 25 by -9.6 and leaves part
  // 26 at 0, and 9.6 does the reverse, so one of the two opens at a time and only to negative
  // angles.
  const float spoiler =
      kind.spoiler * std::max(kLesserSide, +actor.motionGain) * actor.kindMotionC * actor.smoothedVector[2];
  Turn(actor, kPartRotatesX, {25}, std::min(spoiler, 0.f));
  Turn(actor, kPartRotatesX, {26}, std::min(-spoiler, 0.f));
}

void PoseFixedWings(Actor& actor, const ActorMotionParams& kind) {
  TurnTail(actor, kind);
  const auto [left, right] = Ailerons(actor, kind);
  Turn(actor, kPartRotatesX, {17}, left);
  Turn(actor, kPartRotatesX, {18}, right);
  Turn(actor, kPartRotatesX, {27, 28}, 0);
}

void PoseFlappedWings(Actor& actor, const ActorMotionParams& kind) {
  TurnTail(actor, kind);
  Turn(actor, kPartRotatesX, {8}, kind.brake * actor.fadeValue);
  Turn(actor, kPartRotatesX, {11, 12, 14, 15}, FlapAngle(actor, kind.innerFlap, actor.kindMotionA, actor.kindMotionA));
  // kindMotionB moves the outer flaps but kindMotionA opens them, so a negative kindMotionB still
  // turns them, unlike in PoseSweptWings.
  Turn(actor, kPartRotatesX, {19, 22}, FlapAngle(actor, kind.outerFlap, actor.kindMotionB, actor.kindMotionA));
  const auto [left, right] = Ailerons(actor, kind);
  Turn(actor, kPartRotatesX, {17, 25}, left);
  Turn(actor, kPartRotatesX, {18, 26}, right);
}

}  // namespace

// Writes the slots of actor.partSlots by the motion of the actor's kind. Without motionParams the
// poses that need them are left out, while those that go by spinAngle or swingAngle alone still
// run.
void ActorPoseParts(Actor& actor) {
  const ActorMotionParams* kind = actor.kindEntry->motionParams;
  switch (ActorKindGetTraits(actor.kind).motion) {
    case ActorMotion::None:
      return;
    case ActorMotion::SweptWings:
      if (kind) PoseSweptWings(actor, *kind);
      return;
    case ActorMotion::FixedWings:
      if (kind) PoseFixedWings(actor, *kind);
      return;
    case ActorMotion::FlappedWings:
      if (kind) PoseFlappedWings(actor, *kind);
      // In column 2 the wings also spread about z, so it goes on to the next case.
      if (actor.variantColumn != 2) return;
      [[fallthrough]];
    case ActorMotion::SpreadWings:
      return TurnPair(actor, kPartRotatesZ, kPartLeftWing, kPartRightWing, actor.spinAngle);
    case ActorMotion::FoldingWings:
      return TurnPair(actor, kPartRotatesY, kPartLeftWing, kPartRightWing, actor.spinAngle);
    case ActorMotion::CrossedSwings:
      Turn(actor, kPartRotatesY, {29}, actor.swingAngle);
      Turn(actor, kPartRotatesX, {30}, actor.swingAngle);
      return;
    case ActorMotion::PairedSwings:
      return TurnPair(actor, kPartRotatesY, 29, 30, actor.swingAngle);
  }
}

}  // namespace title
