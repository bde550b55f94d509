// The flame of an engine: a core, a glow, a plume behind it, and a trail.
#include <algorithm>
#include <array>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/animation/shown_model.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/played_scene.h"

namespace title {
namespace {

enum FlamePart : int { kCore, kGlow, kPlume, kTrail, kFlameParts };
// In the order of FlamePart, which indexes both this array and the keys of each flame.
constexpr uint32_t kFlameModels[kFlameParts] = {kModelEngineCore, kModelEngineGlow, kModelEnginePlume,
                                                kModelEngineTrail};
constexpr int32_t kFadingPart = 2;  ///< of the core

const Constant<float> kRestWidth{0x82019FFC, 0.75f}, kWidthGain{0x8201A000, 0.45f};
const Constant<float> kRestLength{0x820250B8, 0.5f}, kLengthGain{0x82009938, 0.7f}, kLengthLoss{0x820250B8, 0.5f},
    kLongest{0x82019FD8, 1.2f};
const Constant<float> kRestPlume{0x82008C14, 0.1f}, kPlumeGain{0x82019FD8, 1.2f}, kPlumeLoss{0x82008C14, 0.1f},
    kShortestPlume{0x82009938, 0.7f}, kNarrowestPlume{0x820098F0, 0.35f}, kLargestPlume{0x82019FF8, 1.3f};
const Constant<float> kPlumePlace{0x82535878, 0.5f};
const Constant<float> kLeastGlow{0x820030C4, 0.2f};

// The place and scale of the engine stay as they were at creation. `params` is what changes, and
// the update works out the look of the four models from it anew.
struct EngineFlame : DisplayObject {
  static constexpr ObjectType kType = kObjectEngineFlame;
  std::array<uint32_t, kFlameParts> models;  ///< keys
  Vec3 position, scale;
  EngineFlameParams params;
};

void EngineFlameUpdate(EngineFlame* object) {
  const auto& [aircraft, speed, thrust, size, visible] = object->params;
  // With the values above, size 1 and speed 1 give a width of 0.45 + 0.75 = 1.2. The sign of the
  // speed doesn't matter here.
  const float width = std::fma(std::abs(speed) * size, kWidthGain, kRestWidth);
  // A thrust of 1 gives 0.7 + 0.5 = 1.2, the longest. A thrust of -1 gives -0.5 + 0.5 = 0, so the
  // core and the trail shrink to nothing.
  const float length =
      size * std::clamp(std::fma(thrust, thrust > 0 ? kLengthGain : kLengthLoss, kRestLength), 0.f, +kLongest);
  // A speed of 1 gives 1.3, the largest. At rest it is 0.1, which the limits below raise to 0.35
  // for the width and 0.7 for the length.
  const float plume = std::fma(speed, speed > 0 ? kPlumeGain : kPlumeLoss, kRestPlume);
  const float plumeWidth = size * std::clamp(plume, +kNarrowestPlume, +kLargestPlume);
  const float plumeLength = size * std::clamp(plume, +kShortestPlume, +kLargestPlume);
  const float glow = size * std::clamp(thrust, +kLeastGlow, 1.f);

  Matrix engine = aircraft;
  MatrixApplyTranslate(engine, object->position);
  MatrixApplyScale(engine, object->scale);
  // Each part starts from a fresh copy of the engine's matrix, so the distance and scale of one
  // don't reach the next.
  const auto show = [&, shown = visible](FlamePart part, const Vec3& scale, float level, float distance = 0) {
    Matrix matrix = engine;
    MatrixApplyTranslate(matrix, {0, 0, distance});
    MatrixApplyScale(matrix, scale);
    ModelSetPartLevel(object->models[part], kWholeModel, level);
    ModelSetPartMatrix(object->models[part], kWholeModel, matrix);
    ModelSetEnabled(object->models[part], kWholeModel, shown);
  };
  show(kCore, {width, width, length}, 1);
  ModelSetPartFadeMode(object->models[kCore], kFadingPart, Task39HasTarget() ? 3 : 0);
  show(kGlow, {1, 1, 1}, glow);
  // Without thrust the plume's level falls to 0, while the glow and the trail keep at least a
  // fifth of the size.
  show(kPlume, {plumeWidth, plumeWidth, plumeLength}, size * std::clamp(thrust, 0.f, 1.f), kPlumePlace);
  show(kTrail, {1, 1, length}, glow);
}

void EngineFlameRelease(EngineFlame* object) {
  for (const uint32_t model : object->models) ModelRemove(model);
}

}  // namespace

DisplayObject* ObjectCreateKind5(const Matrix& matrix, const Vec3& position, const Vec3& scale, float speed) {
  EngineFlame* const object = ObjectAlloc<EngineFlame>();
  if (!object) return nullptr;
  object->release = EngineFlameRelease;
  std::ranges::transform(kFlameModels, object->models.begin(), [](uint32_t model) { return ModelCreate(model); });
  // A key of 0 means that a model couldn't be made. A flame lacking one of its parts is given up
  // as a whole, and the caller gets null.
  if (std::ranges::find(object->models, 0u) != object->models.end()) {
    ObjectMarkFree(object);
    return nullptr;
  }
  // The trail is left out and keeps the layer it was created with.
  for (const FlamePart part : {kCore, kGlow, kPlume}) ModelSetDrawLayer(object->models[part], kShiningLayer);
  object->updateGroup = kUpdatedBeforeObjects;
  object->update = EngineFlameUpdate;
  object->position = position;
  object->scale = scale;
  // Thrust and size aren't named and start with their defaults until ObjectSetParams brings the
  // first real values.
  object->params = {.matrix = matrix, .speed = speed, .visible = true};
  return object;
}
void ObjectSetParams(DisplayObject* object, const EngineFlameParams& params) {
  ShownModelSetParams<EngineFlame>(object, params);
}

}  // namespace title
