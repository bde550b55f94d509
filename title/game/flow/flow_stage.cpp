// The steps in which the game is played.
#include <algorithm>

#include "title/engine/animation/model_manager.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_points.h"
#include "title/game/awards/awards.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/target_watch.h"
#include "title/game/display/markers.h"
#include "title/game/display/radio_messages.h"
#include "title/game/events/event_slots.h"
#include "title/game/flow/flow_steps.h"
#include "title/game/menus/pause_screen.h"
#include "title/game/menus/pre_stage_screen.h"
#include "title/game/player/aircraft_banks.h"
#include "title/game/player/camera.h"
#include "title/game/player/player.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/profile.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scores/record_tables.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_banks.h"
#include "title/game/stages/stage_select.h"
#include "title/game/stages/stage_task.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

// Carries a game from loading a stage through its start and play to the ending and the last scene.
// Loading chooses a stage and then polls one set of banks after another; the start waits for the
// pre-stage screen to go before it creates the tasks of play. Where a step has several parts,
// gameState.phase tells which one is running, and the code relies on it being 0 at entry. In a
// game with a partner the stage can come from his progress, and loading can turn to a later stage
// before play begins.
constexpr float kShortestLoad = 3;  ///< seconds, so that the pre-stage screen can be read
constexpr int32_t kSettleFrames = 10;

constexpr uint32_t kHaltable = 2;  ///< run mode of what stands still while TaskSetPause says so

constexpr int32_t kBestEnding = 2;

// Route, stage and table row are set together so that they agree. The row is looked up by the
// stage, not by the step.
void SetStage(int32_t step, int32_t stage) {
  GameStateSetRoute(step);
  GameStateSetStage(stage);
  GameStateSetStageRow(StageTableFind(stage));
}

/// The player comes into the partner's game where that is. False when no game comes there.
bool SetPartnersStage() {
  const int32_t step = PartnerGetProgress().step, stage = PartnerGetFlight().stage;
  const auto isThere = [=](int32_t candidate) { return candidate == stage; };
  // The order of the two tests matters: the step must be found in the table before stageTable is
  // indexed with it. The partner's stage must then be among the stages of that step. If either
  // test fails nothing is changed, and SetFirstStage goes on to choose a stage itself.
  const bool exists = StageTableGet(step) != kNoStage && std::ranges::any_of(stageTable[step].stages, isThere);
  if (exists) SetStage(step, stage);
  return exists;
}

/// False while the player is still choosing.
bool SetFirstStage() {
  if (FlowTask31AllHave(kPartnerMayNotJoin)) gameState.isPartners = false;  // he has come to his ending
  if (GameStateTestFlag22() && SetPartnersStage()) return true;
  // Except in stage select both stay 0, so the game begins with the table's entry for step 0,
  // branch 0.
  int32_t step = 0, branch = 0;
  if (ModeScreenGetKind() == kStageSelect) {
    if (StageSelectBusy()) return false;
    step = StageSelectGetStage();
    branch = StageSelectGetRoute();
  }
  SetStage(step, StageTableGet(step, branch));
  return true;
}

/// Whether there is another stage to load by now.
bool HasPartnerGoneOn() {
  // More than a question: when this returns true, route and stage have already been changed. With
  // the player's route at 2, a partner at step 3 moves him there if the table has that stage,
  // while a partner at step 2 changes nothing.
  if (!GameStateTestFlag22()) return false;
  if (FlowTask31AllHave(kPartnerMayNotJoin)) return SetFirstStage();
  return PartnerGetProgress().step > GameStateGetRoute() && SetPartnersStage();
}

