// What a scene takes when it starts, and gives back when it ends.
#include <algorithm>

#include "title/engine/animation/model_queries.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/matrix.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/display/radio_messages.h"
#include "title/game/scenery/stage_sets.h"

namespace title {
namespace {

constexpr float kOverlayLayer = 10;  ///< over the black bars
constexpr const char* kOverlayAnimation = "skip";

constexpr uint32_t kSceneShadows = 1024, kUsualShadows = 512;  // texels

void BuildActor(Task39Work& work, Task39Object& object, int32_t& actorCount) {
  const auto* const description = static_cast<const SceneActorDesc*>(object.source->data.get());
  // An object without nodes gets no actor entry, so users of object.actor have to check it. A tree
  // in an entry has at least its root.
  if (description->nodeCount <= 0 || !description->root) return;
  object.actor.reset(MemNew<Task39ActorEntry>());
  object.actor->nodes = Task39NodeTreeBuild(work, *description->root);
  // The counter runs through the whole scene, so the result depends on the order of the objects.
  if (object.source->name) SceneActorSetLighting(*object.actor, object.source->name, actorCount);
  Task39ActorCreateForObject(work, object);
}

void BuildObject(Task39Work& work, Task39Object& object, int32_t& actorCount) {
  SceneShot& shot = work.shot;
  const void* const data = object.source->data.get();
  switch (object.source->kind) {
    case kSceneCamera:
      // Cameras beyond the room in the shot are left out.
      if (shot.cameraCount == std::ssize(shot.cameras)) break;
      shot.cameras[shot.cameraCount++] = static_cast<const SceneCameraDesc*>(data);
      break;
    case kSceneActor:
      BuildActor(work, object, actorCount);
      break;
    case kSceneFigure:
      Task39EntryElementCreate(object);
      // A figure asks to be shown in every update, also in a freeze, so its object may not be
      // skipped then.
      object.runsFrozen = true;
      break;
    case kSceneSpeed:
      work.speedCurves = static_cast<const SceneSpeedDesc*>(data);
      break;
    case kSceneEvents:
      object.runsFrozen = true;
      break;
    case kSceneCut:
      shot.cutCurve = static_cast<const KeyframeCurve*>(data);
      break;
    case kSceneSprite:
      object.sprite.reset(MemNew<Task39SpriteItem>());
      SpriteAnimCreate(object.sprite->sprite);
      break;
    default:
      break;
  }
}

std::span<const Task39EntryDef> OwnObjects(const SceneData& data) {
  // A negative count is taken as no objects.
  return {data.entries.get(), static_cast<size_t>(std::max(0, +data.entryCount))};
}

void BuildObjects(Task39Work& work) {
  const std::span own = OwnObjects(*work.data);
  const std::span extras = work.sourceRow->extras;
  // The extras follow the scene's own objects and are numbered on: after 12 own ones the first
  // extra has index 12. The full size is set at once, so no object moves while the others are
  // built.
  work.objects.resize(own.size() + extras.size());
  int32_t actorCount = 0;
  for (size_t i = 0; i < work.objects.size(); ++i) {
    const Task39EntryDef& source = i < own.size() ? own[i] : extras[i - own.size()];
    Task39Object& object = work.objects[i];
    object.source = &source;
    object.index = static_cast<int32_t>(i);
    object.next = source.script;
    BuildObject(work, object, actorCount);
  }
  // Waits for the loop, which collects the cameras and the curve of the cuts.
  Task39ShotInit(work);
}

void LoadBanks(Task39Work& work) {
  for (const int bank : SceneBanks(work.scene, *work.sourceRow, *work.data)) {
    // Just the banks that were loaded are noted, and Task39Stop gives back exactly these. A bank
    // that is listed twice is loaded and given back twice.
    if (ResourceBankLoadNow(bank)) work.banks.push_back(bank);
  }
}

/// Puts the parts of a model to where the nodes of a tree are, one after the other.
void TakeOverPose(const Task39NodeState& node, uint32_t key, int32_t& part) {
  // The root counts as part 1, which the caller has already set. The numbers go on depth first, a
  // parent before its children, and must match the order of the model's parts.
  if (part > 1)
    ModelSetPartTransform(key, part, {.translation = node.node->translation, .angles = node.node->rotation});
  ++part;
  for (int32_t i = 0; i < node.node->childCount; ++i) TakeOverPose(node.firstChild[i], key, part);
}

void ShowModelsAgain(const Task39Work& work) {
  for (const HiddenModel& model : work.sourceRow->hiddenModels) {
    const uint32_t key = ModelFindByTag(model.tag);
    if (!key) continue;
    ModelSetEnabled(key, 0, true);
    // A model without an object of the scene is shown again where it was.
    if (model.object < 0 || model.object >= std::ssize(work.objects)) continue;
    const Task39Object& object = work.objects[model.object];
    if (!object.actor) continue;
    const Task39NodeState& root = object.actor->nodes.front();
    MatrixPushLoad(work.baseMatrix);
    const Matrix place = Task39NodeFindById(root, root.node->id).value_or(work.baseMatrix);
    MatrixPop();
    // The place of the root goes into part 0, so part 1 is cleared; otherwise the root's transform
    // would count twice.
    ModelSetPartTransform(key, 0, {.translation = place.Translation(), .angles = MatrixGetAngles(place)});
    ModelSetPartTransform(key, 1, {.translation = Vec3{}, .angles = Vec3{}});
    int32_t part = 1;
    TakeOverPose(root, key, part);
  }
}

// Does the rest of a scene that is broken off in one update, so that its objects get the events
// still due and their last poses. A scene at its end already is left as it is.
void MoveToEnd(Task39Work& work) {
  if (work.position >= work.endPosition) return;
  SceneSetPosition(work, work.endPosition);
  work.isLastUpdate = true;
  Task39UpdateObjects(work);
}

void FreeObjects(Task39Work& work) {
  for (Task39Object& object : work.objects) {
    if (object.source->kind == kSceneCamera) ViewDisable(work.view);
    if (object.actor) ActorDestroy(object.actor->actor);
    if (object.figure) Task45ElementDestroy(object.figure->element);
  }
  // The entries hold the pointers to actors and figures, so those are destroyed before the objects
  // are cleared.
  work.objects.clear();
  work.matrixSlots.clear();
  work.shot.cameraCount = 0;
}

}  // namespace

Vector<int> SceneBanks(int32_t scene, const SceneRow& row, const SceneData& data) {
  Vector<int> banks;
  if (const int own = SceneGetBank(scene); own != kNoBank) banks.push_back(own);
  for (const std::span objects : {OwnObjects(data), row.extras}) {
    for (const Task39EntryDef& object : objects) {
      if (object.kind == kSceneFigure) banks.push_back(Task45KindGetValue(FigureKind(object)));
    }
  }
  const SceneHeader& header = *data.header;
  for (int32_t i = 0; i < header.namedCount; ++i) {
    const int32_t resource = ResourceFindNamed(header.named[i].name);
    // The bank is the upper half of a resource number: 0x50003 lies in bank 5.
    if (resource != kNoResource) banks.push_back(resource >> 16);
  }
  return banks;
}

// Runs when a scene is started and once more when it is set up, where the data give the values
// that it clears here.
void Task39Reset(Task39Work& work) {
  work.chains = true;
  SceneSetPosition(work, 0);
  work.endPosition = 0;
  work.speedCurves = nullptr;
  work.speedFactor = work.rateFactor = work.baseSpeed = 1;
  work.shot = {};
  std::ranges::fill(work.fades, Task39Fade{});
  std::ranges::fill(work.emitters, SegmentEmitter{});
  work.baseMatrix = Matrix::Identity();
}

void Task39SetUp(Task39Work& work) {
  const Matrix place = work.baseMatrix;  // whoever started the scene may have placed it since
  work.state = SceneState::Plays;
  work.isLetterboxClosing = true;
  work.isSkippable = work.row->flags & (kSceneSkippable | kSceneSkipsToEnd);
  if (work.row->holds) work.holdsAtEnd = true;
  SceneShare(work, work.row->flags);
  // Clears the base matrix and the end position too, so the matrix is put back right after it and
  // the end is set further down.
  Task39Reset(work);
  work.baseMatrix = place;
  // A placement in the row wins over the matrix that a caller has set.
  if (const ScenePlacement* const placement = work.row->placement) {
    MatrixPushIdentity();
    MatrixTranslate(placement->position);
    MatrixRotateY(placement->yaw);
    work.baseMatrix = MatrixStore();
    MatrixPop();
  }
  work.cameraPath = {.curves = work.data->header->cameraPath};
  BuildObjects(work);
  LoadBanks(work);
  for (const HiddenModel& model : work.sourceRow->hiddenModels) ModelSetEnabled(ModelFindByTag(model.tag), 0, false);
  SceneCodeStart(work);
  work.nextScene = work.row->next;
  work.skipScene = work.row->afterSkip;
  // Task39Start has cleared these three, so they must be filled in before the sequence is first
  // updated.
  work.repeatCount = work.row->repeats;
  work.endPosition = static_cast<float>(work.data->length);
  work.step = work.speed = 1;
  SpriteAnimCreateSimple(work.overlaySprite, IdRemap(kLayoutMessages), kOverlayLayer);
  SpriteAnimSetAnim(work.overlaySprite, kOverlayAnimation);
  SpriteAnimSetLoop(work.overlaySprite, true);
  // Shadows are finer while a scene is played; Task39Stop goes back to the usual size.
  SdclSetEntryWords(kSceneShadows);
}

void Task39Stop(Task39Work& work) {
  // Makes a second call harmless, such as that of Destroy after a scene has ended by itself.
  if (!work.isActive) return;
  // Without data the scene was stopped before its set-up, and none of this had been taken.
  if (work.data) {
    MoveToEnd(work);
    SceneCodeEnd(work);
    SceneStopEffectSlots(work);
    // Reads the last poses from the node trees, so it has to come after MoveToEnd and before
    // FreeObjects.
    ShowModelsAgain(work);
    FreeObjects(work);
    for (const int bank : work.banks) ResourceBankUnref(bank);
    work.banks.clear();
    MsgCueCancel();
    TimeScaleSet(1);
    if (work.voiceFrames >= FrameScale(1)) SndStreamStopMarked();
    work.voiceFrames = 0;
    SpriteAnimDestroy(work.overlaySprite);
    SdclSelectEntry(0);
    SdclSetEnable(false);
    SdclSetEntryWords(kUsualShadows);
  }
  SceneShare(work, 0);
  // Objects, curves and cameras point into the data of the scene, so the file goes after they have
  // been freed.
  work.file.Release();
  work.data = nullptr;
  work.focus = nullptr;
  // The bars stay switched on but no longer close, which lets UpdateLetterbox slide them away
  // after the end.
  static_cast<SceneFlags&>(work) = {.hasLetterbox = work.hasLetterbox};
  work.isActive = work.isStopping = false;
}

}  // namespace title
