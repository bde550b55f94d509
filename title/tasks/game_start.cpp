/*
 * Brings the game up, runs its frames and takes it down again. `GameStartUp` resets the records
 * and then boots the systems and the long-lived tasks. After that `GameFrameHook` does one frame
 * at a time, and the task system calls `RootTaskUpdate` within it. A request to quit replaces the
 * frame hook by `GameShutdown`, which runs once and then removes itself.
 */
#include "title/tasks/game_start.h"

#include "runtime/app/log.h"
#include "title/core/application.h"
#include "title/core/file_loader.h"
#include "title/core/worker_pool.h"
#include "title/effects/collision.h"
#include "title/families/render_passes.h"
#include "title/families/task45.h"
#include "title/families/task47.h"
#include "title/online/progress_record.h"
#include "title/pipeline/display_cues.h"
#include "title/pipeline/exposure.h"
#include "title/pipeline/frame_draw.h"
#include "title/pipeline/input_snapshot.h"
#include "title/pipeline/lights.h"
#include "title/pipeline/pause.h"
#include "title/pipeline/render_setup.h"
#include "title/pipeline/screen_fx.h"
#include "title/player/game_input.h"
#include "title/player/player.h"
#include "title/resources/resource_bank.h"
#include "title/sound/sound.h"
#include "title/stagestate/view.h"
#include "title/tasks/display.h"
#include "title/tasks/environment.h"
#include "title/tasks/frame_timing.h"
#include "title/tasks/game_record.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_controller.h"
#include "title/tasks/record_sync.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/time_scale.h"
#include "title/transform/draw2d_system.h"
#include "title/ui2d/system.h"
#include "title/ui2d/text.h"

namespace title {
namespace {

constexpr int kPlayerOfLastGame = -1;
constexpr int kSharedCollisions = 7;

// The snapshot of the input comes first, then what the game makes of it, then the state, so that
// each works with values of this pass.
void RootTaskUpdate(void*) {
  if (GameRecordGetStartMode() == kStartQuit) GameRecordRequestQuit();
  Draw2DFrameBegin();
  InputSnapshotFrame();
  GameInputUpdate();
  GameStateUpdatePose();
}

/// The tasks that live as long as the game.
void CreateCoreTasks() {
  ModeTaskCreate();
  TimeScaleCreateTask();
  PlayerCreateBaseTask();
  ViewTaskCreate();
  PauseTaskCreate();
  ScreenFxTaskCreate();
  LightTaskCreate();
  Task45Create();
  ExposureTaskCreate();
  DisplayCueTaskCreate();
  Task55Create();
  Task47Create(0);
  RecordSyncCreate();
}

// The task system must exist before the core tasks are created. The vblank hook comes last, so the
// count of display periods leaves out the boot.
void GameBoot() {
  WorkerPoolStart({2, 4});
  FrameTimingInit();
  BrmvPassesReset();
  RenderBootSetup();
  for (const int pass : {3, 8, 9}) BrmvSetFlag(pass, false);
  InputSnapshotReset();
  GameInputInit();
  PauseStateClear();
  TaskSystemInit(RootTaskUpdate, nullptr);
  PlayerRecordsInit(kPlayerOfLastGame);
  CreateCoreTasks();
  FrameSetVblankHook(GameRecordCountVblank);
}

/// The last frame.
void GameShutdown() {
  spdlog::logger& log = rex::Log("title");
  log.info("The game ends after {} frames in {} display periods", GameRecordGetFrames(), GameRecordGetVblanks());
  // Tasks go first, while the loader, the renderer and the sound that they may use still exist.
  TaskDestroyAll();
  Task45FilesRelease();
  log.info("Its tasks have ended");
  SndQueueShutdown();
  FileLoaderExit();
  Draw2DShutdown();
  RenderShutdown();
  BrmvPassesShutdown();
  ResourceNamesFree();
  CollideGroupRelease(kSharedCollisions);
  WorkerPoolStop();
  log.info("Its data is released");
  // Without this, the shutdown would run again in the next frame.
  AppSetFrameHook(nullptr);
}

}  // namespace

void GameStartUp() {
  // The records are cleared before `GameBoot` creates tasks that work with them.
  GameRecordReset();
  TextInit();
  DisplaySetup(SysGetStartCount());
  ProgressResetLive();
  GameStateReset();
  RenderInstallAppHooks();
  GameBoot();
  rex::Log("title").info("The game has started");
}

void GameFrameHook() {
  // Shows what the previous call has drawn, at most once for each vertical blank.
  FramePresentPaced(1);
  FrameMeasure();
  // After a failed load the tasks stand still, but frames are still shown and a quit is still
  // obeyed.
  if (!FileLoaderHasFailed()) TaskRunFrame();
  // Takes effect with the next call, so this frame is finished and counted.
  if (GameRecordIsQuitRequested()) AppSetFrameHook(GameShutdown);
  GameRecordCountFrame();
  FileLoaderTick();
}

}  // namespace title
