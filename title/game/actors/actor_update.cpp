// One frame of an actor: how it moves, and what is seen around it, from flames and trails to its shadow.
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/played_scene.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

// What shows the hits of most kinds.
constexpr int32_t kWhereHit = 1;
// Stands in for a kind without a list of its own. A list that exists but is empty is not replaced:
// UpdatePartObjects then does nothing.
constexpr AimPart kDefaultAimParts[] = {
    {kWhereHit, kPartHit, {}, {0, 0, 1}},       {kWhereHit, kPartSmoke, {}, {0, 1, 0}},
    {kWhereHit, kPartFire, {}, {0, 1, 0}},      {kWhereHit, kPartFire, {}, {0, 1, 0}},
    {0, kPartTouchedBody, {0, -1, 0}, {}},      {0, kPartTouchedLeftWing, {-4, 0, 0}, {}},
    {0, kPartTouchedRightWing, {4, 0, 0}, {}},  {0, kPartTimedFire, {0, 0, 3}, {0, 0, 1}},
    {0, kPartTimedSmoke, {0, 0, 3}, {0, 0, 1}},
};

/// Outside of played scenes, what belongs to the stage shows the less the smaller it looks.
bool IsPassingBy(const Actor& actor) { return (actor.flags & kActorForStage) && !Task39HasTarget(); }

// Flags to mask out at a level of detail. Level 0 keeps everything, 1 drops the emitters, and any
// other value drops trails and exhausts too.
uint32_t LeftOutAtLevel(int32_t level) {
  if (level == 0) return 0;
  return level == 1 ? kActorEmitters : kActorEmitters | kActorTrails | kActorExhausts;
}

// Makes the shadow when there is none, then sets its params in the same frame, so a new shadow and
// an old one take the same path.
void UpdateShadow(Actor& actor, const ActorUpdateParams& params) {
  if (!actor.extraObject) actor.extraObject = ObjectCreateTypedB(params.worldMatrix, 1, params.extraScale);
  ObjectSetParams(actor.extraObject, GroundShadowParams{.matrix = params.worldMatrix, .size = params.extraScale});
}

// The stage flag wins if both flags are set. With neither, or with a negative ownerWord, the
// objects stay as they are: nothing is updated or released here.
void UpdatePartObjects(Actor& actor, const ActorUpdateParams& params) {
  const AimPart* own = actor.paramBlock->aimParts;
  const std::span parts = own ? ListEntries(own, std::size(actor.partObjects)) : std::span(kDefaultAimParts);
  if (parts.empty() || actor.ownerWord < 0) return;
  if (actor.flags & kActorForStage) {
    ActorAimUpdate(actor, params, parts);
  } else if (actor.flags & kActorForPlayer) {
    ActorPartListUpdate(actor, params, parts);
  }
}

// Each group is either updated or released in every call, so clearing a flag is enough to make its
// objects go away. The caller has checked that paramBlock is set.
void UpdateListedBodies(Actor& actor, const ActorUpdateParams& params) {
  const ActorParamBlock& lists = *actor.paramBlock;
  const auto shows = [&](uint32_t flags) { return (actor.flags & flags) != 0; };

  // Exhausts and emitters are placed by the same list, emitterPoints, but have separate flags. At
  // level 1 the exhausts therefore stay while the emitters go.
  if (shows(kActorExhausts) && lists.emitterPoints) {
    ActorUpdateEmitterObjects(actor, params);
  } else {
    ActorReleaseOwnedObjects(actor);
  }
  if (shows(kActorShadow)) {
    UpdateShadow(actor, params);
  } else {
    ObjectRelease(actor.extraObject);
  }
  // Both updates work on the same trailEffects slots, so just one of them may run in a frame.
  // ActorTrailUpdate also ends the third slot, which it doesn't use itself.
  if (!shows(kActorTrails) || !lists.trailPoints) {
    ActorReleaseTrail(actor);
  } else if (IsPassingBy(actor)) {
    ActorFacingEffectsUpdate(actor, params);
  } else {
    ActorTrailUpdate(actor, params);
  }
  if (shows(kActorEmitters) && lists.emitterPoints) {
    ActorUpdateEmitterEffects(actor, params);
  } else {
    for (auto& effects : actor.effectPairA) ReleaseObjects(effects);
  }
  if (shows(kActorPointEffects | kActorViewEffects) && lists.effectPoints) {
    ActorPointEffectsUpdate(actor, params);
  } else {
    for (auto& effects : actor.effectPairB) ReleaseObjects(effects);
  }
  if (shows(kActorPartObjects)) {
    UpdatePartObjects(actor, params);
  } else {
    ActorReleasePartObjects(actor);
  }
  if (shows(kActorSideObjects)) {
    ActorUpdateSideObjects(actor, params);
  } else {
    ReleaseObjects(actor.sideObjects);
  }
}

