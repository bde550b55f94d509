// What burns, glows, bursts and shoots at the points of a scene.
#include <algorithm>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

/// What an event of a scene starts.
enum SlotKind : int32_t {
  kSlotCluster = 1,       ///< of pieces that follow the point
  kSlotScatterBurst = 2,  ///< nobody moves this one and the next one
  kSlotAnchoredCluster = 5,
  kSlotBurner = 32,
  kSlotBurnerFromBehind = 33,
  // Takes 34 to 37, as hatches take 38 to 41 and fires 43 to 46. AttachedKindOf tests these
  // ranges, so a new kind must stay out of them.
  kSlotFirstEngine = 34,
  kSlotFirstHatch = 38,
  kSlotBlast = 42,
  kSlotFirstFire = 43,
  kSlotShadow = 100,
  kSlotSpray = 101,
};

/// Effects at a point that come in fours: the second and the last one have run for a while already when they start; the
/// last two end at once.
struct AttachedKind {
  int32_t first;
  EffectKind effect;
};
constexpr AttachedKind kAttachedKinds[] = {
    {kSlotFirstEngine, kEffectSceneExhaust}, {kSlotFirstHatch, kEffectSceneHatch}, {kSlotFirstFire, kEffectSceneFire}};
// The distance from the first kind selects the behaviour: odd distances are run ahead, and
// distances of 2 or more end at once. Hatch 39 is run ahead, 40 ends at once, and 41 does both.
constexpr int32_t kAttachedVariants = 4;
constexpr int32_t kHatchLayer = 21;

constexpr int32_t kScenePathList = 8;
constexpr int kFramesAhead = 90;
constexpr float kClusterTime = 600;  // frames

constexpr float kBurnerForward = -4, kAttachedForward = -2;  ///< from the point, along its z axis
constexpr float kFarGlow = 0.1f;
constexpr float kNearestDrift = -200;  ///< depth beyond which a burner's particles stay behind
constexpr float kDrift = -0.5f;

// Spray flies up, and mostly backwards.
constexpr float kSprayUp = 1.2f, kSprayBack = 2.4f, kLeastSprayUp = 0.5f, kLeastSprayBack = -0.5f;

// Shadows get larger and weaker with their height.
constexpr float kShadowTop = 60, kShadowBase = 0, kShadowRate = 0.015f, kDarkestShadow = 1, kLightestShadow = 0.1f;

constexpr float kFireFlash = 1, kGunFlash = 0.5f;
constexpr int32_t kFirePause = 4;  // frames

// Returns an entry of the fixed table, or null for kinds outside the ranges of four, which include
// both burners and the blast.
const AttachedKind* AttachedKindOf(int32_t kind) {
  const auto* const found = std::ranges::find_if(kAttachedKinds, [kind](const AttachedKind& attached) {
    return kind >= attached.first && kind < attached.first + kAttachedVariants;
  });
  return found == std::end(kAttachedKinds) ? nullptr : found;
}
bool IsBurner(int32_t kind) { return kind == kSlotBurner || kind == kSlotBurnerFromBehind; }
bool IsHatch(int32_t kind) { return kind >= kSlotFirstHatch && kind < kSlotFirstHatch + kAttachedVariants; }

/// What the matrix stack's top makes of a point, with its angles.
std::optional<Matrix> PlaceOf(const Task39Work& work, const Task39EffectSlot& slot) {
  // The point is read over an identity matrix, and the caller's matrix comes in with
  // MatrixPushMultiply below. That way it acts on the position and the angles together. Both
  // pushes are popped again on each way out, so the caller's stack stays as it was.
  MatrixPushIdentity();
  const std::optional<ScenePoint> point = Task39PointGet(work, slot.point);
  MatrixPop();
  if (!point) return {};
  MatrixPushMultiply(MatrixPlace(point->position, point->angles));
  // Moves along the point's own z axis, as the translation follows the rotation. No kind is both a
  // burner and attached, so at most one of the two shifts applies.
  if (IsBurner(slot.kind)) MatrixTranslate({0, 0, kBurnerForward});
  if (AttachedKindOf(slot.kind)) MatrixTranslate({0, 0, kAttachedForward});
  const Matrix place = MatrixStore();
  MatrixPop();
  return place;
}
// Forward is negative z, which agrees with the negative shifts in PlaceOf.
Vec3 AheadOf(const Matrix& place) { return place.TransformVector({0, 0, -1}); }

