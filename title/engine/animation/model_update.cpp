// Plays the animations of the models: starts them, moves them on, and goes on to the next one at their end.
#include "title/engine/animation/model_instance.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/math/math.h"

namespace title {
namespace {

/// A clip that doesn't loop is over: the next one is shown, and doesn't play.
void EndClip(ModelInstance& model) {
  model.isPlaying = false;
  if (model.clip == kClipMain) {
    ModelSelectClip(model, ModelClipFlags(model) & kNodeClipLeadsToBefore ? kClipBefore : kClipAfter);
  } else if (model.clip == (model.speed > 0 ? kClipBefore : kClipAfter)) {
    ModelSelectClip(model, kClipMain);
  }
}

void AdvanceTime(ModelInstance& model, float frames) {
  const ModelClip& clip = model.header->clips[model.clip];
  const bool loops = ModelClipFlags(model) & kNodeClipLoops;
  const float elapsed = frames * model.speed * kFrameTime;
  model.time += elapsed;
  if (model.speed > 0) {
    if (clip.end + kMathEpsilon > model.time) return;
    if (loops) model.time = clip.start + elapsed;
  } else {
    if (model.time > clip.start - elapsed - kMathEpsilon) return;
    if (loops) model.time = clip.end;
  }
  if (!loops) EndClip(model);
}

void ModelAnimStep(ModelInstance& model, float frames) {
  const bool plays = model.isPlaying && !model.isPaused;
  if (plays) AdvanceTime(model, frames);
  if (plays || model.isMoved) ModelPoseUpdate(model, plays);
  model.isMoved = false;
}

}  // namespace

bool ModelSelectClip(ModelInstance& model, int clip) {
  model.clip = clip;
  model.root.firstChild = model.trees[clip];
  return model.root.firstChild;
}
uint32_t ModelClipFlags(const ModelInstance& model) {
  const ModelNode* const first = model.header->clips[model.clip].nodes;
  return first ? +first->flags : 0;
}

void ModelPlay(ModelInstance& model, float start, float speed) {
  const ModelClip& clip = model.header->clips[model.clip];
  model.isPlaying = true;
  model.speed = speed;
  model.time = start;
  if (IsNearZero(start - kModelClipEnd)) model.time = clip.end;
  if (IsNearZero(start - kModelClipStart)) model.time = speed > 0 ? clip.start : clip.end;  // backwards from its end
  ModelMeshesTakeOff(model);
}

void ModelUpdate() {
  const float frames = TimeScaleGet();
  for (ModelInstance& model : ModelInstances()) ModelAnimStep(model, frames);
}

}  // namespace title
