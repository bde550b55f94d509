// Task 39: which scene is played, how it starts, ends and leads to the next one, and how it is drawn.
#include "title/game/cutscenes/scene_player.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/files/read_ahead.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/cutscenes/scene_table.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

constexpr int kViewSlot = 1;

// How far the black bars move in each frame.
constexpr float kLetterboxClosing = 1 / 30.f, kLetterboxOpening = 1 / 20.f;
constexpr uint32_t kBlack = 0xFF000000;

Task39Work* playing = nullptr;  ///< null without the task

void Init(Task39Work* work) {
  playedScene = playing = work;
  // Looked up once and kept, even if the task is created again. The rows must have been read by
  // then, which Task39Create sees to.
  static const float timePerFrame = SceneFindTimePerFrame(sceneRows);
  work->curveTimePerFrame = timePerFrame;
  work->view = ViewAcquire(-1);
  // The slot is set on the view on top of the stack, so this is left out when the view cannot be
  // pushed.
  if (!ViewPush(work->view)) return;
  ViewSetSlot(kViewSlot);
  ViewPop();
}

// The scene is stopped first, because freeing its objects can still use the view that is released
// after it.
void Destroy(Task39Work* work) {
  Task39Stop(*work);
  ViewRelease(work->view);
  playedScene = playing = nullptr;
  FileReadAheadEnd();
}

/// Ends the scene and starts another one in its place.
void GoOn(Task39Work& work, int32_t scene, bool skipsOn) {
  // Stopping and starting both overwrite the flags, so the ones that carry over are saved here.
  const SceneFlags old = work;
  Task39Stop(work);
  work.state = SceneState::Idle;
  Task39Start(scene);
  // Task39Start turns down numbers outside 1 to kSceneLimit - 1. Then nothing is played and no
  // flag may be carried over.
  if (!work.isActive) return;
  work.holdsAtEnd = old.holdsAtEnd;
  // The bars are at their full height at once instead of sliding in again between two scenes.
  work.letterboxSnaps = true;
  if (skipsOn) {
    work.isSkipping = old.isSkipping;
    work.skipsToEnd = old.skipsToEnd;
  }
}

// A scene can borrow the objects of another one and put them elsewhere: row keeps its own rules,
// such as what comes next, while sourceRow gives the data. Without data in memory the state turns
// to Loads, which the same update then deals with.
void SelectRow(Task39Work& work) {
  work.row = work.sourceRow = &sceneRows[work.scene];
  if (work.row->placement) work.sourceRow = &sceneRows[work.row->placement->scene];
  work.data = work.sourceRow->data;
  if (!work.data) work.state = SceneState::Loads;
}

void Play(Task39Work& work) {
  Task39SetUp(work);
  Task39UpdateSequence(work);
}

/// Plays it from its beginning again.
void Repeat(Task39Work& work) {
  work.hasEnded = false;
  SceneSetPosition(work, 0);
  work.rateFactor = work.speedFactor = work.baseSpeed = 1;
  // The objects are kept and not built again; their scripts just go back to the first event.
  for (Task39Object& object : work.objects) object.next = object.source->script;
  work.state = SceneState::Plays;
  Task39UpdateSequence(work);
}

void End(Task39Work& work) {
  Task39Stop(work);
  work.state = SceneState::Idle;
}

void UpdateLetterbox(Task39Work& work) {
  float& level = work.letterboxLevel;
  if (!work.hasLetterbox) {
    level = 0;
  } else if (work.isLetterboxClosing) {
    // It takes about thirty updates for the bars to close and about twenty to open, and the limits
    // keep the level between 0 and 1.
    level = work.letterboxSnaps ? 1 : std::min(level + kLetterboxClosing, 1.f);
  } else {
    level = std::max(level - kLetterboxOpening, 0.f);
  }
  // Other 2D drawing fades as the bars come in: at a level of 0.25 it keeps 0.75 of its strength.
  if (level > 0) Draw2DMulGlobalFactor(1 - level);
}

void Update(Task39Work* updated) {
  Task39Work& work = *updated;
  // GoOn leaves the state at Starts, which the checks below and the switch pick up, so the next
  // scene begins in this same update. The number is passed by value because Task39Start clears
  // nextScene and skipScene.
  if (work.state == SceneState::Chains) GoOn(work, work.nextScene, true);
  if (work.state == SceneState::Skips) GoOn(work, work.skipScene, false);
  if (work.state == SceneState::Starts) SelectRow(work);
  // Comes after the changes of state above and before the switch, so that a requested stop wins
  // over playing on or holding.
  if (work.isStopping) work.state = SceneState::Ends;
  switch (work.state) {
    case SceneState::Starts:
      Play(work);
      break;
    case SceneState::Loads:
      // A scene whose file cannot be had ends here before it has taken anything.
      if (Task39LoadSequenceFile(work)) {
        Play(work);
      } else {
        End(work);
      }
      break;
    case SceneState::Repeats:
      Repeat(work);
      break;
    case SceneState::Plays:
    case SceneState::Holds:
      Task39UpdateSequence(work);
      break;
    case SceneState::Ends:
      End(work);
      break;
    default:
      break;
  }
  // Also runs when no scene does, since the bars still have to slide away after the end.
  UpdateLetterbox(work);
  if (!work.isActive) return;
  if (work.isSkippable && !work.isOverlayPaused) SpriteAnimUpdate(work.overlaySprite);
  if (work.voiceFrames > 0) --work.voiceFrames;
}

