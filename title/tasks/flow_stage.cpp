// The steps in which the game is played.
#include "title/families/stage_points.h"
#include "title/gametasks/event_slots.h"
#include "title/gametasks/message_cues.h"
#include "title/gametasks/param_task.h"
#include "title/gametasks/shots.h"
#include "title/models/model_manager.h"
#include "title/models/scene_objects.h"
#include "title/models/target_watch.h"
#include "title/module/scene_player.h"
#include "title/module/weapon_slots.h"
#include "title/online/profile.h"
#include "title/online/stage_select.h"
#include "title/pipeline/geometry_streams.h"
#include "title/pipeline/pause.h"
#include "title/player/player.h"
#include "title/resources/resource_bank.h"
#include "title/screens/awards.h"
#include "title/screens/mode_screen.h"
#include "title/screens/pause_screen.h"
#include "title/sound/sound.h"
#include "title/stageobjects/manager.h"
#include "title/stageobjects/markers.h"
#include "title/stageobjects/stage_banks.h"
#include "title/stagestate/stage_record.h"
#include "title/stagestate/stage_table.h"
#include "title/stagestate/stage_task.h"
#include "title/tasks/aircraft_banks.h"
#include "title/tasks/flow_steps.h"
#include "title/tasks/frame_timing.h"
#include "title/tasks/pre_stage_screen.h"
#include "title/tasks/record_tables.h"
#include "title/tasks/score.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

constexpr float kShortestLoad = 3;  ///< seconds, so that the pre-stage screen can be read
// Update passes. The counter is lowered before it is compared, so nine passes wait and the tenth
// may go on.
constexpr int32_t kSettleFrames = 10;

constexpr uint32_t kHaltable = 2;  ///< run mode of what stands still while TaskSetPause says so

constexpr int32_t kBestEnding = 2;
// The same ending has one number among the awards and another among the award bits of the profile.
constexpr int kBestEndingAward = 12;
constexpr int kBestEndingProfileAward = 11;

/// False while the player is still choosing.
bool SetFirstStage() {
  // Outside the stage select, step and branch stay 0 and the game begins with the first entry of
  // the stage table. The state takes the step as its route, and the row is looked up from the
  // stage.
  int32_t step = 0, branch = 0;
  if (ModeScreenGetKind() == kStageSelect) {
    if (StageSelectBusy()) return false;
    step = StageSelectGetStage();
    branch = StageSelectGetRoute();
  }
  const int32_t stage = StageTableGet(step, branch);
  GameStateSetRoute(step);
  GameStateSetStage(stage);
  GameStateSetStageRow(StageTableFind(stage));
  return true;
}

// Each phase waits by returning and is asked again in the next pass. A phase that is done falls
// through, so banks that are already loaded cost no extra pass.
void UpdateStageLoad() {
  enum { kChoosing, kLoadingAircraft, kLoadingStage, kLoadingOpening, kSettling };
  ++gameState.loadFrames;
  switch (gameState.phase) {
    case kChoosing:
      if (!SetFirstStage()) return;
      AircraftBanksAcquire();
      gameState.phase = kLoadingAircraft;
      [[fallthrough]];
    case kLoadingAircraft:
      if (AircraftBanksAreLoading()) return;
      // Comes after the chosen aircraft is loaded and before the stage's banks are requested, so
      // those never wait beside the unused ones.
      AircraftBanksDropOthers();
      StageObjAcquireStageBanks();
      gameState.phase = kLoadingStage;
      [[fallthrough]];
    case kLoadingStage:
      if (StageObjPollStageBanks()) return;
      if (ModeScreenGetKind() != kStageSelect) {
        StageRecBankAcquire();
        StageRecPrepareOpening();
      }
      gameState.phase = kLoadingOpening;
      [[fallthrough]];
    case kLoadingOpening:
      if (StageRecBankLoading()) return;
      gameState.settleFrames = kSettleFrames;
      gameState.phase = kSettling;
      return;
    case kSettling:
      // Both conditions must be met. At 60 passes a second, a load that is done after 40 passes
      // still waits until pass 180, while a slow one waits only for the settling.
      if (--gameState.settleFrames > 0 || gameState.loadFrames < FrameScale(kShortestLoad)) return;
      GameStateRequestStep(kStepGameStart);
  }
}
void EnterStageLoad() {
  // Must come before `UpdateStageLoad`, which asks the stage select for its answer in this same
  // pass.
  StageSelectReset();
  GswtCreateTask();
  gameState.lastSelection.reset();
  UpdateStageLoad();
}

