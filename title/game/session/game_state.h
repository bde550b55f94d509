// The state of the game in progress: the step of its flow, its route, and what the player has collected.
#pragma once

#include <cstdint>

#include "title/engine/world/stage_place.h"

namespace title {

/// The steps of a game, which the flow controller leads through.
enum FlowStep : int32_t {
  kStepNone = -1,
  kStepNewGame = 0,
  kStepReload = 2,   ///< back to the selection, with what was selected
  kStepShutOut = 3,  ///< the partner's game is one that nobody can come into
  kStepSelect = 5,
  kStepStageLoad = 6,
  kStepGameStart = 7,
  kStepPlay = 8,
  kStepEnding = 9,
  kStepContinue = 10,
  kStepGameOver = 11,
  kStepStageEnd = 13,
  kStepNameEntry = 14,
  kStepRanking = 15,
  kStepWait = 16,
  kStepExit = 17,
};

void GameStateReset();

FlowStep GameStateGetStep();
/// Goes to a step in the next update pass, unless that is the current one.
void GameStateRequestStep(FlowStep step);
/// Tells the current step that what it waits for is done. Does nothing in any other step.
void GameStateCountIfRequested(FlowStep step);

/// Asks for the game to be left. It counts all the same.
void GameStateSetFlag21();
bool GameStateTestFlag21();  ///< for tests: the flow controller reads the record itself

// A game that is shared with a partner on another machine: see title/game/session/partner_session.h.
bool GameStateTestFlag22();       ///< whether the partner has started it
bool GameStateTestFlag23();       ///< whether there is one
bool GameStateWasJoined();        ///< whether he came when it had begun
bool GameStateCheckTask31Any();   ///< whether the player is on his own
bool GameStateCheckTask31Gate();  ///< whether the partner plays too

/// The player has reached an ending, and plays no further.
void GameStateSetFlag30Value();
bool GameStateTestFlag30();

enum FlowScreen : uint32_t { kContinueScreen = 1, kGameOverScreen = 2 };
/// Whether one of these screens covers the game.
bool GameStateTestMask(uint32_t screens);

/// How many stages of the route lie behind the player.
int32_t GameStateGetRoute();
void GameStateSetRoute(int32_t route);

/// The stages with something of their own.
enum Stage : int32_t {
  kOpeningStage = 0,
  kMiddleStage = 5,
  kArchipelagoStage = 6,
  kOuterIslandsStage = 7,
  kStormStage = 8,
  kCanyonStage = 9,
  kFinalStage = 13,
  kOtherFinalStage = 14,
  kPortStage = 16,
  kOtherPortStage = 17,
  kFortressStage = 19,
  kAscentStage = 21,
  kSummitStage = 22,
  kCreditsStage = 23,  ///< what the closing sequence flies over
  kLessonStage = 26,   ///< where a flight of the demonstration explains the game
};

/// The place of the stage among all those of the stage table.
int32_t GameStateGetStageRow();
void GameStateSetStageRow(int32_t row);

/// The icons that the player has collected, 0 to 6.
int32_t GameStateGetLevel();
void GameStateSetLevel(int32_t level);
/// Whether the player has chosen the other music.
bool GameStateGetAltMusic();
void GameStateSetAltMusic(bool on);

}  // namespace title
