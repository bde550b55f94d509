/*
 * Defines the engine's functions for effects, models and lights so that tests can look at what
 * actors ask for. A maker adds a record to `shown` under the address of a new, otherwise unused
 * object; setters change that record, and release erases it. What is made without a handle goes to
 * the lists `flashes` and `flying`, and beams and lights have lists too. Tests set
 * `isSceneRunning`, `environment` and `timeScale` to choose the answers that the code gets. All of
 * this is global, so Reset belongs between tests, after the objects were released.
 */
#include "title/game/actors/recorded_objects_test_util.h"

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/effects/scene_pictures.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_points.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace recorded {

std::map<DisplayObject*, Shown> shown;

std::vector<Shown> flashes, flying;
std::vector<FacingBeam> beams;
std::vector<std::pair<int, Vec3>> lights;
bool isSceneRunning = false;
uint32_t environment = 0;
float timeScale = 1;

// Leaves `shown` alone because handles may still point to its objects: releasing one whose record
// is gone would make shown.at() throw.
void Reset() {
  flashes.clear();
  flying.clear();
  beams.clear();
  lights.clear();
  isSceneRunning = false;
  environment = 0;
  timeScale = 1;
}

}  // namespace recorded

using namespace recorded;

namespace {

DisplayObject* Show(std::string name, const EffectParams& params = {}, std::any model = {}) {
  DisplayObject* object = MemNew<DisplayObject>();
  shown[object] = {.name = std::move(name), .params = params, .model = std::move(model)};
  return object;
}
// The record is copied before it is erased, as its callback is still needed. The callback runs
// last, when the object no longer exists, and may clear the owner's handle.
void Remove(DisplayObject* object) {
  if (!object) return;
  const Shown last = shown.at(object);
  shown.erase(object);
  MemDelete(object);
  if (last.ended) last.ended(last.argument);
}
// Replaces the former params whatever their type was. A test has to read the std::any with exactly
// the type that was set last.
template <class Params>
void Tell(DisplayObject* object, const Params& params) {
  if (object) shown.at(object).model = params;
}
// A position, direction or matrix that tests as false keeps its former value. The flags are taken
// over every time, so an effect can be shown again by sending none.
void Update(EffectParams& params, const auto& news) {
  if (news.position) params.position = news.position;
  if (news.direction) params.direction = news.direction;
  if (news.matrix) params.matrix = news.matrix;
  params.flags = news.flags;
}

}  // namespace

void ObjectRelease(Ptr<DisplayObject>& handle) {
  Remove(handle);
  handle = nullptr;
}

DisplayObject* EffectCreate(EffectKind kind, int32_t, const EffectParams& params) {
  return Show("effect " + std::to_string(kind), params);
}
// Strength and pair are handled here because Update also serves the params of bundles. A strength
// of 0 changes nothing; EffectSetFloat can set it to 0.
bool EffectApplyParams(DisplayObject* effect, const EffectParams& params) {
  if (!effect) return false;
  Update(shown.at(effect).params, params);
  if (params.strength) shown.at(effect).params.strength = params.strength;
  if (params.pair) shown.at(effect).params.pair = params.pair;
  return true;
}
// An effect with a callback stays in `shown`, marked as stopped, until it is released or stopped
// at once. Without one it is removed right away. So the trails that ActorTrailUpdate stops can
// still be seen, while those of EndTrail, which clears the callback first, are gone.
void EffectStop(DisplayObject* effect, bool atOnce) {
  if (!effect) return;
  shown.at(effect).isStopped = true;
  if (atOnce || !shown.at(effect).ended) Remove(effect);
}
bool EffectSetDrift(DisplayObject* effect, const Vec3& drift) {
  if (effect) shown.at(effect).drift = drift;
  return effect;
}
void EffectSetFloat(DisplayObject* effect, float strength) {
  if (effect) shown.at(effect).params.strength = strength;
}
void EffectSetWords(DisplayObject* effect, Fn<void(void*)> ended, void* argument) {
  if (!effect) return;
  shown.at(effect).ended = ended;
  shown.at(effect).argument = argument;
}

// The name holds the kind; the rest is recorded through the same setter that later updates use.
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle) {
  handle = Show("bundle " + std::to_string(kind));
  ObjectSetParams(handle, params);
}
void ObjectSetParams(DisplayObject* object, const EffectBundleParams& params) {
  if (object) Update(shown.at(object).params, params);
}
// Returns null, so the caller has nothing to release; the test finds the request in `flying`.
DisplayObject* SpawnCreateWithMatrix(BurstKind kind, const SpawnParams& params) {
  flying.push_back({"spawn " + std::to_string(kind), {.position = params.position, .direction = params.direction}});
  return nullptr;
}

// Names the model by bits 16 to 23 of its id: 0x250001 becomes "model 37".
DisplayObject* ObjectCreateModelEx(uint32_t model, const Matrix&, uint32_t, int32_t) {
  return Show("model " + std::to_string(model >> 16 & 0xFF));
}
DisplayObject* ObjectCreateTypedA(uint32_t, uint32_t, const PlacedModelParams& params) {
  return Show("glow", {}, params);
}
DisplayObject* ObjectCreateTypedB(const Matrix&, int32_t, float) { return Show("shadow"); }
// The size is kept as the strength of the record, since EffectParams serves for flashes too.
DisplayObject* ObjectCreateTypedC(const Matrix& matrix, const Vec3& position, float size) {
  flashes.push_back({"flash", {.position = position, .strength = size, .matrix = matrix}});
  return nullptr;
}
DisplayObject* ObjectCreateKind5(const Matrix&, const Vec3& position, const Vec3&, float) {
  return Show("flame", {.position = position});
}
DisplayObject* ObjectCreateKind8(const Matrix&, const Vec3& position, const Vec3&) {
  return Show("simple flame", {.position = position});
}
void ObjectSetParams(DisplayObject* object, const ModelObjectParams& params) { Tell(object, params); }
void ObjectSetParams(DisplayObject* object, const PlacedModelParams& params) { Tell(object, params); }
void ObjectSetParams(DisplayObject* object, const EngineFlameParams& params) { Tell(object, params); }
void ObjectSetParams(DisplayObject* object, const MountedFlameParams& params) { Tell(object, params); }
void ObjectSetParams(DisplayObject* object, const GroundShadowParams& params) { Tell(object, params); }
void ObjectManagerUseSlotBeam(int, const FacingBeam& beam, int) { beams.push_back(beam); }

void LtetWalk(int kind, const Vec3& position) { lights.emplace_back(kind, position); }
Vec3 StagePointGet(int) { return kStagePoint; }
// Lets a test switch between the two ways of drawing trails and, with them, the trail length of 3
// or 1.
bool Task39HasTarget() { return isSceneRunning; }
uint32_t Task55StateGetEntryBits(int32_t, int32_t) { return environment; }
float TimeScaleGet() { return timeScale; }
uint32_t Task22GetKindWord52(int32_t kind) { return kind; }

}  // namespace title
