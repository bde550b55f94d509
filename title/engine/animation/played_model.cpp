// Objects that play a model's animation as their flags say.
#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/shown_model.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/world/stage_points.h"

namespace title {
namespace {

constexpr int kDriftPoint = 4;
constexpr int32_t kPointsOfStage = -1;  ///< in place of a group: those of the current stage

// The flags, level and speed are read again on each update, so ObjectSetParams only has to store
// them here for the next update to pick them up.
struct PlayedModel : ShownModel {
  uint32_t modelFlags;  ///< ModelObjectFlag bits
  // Set by the first Play that isn't held. From then on the hold flag pauses the model instead of
  // putting off its start.
  bool hasStarted;
  float level, speed;
  int32_t pointGroup;  ///< of the stage points that it drifts with
};

struct ModelObject : PlayedModel {
  static constexpr ObjectType kType = kObjectModel;
  Matrix matrix;
};
struct StageModel : PlayedModel {
  static constexpr ObjectType kType = kObjectStageModel;
  Vec3 position;
};

// The step that one update adds, not a total: the callers sum it up in their own matrix or
// position. Without the flag it is zero.
Vec3 Drift(const PlayedModel& object) {
  if (!(object.modelFlags & kModelObjectDrifts)) return {};
  return object.pointGroup < 0 ? StagePointGet(kDriftPoint) : StagePointGetFor(kDriftPoint, object.pointGroup);
}

// Create and each update both come through here, so a model created with the hold flag starts on
// the first update that finds the flag cleared.
void Play(PlayedModel& object) {
  const bool holds = object.modelFlags & kModelObjectHolds;
  if (object.hasStarted) {
    ModelSetPaused(object.model, holds);
  } else if (!holds) {
    ModelPlayById(object.model, 0, 1);
    object.hasStarted = true;
  }
}

void PlayedModelUpdate(PlayedModel& object) {
  Play(object);
  const float rate = TimeScaleGet();
  // The rate has to be above 0 because it divides the speed. With a speed of 1 and a rate of 0.5
  // the model gets 2, which cancels the time scale; at a rate of 0 it gets its plain speed.
  const bool isFixed = object.modelFlags & kModelObjectFixedSpeed && rate > 0;
  if (object.hasStarted) ModelSetSpeed(object.model, isFixed ? object.speed / rate : object.speed);
  // This is only ever set here: taking kModelObjectEnds away later doesn't clear the object's
  // flag.
  if (object.modelFlags & kModelObjectEnds) object.flags |= kObjectEndsWhenFinished;
  if (!ModelIsPlaying(object.model)) object.flags |= kObjectFinished;
  ModelSetPartLevel(object.model, kWholeModel, object.level);
  ModelSetEnabled(object.model, kWholeModel, !(object.modelFlags & kModelObjectHidden));
}

void ModelObjectUpdate(ModelObject* object) {
  const Vec3 drift = Drift(*object);
  // The translation is the last column, so the drift moves the model without touching its rotation
  // or scale.
  for (int axis = 0; axis < 3; ++axis) object->matrix[axis][3] += drift[axis];
  ModelSetPartMatrix(object->model, kWholeModel, object->matrix);
  PlayedModelUpdate(*object);
}
void StageModelUpdate(StageModel* object) {
  object->position += Drift(*object);
  ModelSetPartTransform(object->model, kWholeModel, {.translation = object->position});
  PlayedModelUpdate(*object);
}

// T follows from the update function that is passed. The matrix or position is left to the caller,
// who fills it in after the null check; the model gets it with the first update.
template <class T>
T* Create(uint32_t model, void (*update)(T* object), uint32_t flags, int32_t layer) {
  T* const object = ShownModelCreate(model, update);
  if (!object) return nullptr;
  object->modelFlags = flags;
  object->level = object->speed = 1;
  object->pointGroup = kPointsOfStage;
  // Done here as well as in the update, so that a hidden model is already off before its first
  // one.
  ModelSetEnabled(object->model, kWholeModel, !(flags & kModelObjectHidden));
  ModelSetDrawLayer(object->model, layer);
  // This flag and the next are looked at only on creation; changing them through ObjectSetParams
  // has no effect.
  if (flags & kModelObjectByCenter) ModelSetDrawFlagByte(object->model, true);
  if (flags & kModelObjectOverScene) ModelSetPassMask(object->model, 1 << kSceneFlares);
  if (flags & kModelObjectEnds) object->flags |= kObjectEndsWhenFinished;
  Play(*object);
  return object;
}

// What the caller leaves out keeps its value. Flags that are given replace the whole set, so those
// to be kept have to be passed again.
template <class Params>
void SetPlayParams(PlayedModel& object, const Params& params) {
  object.modelFlags = params.flags.value_or(object.modelFlags);
  object.level = params.level.value_or(object.level);
  object.speed = params.speed.value_or(object.speed);
}

}  // namespace

DisplayObject* ObjectCreateModelValue(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t pointGroup,
                                      int32_t layer) {
  ModelObject* const object = Create(model, ModelObjectUpdate, flags, layer);
  if (!object) return nullptr;
  object->matrix = matrix;
  // Replaces the default from Create, which nothing has read yet: only an update asks for the
  // drift.
  object->pointGroup = pointGroup;
  return object;
}
DisplayObject* ObjectCreateModelEx(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t layer) {
  return ObjectCreateModelValue(model, matrix, flags, kPointsOfStage, layer);
}
void ObjectSetParams(DisplayObject* object, const ModelObjectParams& params) {
  ModelObject* const shown = ObjectAs<ModelObject>(object);
  if (!shown) return;
  SetPlayParams(*shown, params);
  // A new matrix also discards the drift gathered so far, since both are kept in the same place.
  shown->matrix = params.matrix.value_or(shown->matrix);
}

DisplayObject* ObjectCreateModelAlt(uint32_t model, const Vec3& position, uint32_t flags) {
  StageModel* const object = Create(model, StageModelUpdate, flags, kDefaultDrawLayer);
  if (object) object->position = position;
  return object;
}
void ObjectSetParams(DisplayObject* object, const StageModelParams& params) {
  StageModel* const shown = ObjectAs<StageModel>(object);
  if (!shown) return;
  SetPlayParams(*shown, params);
  shown->position = params.position.value_or(shown->position);
}

}  // namespace title