void DrawNumbered(const Task39Work& work, const Task39Object& object) {
  const Task39ActorEntry& entry = *object.actor;
  // Popped by DrawModelObject, not here. It must therefore be pushed even when the number is too
  // high for a place of its own.
  LightSelectPush();
  if (entry.number < kLightPlaces) {
    LtetSetGroupPos(entry.number, SceneNodePlace(work, entry.nodes.front()).Translation());
    for (int i = 0; i < 2; ++i) LightSelectAdd(LtetGetEntryWord(entry.number, i));
  }
}

void DrawModelObject(const Task39Work& work, const Task39Object& object) {
  if (!object.actor) return;
  const Task39ActorEntry& entry = *object.actor;
  const Task39NodeDesc& root = *entry.nodes.front().node;
  // The values that decide on a push are fixed while the object is drawn, so each push above the
  // model meets its pop below, in reverse order.
  const bool castsShadow = entry.isHeld && (root.flags & kNodeShown);
  if (entry.isLitAlone) LightSelectPushSet(1);
  if (castsShadow) SdclPushState(entry.shadowMap, MatrixTransformPoint(root.translation));
  if (entry.number) DrawNumbered(work, object);
  if (entry.actor) {
    Task39ActorDraw(work, object);
  } else {
    Task39NodeTreeDraw(work, entry.nodes.front());
  }
  if (entry.number) LightSelectPop();
  if (castsShadow) SdclPopState();
  if (entry.isLitAlone) LightSelectPop();
}

void DrawObjects(const Task39Work& work) {
  MatrixPushLoad(work.baseMatrix);
  for (const Task39Object& object : work.objects) {
    if (!object.isActive) continue;
    if (object.source->kind == kSceneActor) DrawModelObject(work, object);
    if (object.sprite && object.sprite->isRunning) SpriteAnimDraw(object.sprite->sprite);
  }
  MatrixPop();
}

void Draw(Task39Work* drawn) {
  const Task39Work& work = *drawn;
  // Drawn before the check for a running scene, so that bars which are still opening after the end
  // stay visible.
  if (work.hasLetterbox && work.letterboxLevel > 0) Draw2DLetterbox(kBlack, work.letterboxLevel);
  // A scene that has been started but not yet selected or loaded is active without data and has
  // nothing to draw.
  if (!work.isActive || !work.data) return;
  DrawObjects(work);
  Task39FadesDraw(work);
  SceneCodeDraw(work);
  const bool showsOverlay = work.hasLetterbox && work.isSkippable && !work.isOverlayPaused && !work.isFrozen;
  if (FlowGetMode() == kFlowPlay && showsOverlay) SpriteAnimDraw(work.overlaySprite);
}

}  // namespace

SceneRow sceneRows[kSceneLimit];

void Task39Create(uint32_t runMode) {
  // The rows come before the task, because Init already searches them.
  SceneRowsRead();
  TaskRecord* const task = TaskCreateById<Task39Work>(TaskId::Scenes, TaskClass::Game, {Init, Update, Destroy, Draw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
}

void Task39Start(int32_t scene) {
  if (!playing || scene <= 0 || scene >= kSceneLimit) return;
  Task39Work& work = *playing;
  if (work.isActive) {
    // A running scene is not pushed aside. One that is ending, holds at its end or has been asked
    // to stop gives way and is stopped right here.
    if (work.state != SceneState::Ends && work.state != SceneState::Holds && !work.isStopping) return;
    Task39Stop(work);
  }
  // Flags that are not named become false, so nothing of an earlier scene lives on in them.
  static_cast<SceneFlags&>(work) = {.isFirstFrame = true, .isSkippable = true, .hasLetterbox = true};
  work.isActive = true;
  work.isStopping = false;
  work.scene = scene;
  work.nextScene = work.skipScene = 0;
  work.state = SceneState::Starts;
  work.repeatCount = 0;
  Task39Reset(work);
}

// Has no effect on a scene that is still starting or loading.
void Task39RequestStop() {
  const bool isPlaying =
      Task39HasTarget() && (playing->state == SceneState::Plays || playing->state == SceneState::Holds);
  if (isPlaying) playing->isStopping = true;
}

// To be called after Task39Start, which puts the matrix back to identity. Task39SetUp keeps what
// is set here, unless the row of the scene has a placement.
void Task39SetBaseMatrix(const Matrix& matrix) {
  if (playing) playing->baseMatrix = matrix;
}
void Task39SetFlag200(bool on) {
  if (playing) playing->hasLetterbox = on;
}

bool Task39GetScreenFxOn() { return playing && playing->focus; }

}  // namespace title