void CreateGameTasks() {
  ModelManagerCreateTask(kHaltable);
  VertexBufferTaskCreate(kHaltable);
  ObjectManagerCreateTask(kHaltable);
  StageRecTaskCreate(kHaltable);
  PlayerCreateTasks(kHaltable);
  ParamTaskCreate(kHaltable);
  ScoreTaskCreate(kHaltable);
  Task39Create(kHaltable);
  StageObjMgrCreate(kHaltable);
  StageTaskCreate(kHaltable);
  Task8Create(kHaltable);
  MsgCueTaskCreate(kHaltable);
  Task9Create(kHaltable);
  Task4Create(kHaltable);
  Task22Create(kHaltable);
  BrmvCreateTask(kHaltable);
  // Ends a halt that may still be set, so that the new tasks run from their first pass.
  TaskSetPause(false);
}

void EnterGameStart() {
  // Holds until play is entered, and so covers the creation of the game's tasks in
  // `UpdateGameStart`.
  ResourceBankSetLoadAtOnce(true);
  GswtStartExit();
  SndMusicStop(0);
}
void UpdateGameStart() {
  enum { kScreenLeaving, kScreenGone };
  if (GswtIsAlive()) return;
  if (gameState.phase == kScreenLeaving) {  // its tasks end in the next pass
    SndMusicStop(0);
    gameState.phase = kScreenGone;
    return;
  }
  CreateGameTasks();
  GameStateRequestStep(kStepPlay);
}

// Also called on entry, so an ending that is already set leads on without a pass of play.
void UpdatePlay() {
  if (gameState.hasEnding) GameStateRequestStep(kStepEnding);
}
// Runs after each continue as well, not only at the start of a stage.
void EnterPlay() {
  ResourceBankSetLoadAtOnce(false);
  AwardNoticeClear();
  PadScreenOpen();
  PauseStateAllow();
  UpdatePlay();
}
// Undoes what `EnterPlay` opened, so the game cannot be paused in the steps that follow, such as
// the continue screen.
void LeavePlay() {
  PauseStateClear();
  PadScreenClose();
}

// The counter goes up for any ending, the awards are for the best one.
void GrantEndingAwards() {
  AwardCounterInc2();
  if (StageRecGetWord48() != kBestEnding) return;
  AwardGrant(kBestEndingAward);
  if (ModeIs7Kind0()) ProfileSetAwardBit(kBestEndingProfileAward);
}
// Waits first for the ending to report that it is done, then for the last scene. Changing the
// phase makes sure that the awards are granted once, however long the scene takes.
void UpdateStageEnd() {
  enum { kEnding, kLastScene };
  if (gameState.phase == kEnding) {
    if (gameState.doneCount == 0) return;
    GrantEndingAwards();
    gameState.phase = kLastScene;
  }
  if (Task39GetTarget()) return;
  // A score attack goes to the game over without its score being checked for a rank.
  const bool entersName = ModeScreenGetKind() != kScoreAttack && ScoreRankCheck();
  GameStateRequestStep(entersName ? kStepNameEntry : kStepGameOver);
  TaskKillChildren();
}

}  // namespace

const FlowStepCalls kStageLoadStep{kStepStageLoad, "loading the stage", EnterStageLoad, UpdateStageLoad};
const FlowStepCalls kGameStartStep{kStepGameStart, "start of the stage", EnterGameStart, UpdateGameStart};
const FlowStepCalls kPlayStep{kStepPlay, "play", EnterPlay, UpdatePlay, LeavePlay};
// Has nothing to do on entering or leaving. The calls that are not named keep their defaults.
const FlowStepCalls kEndingStep{.step = kStepEnding, .name = "ending", .update = GoOnWhenDone<kStepStageEnd>};
const FlowStepCalls kStageEndStep{kStepStageEnd, "last scene", TargetWatchCreateTask, UpdateStageEnd};

}  // namespace title
