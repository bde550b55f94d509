/*
 * Starts the game, runs its frames and shuts it down, all through hooks handed to the application.
 * GameStartUp resets the records, installs the hooks and boots the engine, which creates the tasks
 * that live as long as the game. GameFrameHook then runs these tasks frame by frame. A wish to
 * quit travels through the game record: once it is seen there, GameShutdown takes the place of the
 * frame hook, runs as the last frame and removes itself.
 */
#include "title/game/flow/game_start.h"

#include "runtime/app/log.h"
#include "title/engine/animation/figures.h"
#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/system.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/hidden_effects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/data_check.h"
#include "title/engine/frame/frame_draw.h"
#include "title/engine/frame/render_passes.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/screen_effects/exposure.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/text/text.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/awards/option_queries.h"
#include "title/game/flow/application.h"
#include "title/game/flow/mode_controller.h"
#include "title/game/menus/start_call.h"
#include "title/game/player/player.h"
#include "title/game/saves/progress_record.h"
#include "title/game/saves/save_block.h"
#include "title/game/scenery/environment_task.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_record.h"
#include "title/game/session/game_state.h"
#include "title/game/session/record_sync.h"

namespace title {
namespace {

constexpr int kPlayerOfLastGame = -1;
constexpr int kSharedCollisions = 7;

// The root task's update. The input snapshot is taken before GameInputUpdate, so that the latter
// can work with this frame's input. A quit requested here is seen by GameFrameHook as soon as the
// tasks have run.
void RootTaskUpdate(void*) {
  if (GameRecordGetStartMode() == kStartQuit) GameRecordRequestQuit();
  Draw2DFrameBegin();
  InputSnapshotFrame();
  SaveFlush();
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

void GameBoot() {
  WorkerPoolStart({2, 4});
  FrameTimingInit();
  BrmvPassesReset();
  RenderBootSetup();
  for (const FramePass pass : {kBackdropPass, kElementsPass}) BrmvSetFlag(pass, false);
  InputSnapshotReset();
  SaveLoad();
  GameInputInit();
  PauseStateClear();
  // Must come before CreateCoreTasks, which needs the task system to put its tasks in.
  TaskSystemInit(RootTaskUpdate, nullptr);
  PlayerRecordsInit(kPlayerOfLastGame);
  CreateCoreTasks();
  // Comes last, so that display periods are counted by this hook only after the rest of the boot
  // is done.
  FrameSetVblankHook(GameRecordCountVblank);
}

/// The last frame.
void GameShutdown() {
  spdlog::logger& log = rex::Log("title");
  log.info("The game ends after {} frames in {} display periods", GameRecordGetFrames(), GameRecordGetVblanks());
  // The tasks end first, while the sound, file and drawing systems that they may use still stand.
  // Those systems follow, and the worker pool stops after them.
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
  // This function is itself the frame hook by now. Left in place, it would run again in the next
  // frame, on systems that are already shut down.
  AppSetFrameHook(nullptr);
}

/// From now on the application runs and draws the game's frames.
void RenderInstallAppHooks() {
  AppSetDrawHook(RenderFrameDraw);
  AppSetFrameHook(GameFrameHook);
}

}  // namespace

void GameStartUp() {
  DataCheck::Run();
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
  // Set anew before the tasks run, so a changed option takes effect with the next frame.
  hiddenEffects = {.trails = OptIsByte10Is1Or3(), .debris = OptIsByte10Is2Or3(), .all = OptIsByte10Eq3()};
  FramePresentPaced(1);
  FrameMeasure();
  // After a failed load the tasks stand still, but presenting, the check for quitting and the
  // loader's tick go on. The root task's update stops with them.
  if (!FileLoaderHasFailed()) TaskRunFrame();
  // Only the hook for the next frame changes. The lines below still complete this one, so it is
  // included in the frame count that GameShutdown logs.
  if (GameRecordIsQuitRequested()) AppSetFrameHook(GameShutdown);
  GameRecordCountFrame();
  FileLoaderTick();
}

}  // namespace title