// A finished case falls through to the next, so each pass gets as far as the loading allows. A
// case that still has to wait returns and is tried again in the next pass.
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
      // The other aircraft are dropped only when the acquired ones have finished loading.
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
      FlowSetTask31Flags(kPartnerLoadsStage);
      gameState.phase = kSettling;
      return;
    case kSettling:
      // Both conditions must hold. From 10, the countdown gives 9 in the first settling pass and
      // lets the tenth through at 0; further passes take it below 0, which does no harm while
      // loadFrames still has to reach three seconds.
      if (--gameState.settleFrames > 0 || gameState.loadFrames < FrameScale(kShortestLoad)) return;
      if (HasPartnerGoneOn()) {
        // The aircraft stay loaded and the new stage is already set, so loading resumes at the
        // stage's banks. The settling frames are counted afresh on the way, but loadFrames runs
        // on, so the shortest time isn't demanded twice.
        gameState.phase = kLoadingStage;
        return;
      }
      GameStateRequestStep(kStepGameStart);
  }
}
void EnterStageLoad() {
  FlowClearTask31Flags(kPartnerWaits);
  StageSelectReset();
  GswtCreateTask();
  // The kept choice serves for one start: EnterNewGame has copied it to the player by now, and the
  // reload step fills it again.
  gameState.lastSelection.reset();
  // Called at once so that loading begins in the entering pass. It may ask StageSelectBusy
  // straight away, which is why StageSelectReset comes earlier.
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
  BrmvCreateTask(kHaltable, kFortressStage);
  // The tasks above share kHaltable, so a pause left over from before would hold them all.
  TaskSetPause(false);
}

void EnterGameStart() {
  FlowSetTask31Flags(kPartnerSetsOut | kPartnerLoadsStage);
  // Stays on while UpdateGameStart creates the tasks of play; EnterPlay turns it off.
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

void LeaveGameStart() {
  if (GameStateTestFlag22()) {
    FlowSetTask31Flags(kPartnerHasJoined);
    PlayStatsSetRunFlagB();
  }
  // Set when loading reached its settling phase and again in EnterGameStart; it is withdrawn only
  // here, after the tasks of play have been created.
  FlowClearTask31Flags(kPartnerLoadsStage);
}

// EnterPlay calls this too, so a game whose ending is already set requests the ending in the pass
// that enters play. UpdateReload clears hasEnding, or the next game would do the same.
void UpdatePlay() {
  if (gameState.hasEnding) GameStateRequestStep(kStepEnding);
}
void EnterPlay() {
  FlowSetTask31Flags(kPartnerPlays);
  ResourceBankSetLoadAtOnce(false);
  AwardNoticeClear();
  PadScreenOpen();
  PauseStateAllow();
  UpdatePlay();
}
void LeavePlay() {
  PauseStateClear();
  PadScreenClose();
}

// The counter goes up for each ending granted, the award itself only when the word is 2. The
// profile's award bit needs ModeIs7Kind0 as well.
void GrantEndingAwards() {
  AwardCounterInc2();
  if (StageRecGetWord48() != kBestEnding) return;
  AwardGrant(kBestEndingAward);
  if (ModeIs7Kind0()) ProfileSetAwardBit(ConsoleAward::BestEnding);
}
void UpdateStageEnd() {
  enum { kEnding, kLastScene };
  // The phase makes sure that the awards are granted once. After that doneCount no longer matters,
  // and the step waits only until Task39 has no target left.
  if (gameState.phase == kEnding) {
    if (gameState.doneCount == 0) return;
    GrantEndingAwards();
    gameState.phase = kLastScene;
  }
  if (Task39GetTarget()) return;
  // In score attack the rank isn't even asked for, and the game goes straight to the game over.
  const bool entersName = ModeScreenGetKind() != kScoreAttack && ScoreRankCheck();
  GameStateRequestStep(entersName ? kStepNameEntry : kStepGameOver);
  TaskKillChildren();
}

}  // namespace

const FlowStepCalls kStageLoadStep{kStepStageLoad, "loading the stage", EnterStageLoad, UpdateStageLoad};
const FlowStepCalls kGameStartStep{kStepGameStart, "start of the stage", EnterGameStart, UpdateGameStart,
                                   LeaveGameStart};
const FlowStepCalls kPlayStep{kStepPlay, "play", EnterPlay, UpdatePlay, LeavePlay};
const FlowStepCalls kEndingStep{.step = kStepEnding, .name = "ending", .update = GoOnWhenDone<kStepStageEnd>};
const FlowStepCalls kStageEndStep{kStepStageEnd, "last scene", TargetWatchCreateTask, UpdateStageEnd};

}  // namespace title
