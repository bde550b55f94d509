/*
 * Looks up a model by its key, and where needed one of its parts, then reads or changes a single
 * property. Changes are only noted here: ModelPoseUpdate later brings matrices and transforms into
 * line, from the root down. Between a change and that update, a part's matrix and its transform
 * can disagree, and the parts that hang on it are still at their old place.
 */
#include "title/engine/animation/model_queries.h"

#include <algorithm>

#include "title/engine/animation/model_instance.h"

namespace title {
namespace {

// The model can be there without the record, so callers test `record`; where that is set, `model`
// is too.
struct Part {
  ModelInstance* model = nullptr;
  ModelRecord* record = nullptr;  ///< null: there is no such part
};
Part FindPart(uint32_t key, int32_t part) {
  ModelInstance* const model = ModelFind(key);
  return {model, model ? ModelFindPart(*model, part) : nullptr};
}

}  // namespace

uint32_t ModelFindByTag(uint32_t tag) {
  const auto model = std::ranges::find(
      ModelInstances(), tag, [](const ModelInstance& one) { return one.placement ? +one.placement->tag : 0; });
  return model == ModelInstances().end() ? 0 : model->key;
}

void ModelPlayById(uint32_t key, float start, float speed) {
  ModelInstance* const model = ModelFind(key);
  if (!model) return;
  // The model may still show another clip, so the main one is selected before it is played.
  ModelSelectClip(*model, kClipMain);
  ModelPlay(*model, start, speed);
}
void ModelSetPaused(uint32_t key, bool paused) {
  ModelInstance* const model = ModelFind(key);
  // Without a running animation the call has no effect, so a model can't be paused ahead of
  // ModelPlayById.
  if (model && model->isPlaying) model->isPaused = paused;
}
void ModelSetSpeed(uint32_t key, float speed) {
  if (ModelInstance* const model = ModelFind(key)) model->speed = speed;
}
// True for a paused model as well, since pausing leaves isPlaying as it is.
bool ModelIsPlaying(uint32_t key) {
  const ModelInstance* const model = ModelFind(key);
  return model && model->isPlaying;
}
float ModelGetTime(uint32_t key) {
  const ModelInstance* const model = ModelFind(key);
  return model ? model->time : 0;
}

std::optional<Sphere> ModelGetBounds(uint32_t key) {
  const ModelInstance* const model = ModelFind(key);
  if (!model) return {};
  const Sphere& bounds = model->header->bounds;
  // The center follows the root's matrix with its scale, the radius doesn't: a radius of 3 stays 3
  // in a model scaled by 2.
  return Sphere{model->root.matrix.TransformPoint(bounds.center), bounds.radius};
}
const Matrix* ModelGetPartMatrix(uint32_t key, int32_t part) {
  const ModelRecord* const record = FindPart(key, part).record;
  return record ? &record->matrix : nullptr;
}
// ModelGetPartMatrix gives the new matrix at once, ModelGetPartTransform the old transform until
// the next pose update.
void ModelSetPartMatrix(uint32_t key, int32_t part, const Matrix& matrix) {
  const auto [model, record] = FindPart(key, part);
  if (!record) return;
  record->matrix = matrix;
  record->isMatrixSet = model->isMoved = true;
}

const ModelTransform* ModelGetPartTransform(uint32_t key, int32_t part) {
  const ModelRecord* const record = FindPart(key, part).record;
  return record ? &record->transform : nullptr;
}
// A matrix set since the last pose update takes precedence: that update derives the transform from
// it and overwrites what is set here.
void ModelSetPartTransform(uint32_t key, int32_t part, const ModelPartMove& move) {
  const auto [model, record] = FindPart(key, part);
  if (!record) return;
  ModelTransform& transform = record->transform;
  transform = {move.translation.value_or(transform.translation), move.angles.value_or(transform.angles),
               move.scale.value_or(transform.scale)};
  model->isMoved = true;
}

void ModelSetEnabled(uint32_t key, int32_t part, bool enabled) {
  if (ModelRecord* const record = FindPart(key, part).record) record->isHidden = !enabled;
}
void ModelSetPartLevel(uint32_t key, int32_t part, float level) {
  const auto [model, record] = FindPart(key, part);
  // Part 0 stands for the whole model, whose level is kept in the model and not in its root
  // record.
  if (record) (part == 0 ? model->level : record->level) = level;
}
void ModelSetPartFadeMode(uint32_t key, int32_t part, int mode) {
  // Only the lowest two bits count: 6 acts as 2, and 4 as 0, which turns fading off.
  if (ModelRecord* const record = FindPart(key, part).record) record->fadeMode = mode & 3;
}

void ModelSetPassMask(uint32_t key, uint32_t scenes) {
  if (ModelInstance* const model = ModelFind(key)) model->passMask = scenes;
}
void ModelSetDrawLayer(uint32_t key, int32_t layer) {
  if (ModelInstance* const model = ModelFind(key)) model->layer = layer;
}
void ModelSetDrawFlagByte(uint32_t key, bool byCenter) {
  if (ModelInstance* const model = ModelFind(key)) model->isByCenter = byCenter;
}

}  // namespace title
