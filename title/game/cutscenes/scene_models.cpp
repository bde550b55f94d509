// Scenes with models that come and go by the clock.
#include "title/engine/animation/model_objects.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_handlers.h"
#include "title/game/scenery/stage_objects.h"

namespace title {
namespace {

constexpr int kCueCount = 8;
constexpr int32_t kModelSet = 23, kViewModelSet = 29;
constexpr int kCueBank = 7;

struct Task39ModelCue {
  u32 model;
  s32 start, shownFrom, end;  ///< frames; one before the start never comes
  Vec3 position, angles, scale;
  f32 speed;  ///< only of modelCues
};
static_assert(sizeof(Task39ModelCue) == 56);
const Static<Task39ModelCue[kCueCount]> modelCues{0x8252E568};
const Static<Task39ModelCue> modelCue{0x8252E82C};

struct SceneModels {
  HeldObject objects[kCueCount];
  bool hasBank;
};

constexpr uint32_t kViewModel = 0x21E0000;
const Constant<float> kViewModelLevel{0x8252E970, 1}, kViewModelSpeed{0x8252E96C, 1};

constexpr uint32_t kDrawnModel = 0x150027;
constexpr int32_t kDrawnFrom = 361, kDrawnTo = 620;  // frames

const Constant<float> kDriftTurn{0x82009104, 0.34906585f}, kDriftSpeed{0x8200238C, 1.5f}, kDriftPart{0x820019CC, 0.9f};

Matrix PlaceOf(const Task39ModelCue& cue) { return MatrixPlace(cue.position, cue.angles, cue.scale); }

void RunCue(const Task39ModelCue& cue, float speed, HeldObject& object) {
  const int32_t frame = ToInt(Task39GetFloat16());
  const auto hasCome = [&](int32_t moment) { return moment >= cue.start && frame >= moment; };
  if (!hasCome(cue.start) || hasCome(cue.end)) return ObjectRelease(object);
  if (!object) {
    object = ObjectCreateModel(cue.model, PlaceOf(cue), kModelObjectHidden);
    if (speed != 1) ObjectSetParams(object, ModelObjectParams{.speed = speed});
  }
  if (hasCome(cue.shownFrom)) ObjectSetParams(object, ModelObjectParams{.flags = 0});
}

}  // namespace

void Task39HandlerViewModelCreate(Task39Work& work) {
  SceneMemoryCreate<SceneModels>(work);
  StageObjStartSet(kViewModelSet);
}
void Task39HandlerViewModelUpdate(Task39Work& work) {
  HeldObject& object = SceneMemory<SceneModels>(work).objects[0];
  const Vec3 eye = ViewGetMain().position;
  if (!object) object = ObjectCreateModelAlt(kViewModel, eye, kModelObjectOverScene);
  ObjectSetParams(object, StageModelParams{.position = eye, .level = kViewModelLevel, .speed = kViewModelSpeed});
}
void Task39HandlerViewModelDestroy(Task39Work& work) { SceneHandlerModelsDestroy(work); }

void SceneHandlerModelsCreate(Task39Work& work) {
  SceneMemoryCreate<SceneModels>(work);
  StageObjStartSet(kModelSet);
}
void SceneHandlerModelsBankCreate(Task39Work& work) {
  SceneMemoryCreate<SceneModels>(work).hasBank = ResourceBankLoadNow(kCueBank);
  StageObjStartSet(kModelSet);
}
void SceneHandlerModelsDestroy(Task39Work& work) {
  const bool hasBank = SceneMemory<SceneModels>(work).hasBank;
  work.memory = nullptr;
  StageObjRestartSet();
  if (hasBank) ResourceBankUnref(kCueBank);
}

void Task39HandlerModelCues8(Task39Work& work) {
  for (int i = 0; i < kCueCount; ++i) {
    RunCue(modelCues[i], modelCues[i].speed, SceneMemory<SceneModels>(work).objects[i]);
  }
  Matrix turned = Matrix::Identity();
  MatrixApplyRotateY(turned, kDriftTurn);
  GameStateSetAnchor(turned.Column(2) * -kDriftSpeed * kDriftPart);
}
void Task39HandlerModelCue1(Task39Work& work) { RunCue(*modelCue, 1, SceneMemory<SceneModels>(work).objects[0]); }

void Task39HandlerDrawModel(Task39Work&) {
  const int32_t frame = ToInt(Task39GetFloat16());
  if (frame < kDrawnFrom || frame > kDrawnTo) return;
  MatrixPushIdentity();
  MatrixSubmit();
  RenderDrawModelById(kDrawnModel);
  MatrixPop();
}

}  // namespace title
