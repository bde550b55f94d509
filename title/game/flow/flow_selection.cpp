// Where a game begins and ends: the new game, the selection of the aircraft, the way back to it, and the exit.
#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/engine/world/player_flight.h"
#include "title/game/flow/flow_steps.h"
#include "title/game/menus/loading_indicator.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/select_screen.h"
#include "title/game/player/aircraft_banks.h"
#include "title/game/player/player.h"
#include "title/game/saves/play_stats.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_banks.h"

namespace title {
namespace {

// Brings a game from a clean start to its first stage load, and takes it down again. The new game
// clears the partner flags and the stage record, then goes to the selection or, with a kept
// selection, straight to the stage load. Reload and exit both wait until no bank is loading and
// share EndGame and Silence. They differ in what follows: the reload keeps the player's choices in
// gameState.lastSelection and returns to the new game, while the exit ends the task and requests
// no step.
constexpr ScreenBanks kSelectBanks{.images = 5, .sprites = 4};
constexpr int32_t kPreStageMusic = 11;

void EnterNewGame() {
  // Has to come before the flags set below, since it wipes all of them, including those left by
  // the game before.
  FlowClearTask31Flags(~0u);
  FlowSetTask31Flags(kPartnerBeginsGame);
  if (GameStateTestFlag23()) FlowSetTask31Flags(kPartnerCanPlay);
  StageRecClear();
  PlayersStartGame();
  const GameKind kind = ModeScreenGetKind();
  // The selection is skipped only with a kept choice in score attack or stage select. After a
  // reload in another kind of game, lastSelection is filled but the player still chooses again.
  // Past this test lastSelection is known to hold a value, so it may be dereferenced.
  if (!gameState.lastSelection || (kind != kScoreAttack && kind != kStageSelect)) {
    FlowSetTask31Flags(kPartnerSelects);
    GameStateRequestStep(kStepSelect);
    return;
  }
  PlayerSetAircraftChoice(kCurrentPlayer, gameState.lastSelection->aircraft);
  PlayerSetVariantChoice(kCurrentPlayer, gameState.lastSelection->variant);
  SndMusicPlay(kPreStageMusic);
  GameStateRequestStep(kStepStageLoad);
}

void EnterSelect() {
  FlowSetTask31Flags(kPartnerWaits);
  PauseStateAllow();
  kSelectBanks.Load();
}
void UpdateSelect() {
  enum { kLoading, kSelecting };
  if (gameState.phase == kLoading && !kSelectBanks.AreLoading()) {
    SelectScreenCreate();
    gameState.phase = kSelecting;
  }
  if (gameState.doneCount == 0) return;
  // EnterNewGame sets kPartnerBeginsGame on both of its ways, but kPartnerSelects only on the way
  // to the selection. A game begun without selecting therefore gives the combination that leads to
  // kStepShutOut.
  const bool isShutOut = FlowTask31AllHave(kPartnerBeginsGame) && !FlowTask31AllHave(kPartnerSelects);
  GameStateRequestStep(isShutOut ? kStepShutOut : kStepStageLoad);
}
void LeaveSelect() {
  FlowSetTask31Flags(kPartnerHasSelected);
  PauseStateClear();
  // The children end before the banks are released, so that none is left that could still draw
  // from them.
  TaskKillChildren();
  kSelectBanks.Release();
}

void EnterShutOut() {
  TaskKillChildren();
  GameStateRequestStep(kStepGameOver);
}

/// Ends all that plays.
void EndGame() {
  PauseStateClear();
  PlayersEndGame();
  StageObjReleasePendingBanks();
  StageRecBankRelease();
  TaskKillChildren();
}
void Silence() {
  SndStopAll();
  // Takes back the flag that EnterGameOver sets.
  SndSetEffectFlag(false);
}

// The teardown is done once, in the first pass in which no bank is loading; later passes only poll
// the aircraft banks. Control runs on from the teardown into that poll, so when nothing has to be
// loaded the step can finish in a single pass.
void UpdateReload() {
  enum { kPlaying, kLoading };
  if (gameState.phase == kPlaying) {
    if (ResourceBankIsLoading(kAnyBank)) return;
    gameState.phase = kLoading;
    // Taken before EndGame ends the players' game. EnterNewGame reads it back.
    gameState.lastSelection = Selection{PlayerGetAircraftChoice(), PlayerGetVariantChoice()};
    gameState.level = 0;
    gameState.hasEnding = false;
    gameState.isForTwo = gameState.isPartners = gameState.wasJoined = false;  // the partner plays on alone
    EndGame();
    if (ModeScreenGetKind() != kScoreAttack) {  // which goes on with the same aircraft
      AircraftBanksRelease();
      AircraftBanksRestoreOthers();
      LdicCreateTask();
    }
  }
  if (AircraftBanksAreLoading()) return;
  LdicKillTask();
  Silence();
  GameStateRequestStep(kStepNewGame);
}

void UpdateExit() {
  if (ResourceBankIsLoading(kAnyBank)) return;
  EndGame();
  TaskKillCurrent();
  FlowClearTask31Flags(~0u);
  AircraftBanksRelease();
  Silence();
  PlayStatsEndGame();
  ModeScreenMarkSave();
}

}  // namespace

const FlowStepCalls kNewGameStep{kStepNewGame, "new game", EnterNewGame};
const FlowStepCalls kSelectStep{kStepSelect, "selection of the aircraft", EnterSelect, UpdateSelect, LeaveSelect};
const FlowStepCalls kShutOutStep{kStepShutOut, "shut out of the partner's game", EnterShutOut};
const FlowStepCalls kReloadStep{.step = kStepReload, .name = "back to the selection", .update = UpdateReload};
const FlowStepCalls kExitStep{.step = kStepExit, .name = "exit", .update = UpdateExit};

}  // namespace title