// Reads the glow level anew on each call, so a glow that is updated follows changes of that level.
PlacedModelParams GlowOf(const Matrix& place, float size) {
  return {place.Translation(), MatrixGetAngles(place), {size, size, size}, Task55StateGetBlock().glowLevel};
}

void StartAttached(Task39EffectSlot& slot, const AttachedKind& kind, const Matrix& place) {
  if (IsHatch(slot.kind)) {
    slot.object = ObjectCreateModelEx(kModelHatchClosed, place, 0, kHatchLayer);
  } else {
    slot.object = ObjectCreateTypedAFixed(GlowOf(place, 1));
  }
  slot.effects[0] =
      EffectCreate(kind.effect, kScenePathList, {.position = place.Translation(), .direction = AheadOf(place)});
  // Even distances from the first kind start fresh. For engines, 34 and 36 leave here, while 35
  // and 37 go through 90 runs of their handler first.
  if ((slot.kind - kind.first) % 2 == 0) return;
  for (int i = 0; i < kFramesAhead; ++i) ObjectCallHandler(slot.effects[0]);
}

void StartBurner(Task39EffectSlot& slot, const Matrix& place) {
  const Vec3 direction = AheadOf(place);
  slot.object = ObjectCreateTypedAFixed(GlowOf(place, kFarGlow));
  // Decided once, at the start: a burner that points against the view's direction gets the other
  // kind. UpdateAttached then keeps its glow at 0.1 instead of 1 and lets its particles drift at
  // whatever depth they are.
  if (Dot(ViewGetMain().direction, direction) < 0) slot.kind = kSlotBurnerFromBehind;
  slot.effects[0] =
      EffectCreate(kEffectMissileSmoke, kScenePathList, {.position = place.Translation(), .direction = direction});
}

// Up lies between 0.5 and 1.2, back between -0.5 and 2.4, so a part of the spray goes forward a
// little.
Vec3 SprayDirection() {
  const float up = RandFloatRange(kLeastSprayUp, kSprayUp);
  return {0, up, RandFloatRange(kLeastSprayBack, kSprayBack)};
}
/// On the water, which stays where the point was when the spray began.
EffectParams SprayAt(const Vec3& place, const Vec3& direction) {
  return {.position = Vec3{place.x, 0, place.z}, .direction = direction};
}
void StartSpray(Task39EffectSlot& slot, const Vec3& place) {
  EffectParams params = SprayAt(place, {0, kSprayUp, kSprayBack});
  // The height goes into the matrix because SprayAt sets y to 0. A point at (10, 3, -5) gives the
  // position (10, 0, -5) under a matrix that raises it by 3. Later calls pass no matrix.
  params.matrix = Matrix::Identity();
  MatrixApplyTranslate(*params.matrix, {0, place.y, 0});
  for (Ptr<DisplayObject>& effect : slot.effects) {
    effect = EffectCreate(kEffectSceneSpray, kNoObjectList, params);
    // Changed after the creation, so the first effect starts with the full fixed direction and the
    // ones after it with random directions.
    params.direction = SprayDirection();
  }
  for (DisplayObject* const effect : slot.effects) EffectApplyParams(effect, SprayAt(place, SprayDirection()));
}
void UpdateSpray(Task39EffectSlot& slot, const Vec3& place) {
  EffectApplyParams(slot.effects[0], SprayAt(place, {0, kSprayUp, kSprayBack}));
  // Effect 0 has just been fed its fixed direction and gets one random feed here; the other two
  // get two random feeds. Each of the three is thus fed twice per update.
  for (const int effect : {0, 1, 1, 2, 2}) {
    EffectApplyParams(slot.effects[effect], SprayAt(place, SprayDirection()));
  }
}

void UpdateAttached(const Task39Work& work, Task39EffectSlot& slot, const Matrix& place) {
  const Vec3 position = place.Translation();
  if (slot.object) {
    if (IsHatch(slot.kind)) {
      ObjectSetParams(slot.object, ModelObjectParams{.matrix = place});
    } else {
      ObjectSetParams(slot.object, GlowOf(place, slot.kind == kSlotBurnerFromBehind ? +kFarGlow : 1));
    }
    if (!IsBurner(slot.kind)) LtetWalk(0, position);
  }
  EffectApplyParams(slot.effects[0], {.position = position, .direction = AheadOf(place)});
  // A burner of the first kind gets no new drift once its depth in the rolled view is -200 or
  // less: at -150 it is set, at -250 it is left out. The other kinds pass without the depth test.
  const bool drifts = slot.kind != kSlotBurner || work.shot.rolledView.TransformPoint(position).z > kNearestDrift;
  // The drift is half the camera's velocity, turned against it.
  if (drifts) EffectSetDrift(slot.effects[0], work.cameraPath.velocity * kDrift);
}