// The flags are masked just while UpdateListedBodies runs, which then releases what is left out.
// They are restored from the copy, so a change that a callee makes to them in between is lost.
void ActorUpdateBodies(Actor& actor, const ActorUpdateParams& params) {
  const uint32_t flags = actor.flags;
  if (IsPassingBy(actor)) {
    actor.flags &= ~LeftOutAtLevel(ActorKindDetailLevel(actor.kind, actor.position).level);
  }
  if (actor.paramBlock) UpdateListedBodies(actor, params);
  actor.flags = flags;

  if (actor.flags & kActorLaunches) {
    ActorLaunchUpdate(actor, params);
  } else {
    ObjectRelease(actor.kindObject);
  }
  // These extras depend on the kind alone, and run even without a paramBlock.
  const ActorExtra extra = ActorKindGetTraits(actor.kind).extra;
  if (extra == ActorExtra::MountGlow) ActorNodeExtrasUpdate(actor, params);
  if (extra == ActorExtra::Beam) ActorUpdateBeamKind27(actor, params);
  if (extra == ActorExtra::Rotor) ActorSpinExtrasUpdate(actor, params);
}

}  // namespace

// Position and angles are stored first because the level of detail is chosen by actor->position.
// Motion comes before the bodies, so that they are updated after this frame's pose. Of the three
// flags, kActorPosed wins over kActorAtRest, and kActorHoldsMotion counts only if neither is set.
void ActorUpdate(Actor* actor, const ActorUpdateParams& params) {
  if (!actor) return;
  actor->position = params.position;
  actor->angles = params.angles;
  if (actor->flags & kActorPosed) {
    ActorExternalPose(*actor, params);
  } else if (actor->flags & kActorAtRest) {
    ActorMotionReset(*actor);
  } else if (!(actor->flags & kActorHoldsMotion)) {
    ActorMotionUpdate(*actor, params);
  }
  ActorUpdateBodies(*actor, params);
  if (actor->collisionId) CollideMeshSetMatrix(actor->collisionId, params.worldMatrix);
  // Must stay last: until here the two words hold this frame's value and that of the frame before.
  actor->externalWordPrev = actor->externalWord;
}

void ReleaseObjects(std::span<Ptr<DisplayObject>> objects) {
  for (Ptr<DisplayObject>& object : objects) ObjectRelease(object);
}

// Turns the sense round: the actor has a flag for being shown, effects have one for being hidden.
// The result can be combined with other effect flags.
uint32_t HiddenWith(const ActorUpdateParams& params) { return params.paramFlags & kActorShown ? 0u : kEffectHidden; }

// Can be called every frame with the same handle: the first call creates the effect, later ones
// update it until the handle is cleared.
void KeepEffect(Ptr<DisplayObject>& effect, EffectKind kind, const EffectParams& params) {
  if (effect) {
    EffectApplyParams(effect, params);
  } else {
    effect = EffectCreate(kind, kNoObjectList, params);
  }
}

// Lets the effect die out by itself instead of removing it at once. As the handle is forgotten,
// the next KeepEffect creates a new effect.
void EndEffect(Ptr<DisplayObject>& effect) {
  EffectStop(effect, false);
  effect = nullptr;
}

}  // namespace title
