/*
 * Stores the state of the running game in one record that the steps of its flow share. Other code
 * asks for a step through GameStateRequestStep and reports finished work through
 * GameStateCountIfRequested. Questions about the partner combine this record with what the partner
 * session holds.
 */
#include "title/game/session/game_state.h"

#include <algorithm>

#include "title/game/session/game_state_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_table.h"

namespace title {

GameStateRecord gameState;
namespace {

constexpr int32_t kMaxLevel = 6;

}  // namespace

void GameStateReset() {
  const int32_t stage = StageTableGet(0);
  // requestedStep isn't named, so it becomes 0, which is kStepNewGame: a reset asks for a new game
  // as well.
  gameState = {.step = kStepNone, .stageRow = StageTableFind(stage)};
  StagePlaceReset(stage);
}

FlowStep GameStateGetStep() { return gameState.step; }
void GameStateRequestStep(FlowStep step) {
  if (step != gameState.step) gameState.requestedStep = step;
}
void GameStateCountIfRequested(FlowStep step) {
  // Compares with the requested step, not the current one, so once another step is asked for, late
  // reports for the old one no longer count.
  if (step == gameState.requestedStep) ++gameState.doneCount;
}

void GameStateSetFlag21() { gameState.isLeft = true; }
bool GameStateTestFlag21() { return gameState.isLeft; }

bool GameStateTestFlag22() { return gameState.isPartners; }
bool GameStateTestFlag23() { return gameState.isForTwo; }
bool GameStateWasJoined() { return gameState.wasJoined; }
bool GameStateCheckTask31Any() { return !gameState.isForTwo || PartnerGetSession().isAlone; }
bool GameStateCheckTask31Gate() {
  // Each bit needs its own call, since a call with several bits is met by any one of them.
  return PartnerGetAnnounced() & kPartnerPlays && FlowTask31AllHave(kPartnerCanPlay) &&
         FlowTask31AllHave(kPartnerPlays) && !FlowTask31AllHave(kPartnerMayNotJoin);
}

void GameStateSetFlag30Value() {
  gameState.hasEnding = true;
  FlowSetTask31Flags(kPartnerMayNotJoin);
}
bool GameStateTestFlag30() { return gameState.hasEnding; }

bool GameStateTestMask(uint32_t screens) { return gameState.screens & screens; }

int32_t GameStateGetRoute() { return gameState.route; }
void GameStateSetRoute(int32_t route) { gameState.route = route; }

int32_t GameStateGetStageRow() { return gameState.stageRow; }
void GameStateSetStageRow(int32_t row) { gameState.stageRow = row; }

int32_t GameStateGetLevel() { return gameState.level; }
void GameStateSetLevel(int32_t level) { gameState.level = std::clamp(level, 0, kMaxLevel); }
bool GameStateGetAltMusic() { return gameState.altMusic; }
void GameStateSetAltMusic(bool on) { gameState.altMusic = on; }

}  // namespace title