// Falls in a straight line with height: 1 at 0 and below, 0.7 at 20, and close to 0.1 just under
// 60. From 60 on it is 0. The negated comparison sends a height that is not a number there as
// well.
float ShadowSize(float height) {
  if (!(height < kShadowTop)) return 0;
  return std::clamp(kDarkestShadow - (height - kShadowBase) * kShadowRate, kLightestShadow, kDarkestShadow);
}

void UpdateSlot(const Task39Work& work, Task39EffectSlot& slot) {
  const std::optional<Matrix> place = PlaceOf(work, slot);
  // A point that can't be had leaves the slot's effects where they were; the slot still runs out
  // by its time.
  if (!place) return;
  if (IsBurner(slot.kind) || AttachedKindOf(slot.kind)) return UpdateAttached(work, slot, *place);
  const Vec3 position = place->Translation();
  switch (slot.kind) {
    case kSlotCluster:
      if (!slot.object) break;
      ObjectSetParams(slot.object, SpawnMove{.position = position});
      // An end time of 0 makes the next Task39UpdateEffectSlots release the slot, instead of
      // waiting for the 600 frames.
      if (ObjectTestFlag29(slot.object)) slot.endTime = 0;
      break;
    case kSlotBlast:
      EffectApplyParams(slot.effects[0], {.position = position});
      break;
    case kSlotShadow:
      ObjectSetParams(slot.object, GroundShadowParams{.matrix = *place, .size = ShadowSize(position.y)});
      break;
    case kSlotSpray:
      UpdateSpray(slot, position);
      break;
    default:
      break;
  }
}

void Release(Task39EffectSlot& slot, bool atOnce) {
  for (Ptr<DisplayObject>& effect : slot.effects) {
    EffectStop(effect, atOnce);
    effect = nullptr;
  }
  ObjectRelease(slot.object);
  // This alone makes the slot free. Its kind, point and times keep their old values until
  // Task39StartEffectSlot assigns the whole slot.
  slot.inUse = false;
}
bool EndsAtOnce(int32_t kind) {
  const AttachedKind* const attached = AttachedKindOf(kind);
  // The upper two of the four: engines 36 and 37 end at once, 34 and 35 do not.
  return attached && kind >= attached->first + kAttachedVariants / 2;
}

void Fire(const SegmentEmitter& emitter, const Vec3& from, const Vec3& way) {
  const float length = Length(way);
  // Guards the division below when both points coincide, and also stops a length that is not a
  // number.
  if (!(length > 0)) return;
  const bool isGun = emitter.kind == 1;
  const Vec3 direction = way * (1 / length);
  Task22Spawn({.flags = 0,
               .kind = isGun ? kShotSceneGun : kShotSceneFire,
               .position = from,
               .direction = direction,
               .range = length});
  Vec3 angles{};
  VecToAngles(direction, &angles);
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, from);
  // The turn about y comes before the one about x, so that the pitch is applied within the
  // heading.
  MatrixApplyRotateY(place, angles.y);
  MatrixApplyRotateX(place, angles.x);
  ObjectCreateTypedC(place, {}, isGun ? kGunFlash : kFireFlash);
  LtetWalk(1, from);
}

void UpdateEmitter(const Task39Work& work, SegmentEmitter& emitter) {
  emitter.time += work.step;
  // The update that passes the end still goes on to the shooting below, with the time held at
  // endTime.
  if (emitter.time > emitter.endTime) {
    emitter.time = emitter.endTime;
    emitter.isActive = false;
  }
  if (emitter.kind == 0) {
    const Vec3 from = MatrixTransformPoint(emitter.pointA);
    // This kind shoots from A along the line that leads away from B, whereas the other kinds shoot
    // from A towards B. Both points go through the base matrix that Task39UpdateEmitters has
    // pushed.
    Fire(emitter, from, from - MatrixTransformPoint(emitter.pointB));
  } else if (ToInt(emitter.time) % kFirePause == 0) {
    const std::optional<ScenePoint> a = Task39PointGet(work, emitter.pointIndexA);
    const std::optional<ScenePoint> b = Task39PointGet(work, emitter.pointIndexB);
    if (a && b) Fire(emitter, a->position, b->position - a->position);
  }
}

}  // namespace

