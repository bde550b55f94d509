// Exhausts, and the effects at the same points.
#include <algorithm>

#include "title/transform/actor_bodies.h"

namespace title {
namespace {

// What one step adds to or takes from the boost, which stays between 0 and 1: ten steps fill it,
// twenty empty it.
constexpr float kBoostRise = 0.1f, kBoostFall = 0.05f;
constexpr float kThrottleShare = 0.5f;  // the boost has the rest

constexpr int32_t kEmitterEffectKind = 10, kOtherEffectKind = 52;

/// How an exhaust burns.
struct Exhaust {
  f32 speed;
  f32 size;
  f32 length;
};

// Length mixes boost and speed in equal parts: a boost of 1 at speed 0.4 gives 0.5 + 0.2 = 0.7.
// Without forward speed the boost doesn't count.
Exhaust ExhaustOf(const Actor& actor, const ActorUpdateParams& params) {
  const float speed = params.speed;
  if (actor.flags & kActorExhaustByFactor) return {speed, params.frameFactor, speed};
  if (!(speed > 0)) return {speed, 1, speed};
  return {speed, 1, actor.partValueX * (1 - kThrottleShare) + speed * kThrottleShare};
}

}  // namespace

void ActorUpdateEmitterObjects(Actor& actor, const ActorUpdateParams& params) {
  const Matrix& world = params.worldMatrix;
  const u32 isShown = params.paramFlags & kActorShown ? 1 : 0;
  const std::span points = ListEntries(actor.paramBlock->emitterPoints.get(), std::size(actor.ownedObjects));
  for (size_t i = 0; i < points.size(); ++i) {
    const ActorEmitterPoint& point = points[i];
    Ptr<DisplayObject>& object = actor.ownedObjects[i];
    if (!(point.flags & kEmitterExhaust)) continue;
    // Stage actors get another kind of object that is given only the matrix, so neither boost nor
    // speed is worked out for them.
    if (actor.flags & kActorForStage) {
      if (!object) object = ObjectCreateKind8(world, point.position, point.scale);
      ObjectSetKindParams(object, nullptr, nullptr, &world);
      continue;
    }
    const float step = params.paramFlags & kActorBoosts ? kBoostRise : -kBoostFall;
    actor.partValueX = std::clamp(actor.partValueX + step, 0.f, 1.f);
    if (!object) object = ObjectCreateKind5(world, point.position, point.scale, params.speed);
    const Exhaust exhaust = ExhaustOf(actor, params);
    // Size and length reach the object only through this pointer to the first field, so the three
    // floats must stay adjacent and in this order.
    ObjectSetKindParams(object, &isShown, &exhaust.speed, &world);
  }
}

void ActorUpdateEmitterEffects(Actor& actor, const ActorUpdateParams& params) {
  // The loop changes only the position in these parameters. A point with both flags keeps two
  // effects, one in each row of effectPairA.
  EffectParams effect{.direction = Vec3{0, 0, 1}, .matrix = params.worldMatrix, .flags = HiddenWith(params)};
  const std::span points = ListEntries(actor.paramBlock->emitterPoints.get(), std::size(actor.effectPairA[0]));
  for (size_t i = 0; i < points.size(); ++i) {
    effect.position = points[i].position;
    if (points[i].flags & kEmitterEffect) KeepEffect(actor.effectPairA[0][i], kEmitterEffectKind, effect);
    if (points[i].flags & kEmitterOtherEffect) KeepEffect(actor.effectPairA[1][i], kOtherEffectKind, effect);
  }
}

}  // namespace title
