// Scenes with models that come and go by the clock, or stay around the camera.

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/cutscenes/scene_props.h"

namespace title {
namespace {

// The turn is in radians, about 20 degrees. Speed and part are multiplied to 1.35.
const Constant<float> kDriftTurn{0x82009104, 0.34906585f}, kDriftSpeed{0x8200238C, 1.5f}, kDriftPart{0x820019CC, 0.9f};

const Constant<float> kModelInViewLevel{0x8252E970, 1}, kModelInViewSpeed{0x8252E96C, 1};

class SceneModelInView : public SceneCode {
 public:
  void Update(Task39Work&) override {
    // The model is made in the first update because it starts at the camera's position. After that
    // the eye is passed on every time, which keeps the model around the camera.
    const Vec3 eye = ViewGetMain().position;
    if (!model_) model_ = ObjectCreateModelAlt(kModelDropsOverCity, eye, kModelObjectOverScene);
    ObjectSetParams(model_, StageModelParams{.position = eye, .level = kModelInViewLevel, .speed = kModelInViewSpeed});
  }

 private:
  HeldObject model_;
};

// Keeps one model in step with its cue. With start 100, shownFrom 120 and end 200 it is made
// hidden at 100, appears at 120 and is released at 200.
void RunCue(const Task39ModelCue& cue, float speed, HeldObject& object) {
  const int32_t frame = ToInt(Task39GetFloat16());
  // A moment before the start never comes. With start 100 and end 0 the model therefore has no end
  // and stays.
  const auto hasCome = [&](int32_t moment) { return moment >= cue.start && frame >= moment; };
  if (!hasCome(cue.start) || hasCome(cue.end)) return ObjectRelease(object);
  if (!object) {
    object = ObjectCreateModel(cue.model, MatrixPlace(cue.position, cue.angles, cue.scale), kModelObjectHidden);
    // Sent once, right after the making, and only if it differs from 1.
    if (speed != 1) ObjectSetParams(object, ModelObjectParams{.speed = speed});
  }
  if (hasCome(cue.shownFrom)) ObjectSetParams(object, ModelObjectParams{.flags = 0});
}

class SceneOneModel : public SceneCode {
 public:
  void Update(Task39Work&) override { RunCue(*modelCue, 1, model_); }

 private:
  HeldObject model_;
};

/// They drift past, and one of their kind is drawn as it is.
class SceneManyModels : public SceneCode {
 public:
  void Update(Task39Work&) override;
  void Draw() override;

 private:
  // One for each cue, under the same index.
  HeldObject models_[modelCues.size()];
};

void SceneManyModels::Update(Task39Work&) {
  for (int i = 0; i < std::ssize(models_); ++i) RunCue(modelCues[i], modelCues[i].speed, models_[i]);
  Matrix heading = Matrix::Identity();
  MatrixApplyRotateY(heading, kDriftTurn);
  // The anchor lies 1.35 away, against the direction of the turned matrix's Column(2). It is the
  // same in every frame.
  GameStateSetAnchor(heading.Column(2) * -kDriftSpeed * kDriftPart);
}

void SceneManyModels::Draw() {
  constexpr uint32_t kModel = 0x150027;
  // Both ends are drawn, which makes 260 frames.
  constexpr int32_t kFrom = 361, kTo = 620;  // frames
  const int32_t frame = ToInt(Task39GetFloat16());
  if (frame < kFrom || frame > kTo) return;
  // The model is drawn at the origin, whatever lies on the stack. The matrix must be submitted
  // before the draw, and the pop leaves the stack as it was.
  MatrixPushIdentity();
  MatrixSubmit();
  RenderDrawModelById(kModel);
  MatrixPop();
}

}  // namespace

// The caller owns the result. The arguments go unused, as the class takes all it needs while it
// updates.
UniquePtr<SceneCode> SceneWithModelInView(Task39Work&, const OwnScene&) {
  return UniquePtr<SceneCode>(MemNew<SceneModelInView>());
}
UniquePtr<SceneCode> SceneWithOneModel(Task39Work&, const OwnScene&) {
  return UniquePtr<SceneCode>(MemNew<SceneOneModel>());
}
UniquePtr<SceneCode> SceneWithManyModels(Task39Work&, const OwnScene&) {
  return UniquePtr<SceneCode>(MemNew<SceneManyModels>());
}

}  // namespace title
