/*
 * Makes, remakes and destroys the records of actors, and gives their owners a few ways to read and
 * change them. ActorCreate and ActorReset share Init, which fills in what follows from kind and
 * variant. An actor owns its display objects and its collision mesh, so both are given back before
 * the record is freed or overwritten.
 */
#include "title/game/actors/actor.h"

#include <algorithm>

#include "title/engine/core/memory.h"
#include "title/engine/effects/effect.h"
#include "title/engine/world/collision.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

constexpr uint32_t kBothDefaults = kActorExhausts | kActorTrails | kActorEmitters | kActorPartObjects | kActorLaunches;
constexpr uint32_t kPlayerDefaults = kBothDefaults | kActorPointEffects;
constexpr uint32_t kStageDefaults = kBothDefaults | kActorFacesCamera;

constexpr float kFirstSpinAngle = -1;  // not known yet
constexpr float kPulseRate = 1 / 30.f;
constexpr uint32_t kCollisionMask = 2;

const ActorParamBlock* ActorKindGetParamBlock(const Actor& actor) {
  const ActorParamBlock* blocks = actor.kindEntry->paramBlocks;
  const bool hasTwo = ActorKindGetTraits(actor.kind).hasTwoLists;
  // The second block serves column 2 of a kind with two lists, the first one everything else.
  // Without blocks the result is null.
  return blocks && hasTwo && actor.variantColumn == 2 ? blocks + 1 : blocks;
}

/// The record holds zeros but for its flags and its owner.
void Init(Actor& actor, int32_t kind, int32_t variantRow, int32_t variantColumn) {
  actor.kind = kind;
  actor.variantRow = variantRow;
  actor.variantColumn = variantColumn;
  // Not checked here: both callers have turned away kinds without an entry. paramBlock has to come
  // later, since it is found by kind, column and entry.
  actor.kindEntry = ActorKindGetEntry(kind);
  actor.modelSet = ActorKindPickLevelSet(*actor.kindEntry, variantRow, variantColumn);
  actor.paramBlock = ActorKindGetParamBlock(actor);

  actor.spinAngle = kFirstSpinAngle;
  actor.detailLevel = kActorOwnLevel;
  actor.opacity = 1;
  actor.pulseRate = kPulseRate;
  actor.collisionId = CollideMeshAdd(actor.kindEntry->collisionSource, kCollisionMask, false);
}

void RemoveMesh(const Actor& actor) {
  if (actor.collisionId) CollideMeshRemove(actor.collisionId);
}

}  // namespace

Actor* ActorCreate(int32_t kind, int32_t variantRow, int32_t variantColumn, uint32_t flags, int32_t owner) {
  if (!ActorKindGetEntry(kind)) return nullptr;
  Actor* actor = static_cast<Actor*>(MemAllocZeroed(sizeof(Actor)));
  if (!actor) return nullptr;
  // Flags of 0x1 become 0x1058D, flags of 0x2 become 0x1848E. With both bits set the player's
  // defaults hold. Shadow, view effects and side objects are in neither set, so the creator has to
  // ask for them.
  if (flags & kActorForPlayer) {
    flags |= kPlayerDefaults;
  } else if (flags & kActorForStage) {
    flags |= kStageDefaults;
  }
  actor->flags = flags;
  actor->ownerWord = owner;
  Init(*actor, kind, variantRow, variantColumn);
  return actor;
}

void ActorDestroy(Actor* actor) {
  if (!actor) return;
  ActorReleaseAll(actor);
  RemoveMesh(*actor);
  MemDelete(actor);
}

void ActorReset(Actor* actor, int32_t kind, int32_t variantRow, int32_t variantColumn) {
  if (!actor || !ActorKindGetEntry(kind)) return;
  // The objects and the mesh must go before the record is overwritten, which loses the pointers
  // and the mesh's id.
  ActorReleaseAll(actor);
  RemoveMesh(*actor);
  *actor = {.flags = actor->flags, .ownerWord = actor->ownerWord};
  Init(*actor, kind, variantRow, variantColumn);
}

void ActorReleaseAll(Actor* actor) {
  if (!actor) return;
  ActorReleaseOwnedObjects(*actor);
  ObjectRelease(actor->extraObject);
  ActorReleaseTrail(*actor);
  for (auto& effects : actor->effectPairA) ReleaseObjects(effects);
  for (auto& effects : actor->effectPairB) ReleaseObjects(effects);
  ObjectRelease(actor->kindObject);
  ActorReleasePartObjects(*actor);
  ReleaseObjects(actor->sideObjects);
}

void ActorReleaseOwnedObjects(Actor& actor) {
  ReleaseObjects(actor.ownedObjects);
  actor.partValueX = 0;
}

void ActorReleaseTrail(Actor& actor) {
  // An effect that is released still ends, after the actor may have gone.
  for (Ptr<DisplayObject>& effect : actor.trailEffects) EffectSetWords(effect, nullptr, nullptr);
  ReleaseObjects(actor.trailEffects);
}

void ActorReleasePartObjects(Actor& actor) {
  // Looks at the objects before they are released, as only values with an object are cleared; the
  // others keep theirs.
  for (size_t i = 0; i < std::size(actor.partObjects); ++i) {
    if (actor.partObjects[i]) actor.partValues[i] = 0;
  }
  ReleaseObjects(actor.partObjects);
}

int32_t ActorGetKind(const Actor* actor) { return actor ? +actor->kind : 0; }
int32_t ActorGetCollisionId(const Actor* actor) { return actor ? +actor->collisionId : 0; }
std::optional<Sphere> ActorQueryVec4(const Actor* actor) {
  return ActorKindEntryGetBounds(actor ? actor->kindEntry.get() : nullptr);
}

void ActorSetFlags(Actor* actor, uint32_t flags) {
  if (actor) actor->flags |= flags;
}
void ActorClearFlags(Actor* actor, uint32_t flags) {
  if (actor) actor->flags &= ~flags;
}
void ActorSetExternalWord(Actor* actor, int32_t value) {
  if (actor) actor->externalWord = value;
}
float ActorSetOpacity(Actor* actor, float opacity) {
  if (!actor) return -1;
  actor->opacity = std::clamp(opacity, 0.f, 1.f);
  return actor->opacity;
}

void ActorSetSlots(Actor* actor, std::span<const ActorPartSlot> slots) {
  if (!actor) return;
  for (const ActorPartSlot& slot : slots) {
    // The index in the slot decides, not its place in the list: 3, -1, 70, 5 changes the parts 3
    // and 5. The later of two with the same index holds.
    if (slot.index >= 0 && slot.index < kActorPartCount) actor->partSlots[slot.index] = slot;
  }
}

int32_t ActorCopyPointsA(const Actor* actor, std::span<Vec3> out) {
  if (!actor) return 0;
  const size_t count = std::min<size_t>(actor->pointCountA, out.size());
  std::copy_n(actor->pointsA, count, out.begin());
  return static_cast<int32_t>(count);
}

int32_t ActorAddPointsB(Actor* actor, std::span<const Vec3> points) {
  if (!actor || points.empty()) return 0;
  for (const Vec3& point : points) {
    // With 10 waiting and 5 given, the first 2 are taken and 3 are dropped.
    if (actor->pointCountB == kActorPointCount) break;
    actor->pointsB[actor->pointCountB++] = point;
  }
  // BurnPart starts an effect only in an empty slot, so those that are there make room for the new
  // points.
  ActorReleasePartObjects(*actor);
  return actor->pointCountB;
}

}  // namespace title
