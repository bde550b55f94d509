// What an actor carries at its first emitter point, and the effects around it.
#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_points.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

// The values are those of externalWord, and they index kSideModels.
enum SideMode : int32_t { kSideClosed = 0, kSideBare = 1, kSideOpen = 2 };
constexpr uint32_t kSideModels[] = {kModelHatchClosed, kModelHatchBare, kModelHatchOpen};  // by SideMode
constexpr int32_t kSideModelLayer = 21;
constexpr float kOpenDistance = 10;

constexpr float kOpenDirection = 2;

// Scales before it moves, so point.position is scaled too: at a scale of 2 an x of 3 lands 6 from
// the actor. UpdateChangingModel does it the other way round and scales only the model.
Vec3 UpdateGlow(Actor& actor, const ActorUpdateParams& params, const ActorEmitterPoint& point) {
  MatrixPushLoad(params.worldMatrix);
  MatrixScale(point.scale);
  MatrixTranslate(point.position);
  const Vec3 position = MatrixGetTranslation();
  MatrixPop();

  const PlacedModelParams place{position, params.angles, point.scale, Task55StateGetBlock().glowLevel};
  Ptr<DisplayObject>& glow = actor.sideObjects[0];
  if (!glow) glow = ObjectCreateTypedAFixed(place);
  ObjectSetParams(glow, place);
  if (glow) LtetWalk(0, position);
  return position;
}

Vec3 UpdateChangingModel(Actor& actor, const ActorUpdateParams& params, const ActorEmitterPoint& point) {
  const int32_t mode = actor.externalWord;
  MatrixPushLoad(params.worldMatrix);
  // A mode other than kSideClosed shifts the model by -10 along z: a z of 4 becomes -6.
  MatrixTranslate(point.position - Vec3{0, 0, mode == kSideClosed ? 0 : kOpenDistance});
  MatrixScale(point.scale);
  const Matrix place = MatrixStore();
  MatrixPop();

  Ptr<DisplayObject>& model = actor.sideObjects[0];
  // Each mode has its own model, so a change lets the old one go and the next block makes the new
  // one. A mode outside 0 to 2 gets none.
  if (mode != actor.externalWordPrev) ObjectRelease(model);
  if (!model && mode >= 0 && mode < static_cast<int32_t>(std::size(kSideModels))) {
    model = ObjectCreateModelEx(kSideModels[mode], place, 0, kSideModelLayer);
  }
  ObjectSetParams(model, ModelObjectParams{.matrix = place, .level = actor.opacity});
  LtetWalk(0, place.Translation());
  return place.Translation();
}

void KeepDriftingEffect(Ptr<DisplayObject>& effect, EffectKind kind, const EffectParams& params) {
  KeepEffect(effect, kind, params);
  EffectSetDrift(effect, StagePointGet(0));
}

}  // namespace

// sideObjects[0] holds the glow or the model, and the slots after it the drifting effects. Slot 0
// is updated first, because the effects need the position that its update returns.
void ActorUpdateSideObjects(Actor& actor, const ActorUpdateParams& params) {
  const ActorEmitterPoint* point = actor.paramBlock->emitterPoints;
  if (!point) return;
  if (ActorKindGetTraits(actor.kind).extra != ActorExtra::ChangingModel) {
    const Vec3 position = UpdateGlow(actor, params, *point);
    KeepDriftingEffect(actor.sideObjects[1], kEffectMissileSmoke, {.position = position, .direction = Vec3{0, 0, 1}});
    return;
  }

  const Vec3 position = UpdateChangingModel(actor, params, *point);
  // The model is already up to date here. The bare one goes without effects, so those of the mode
  // before are released.
  if (actor.externalWord == kSideBare) {
    ObjectRelease(actor.sideObjects[1]);
    ObjectRelease(actor.sideObjects[2]);
    return;
  }
  const bool isOpen = actor.externalWord == kSideOpen;
  EffectParams effect{.position = position, .direction = Vec3{0, 0, isOpen ? kOpenDirection : 1}};
  // aimLevel fades between the two effects and opacity scales both: an aimLevel of 0.25 at full
  // opacity gives 0.25 here and 0.75 for kEffectHatchDamaged.
  effect.strength = params.aimLevel * actor.opacity;
  KeepDriftingEffect(actor.sideObjects[1], isOpen ? kEffectHatchOpen : kEffectHatchClosed, effect);
  effect.strength = actor.opacity * (1 - params.aimLevel);
  KeepDriftingEffect(actor.sideObjects[2], kEffectHatchDamaged, effect);
}

}  // namespace title