// Expects an event with at least five arguments, which RunEvent checks. It pushes no matrix
// itself, so PlaceOf works with the one the caller left on the stack. When all slots are taken,
// the event is dropped.
void Task39StartEffectSlot(Task39Work& work, const SceneEvent& event) {
  Task39EffectSlot* const slot = std::ranges::find(work.effectSlots, false, &Task39EffectSlot::inUse);
  if (slot == std::end(work.effectSlots)) return;
  enum { kKindArgument = 0, kPointArgument = 4 };
  *slot = {.inUse = true,
           .kind = static_cast<int32_t>(event.Arguments()[kKindArgument]),
           .point = static_cast<int32_t>(event.Arguments()[kPointArgument]),
           .endTime = 1 + static_cast<float>(+event.length)};
  const std::optional<Matrix> place = PlaceOf(work, *slot);
  // Without a place the bursts and the cluster still start, at zero; the cases that need a real
  // place test for it.
  const Vec3 position = place ? place->Translation() : Vec3{};
  if (const AttachedKind* const attached = AttachedKindOf(slot->kind)) {
    if (place) StartAttached(*slot, *attached, *place);
    return;
  }
  switch (slot->kind) {
    case kSlotCluster:
      // Replaces the event's length, since a cluster ends by its own flag and this is just the
      // upper limit.
      slot->endTime = kClusterTime;
      slot->object = SpawnCreate(kBurstCarried, position, {});
      break;
    case kSlotScatterBurst:
      // The slot keeps no pointer to this burst, so its release leaves the burst alone.
      SpawnCreate(kBurstInAir, position, {}, 1);
      break;
    case kSlotAnchoredCluster:
      SpawnCreate(kBurstNearCamera, position, {}, 1);
      break;
    case kSlotBurner:
      if (place) StartBurner(*slot, *place);
      break;
    case kSlotBurnerFromBehind:
      break;
    case kSlotBlast:
      if (place) slot->effects[0] = EffectCreate(kEffectSceneBlast, kNoObjectList, {.position = position});
      break;
    case kSlotShadow:
      if (place) slot->object = ObjectCreateTypedB(*place, 0, 1);
      break;
    case kSlotSpray:
      if (place) StartSpray(*slot, position);
      break;
    default:
      slot->inUse = false;
      break;
  }
}

void Task39UpdateEffectSlots(Task39Work& work) {
  MatrixPushLoad(work.baseMatrix);
  for (Task39EffectSlot& slot : work.effectSlots) {
    if (!slot.inUse) continue;
    slot.time += work.step;
    // The extra 1 in endTime lets a length of 10 with a step of 1 give ten updates, at times 1 to
    // 10, and the release at 11.
    if (slot.endTime > slot.time) {
      UpdateSlot(work, slot);
    } else {
      Release(slot, EndsAtOnce(slot.kind));
    }
  }
  MatrixPop();
}

void SceneStopEffectSlots(Task39Work& work) {
  for (Task39EffectSlot& slot : work.effectSlots) {
    // Here the kind's own way of ending doesn't count: all but burners stop at once, even the
    // attached kinds that would otherwise fade out slowly.
    if (slot.inUse) Release(slot, !IsBurner(slot.kind));
  }
}

// Takes the event's plain length in endTime and adds the 1 itself, so callers must not add it. A
// request that finds no free emitter is dropped.
void Task39RequestAdd(Task39Work& work, const SegmentEmitter& emitter) {
  SegmentEmitter* const free = std::ranges::find(work.emitters, false, &SegmentEmitter::isActive);
  if (free == std::end(work.emitters)) return;
  *free = emitter;
  free->isActive = true;
  free->time = 0;
  free->endTime += 1;
}

void Task39UpdateEmitters(Task39Work& work) {
  MatrixPushLoad(work.baseMatrix);
  for (SegmentEmitter& emitter : work.emitters) {
    if (emitter.isActive) UpdateEmitter(work, emitter);
  }
  MatrixPop();
}

}  // namespace title
