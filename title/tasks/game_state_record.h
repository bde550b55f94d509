// What the game's state and the steps of its flow share. Everybody else asks the state.
#pragma once

#include <cstdint>

#include "title/tasks/game_state.h"

namespace title {

struct GameStateRecord {
  FlowStep step, requestedStep;
  int32_t phase;      ///< within the step, which starts with 0
  int32_t doneCount;  ///< how often the step was told that what it waits for is done

  bool isLeft;  ///< the game is to be left
  bool hasEnding;
  bool hasSelectBanks;  ///< the pictures of the select screen are loaded
  uint32_t screens;     ///< FlowScreen bits

  int32_t route;
  int32_t stage, nextStage;
  int32_t stageRow;
  int32_t level;
  bool altMusic;
};
extern GameStateRecord gameState;

}  // namespace title
