// Exhausts, and the effects at the same points.
#include <algorithm>

#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

constexpr float kBoostRise = 0.1f, kBoostFall = 0.05f;
constexpr float kThrottleShare = 0.5f;  // the boost has the rest

// Thrust is the plain speed, unless the actor moves and doesn't size its exhaust by the factor:
// then half of it comes from the boost. Speed 0.8 at full boost gives 0.5 + 0.4 = 0.9. At speed 0
// the boost adds nothing.
EngineFlameParams FlameOf(const Actor& actor, const ActorUpdateParams& params) {
  EngineFlameParams flame{.matrix = params.worldMatrix,
                          .speed = params.speed,
                          .thrust = params.speed,
                          .size = 1,
                          .visible = (params.paramFlags & kActorShown) != 0};
  if (actor.flags & kActorExhaustByFactor) {
    flame.size = params.frameFactor;
  } else if (params.speed > 0) {
    flame.thrust = actor.partValueX * (1 - kThrottleShare) + params.speed * kThrottleShare;
  }
  return flame;
}

}  // namespace

void ActorUpdateEmitterObjects(Actor& actor, const ActorUpdateParams& params) {
  const Matrix& world = params.worldMatrix;
  // Point i belongs to ownedObjects[i], so the list is cut at the size of that array, and a point
  // that isn't an exhaust leaves its entry untouched.
  const std::span points = ListEntries(actor.paramBlock->emitterPoints.get(), std::size(actor.ownedObjects));
  for (size_t i = 0; i < points.size(); ++i) {
    const ActorEmitterPoint& point = points[i];
    Ptr<DisplayObject>& object = actor.ownedObjects[i];
    if (!(point.flags & kEmitterExhaust)) continue;
    if (actor.flags & kActorForStage) {
      if (!object) object = ObjectCreateKind8(world, point.position, point.scale);
      ObjectSetParams(object, MountedFlameParams{world});
      continue;
    }
    // The boost builds up faster than it fades: ten steps from 0 to 1, twenty steps back.
    const float step = params.paramFlags & kActorBoosts ? kBoostRise : -kBoostFall;
    actor.partValueX = std::clamp(actor.partValueX + step, 0.f, 1.f);
    if (!object) object = ObjectCreateKind5(world, point.position, point.scale, params.speed);
    // Sent on each update, also right after the creation, as the flame has to follow the actor.
    ObjectSetParams(object, FlameOf(actor, params));
  }
}

void ActorUpdateEmitterEffects(Actor& actor, const ActorUpdateParams& params) {
  // Shared by all points; only the position changes from one to the next.
  EffectParams effect{.direction = Vec3{0, 0, 1}, .matrix = params.worldMatrix, .flags = HiddenWith(params)};
  const std::span points = ListEntries(actor.paramBlock->emitterPoints.get(), std::size(actor.effectPairA[0]));
  for (size_t i = 0; i < points.size(); ++i) {
    effect.position = points[i].position;
    // The two flags are independent: a point with both keeps an effect in each row, at the same
    // index.
    if (points[i].flags & kEmitterEffect) KeepEffect(actor.effectPairA[0][i], kEffectExhaust, effect);
    if (points[i].flags & kEmitterOtherEffect) KeepEffect(actor.effectPairA[1][i], kEffectHaze, effect);
  }
}

}  // namespace title
