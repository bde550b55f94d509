// What the game's state and the steps of its flow share. Everybody else asks the state.
#pragma once

#include <cstdint>

#include "title/tasks/game_state.h"

namespace title {

struct GameStateRecord {
  FlowStep step, requestedStep;
  int32_t phase;      ///< within the step, which starts with 0
  int32_t doneCount;  ///< how often the step was told that what it waits for is done

  /// They last until the game goes back to the selection.
  struct {
    bool isFirst;       ///< nothing was played before
    bool isLeft;        ///< the game is to be left
    bool isDiscounted;  ///< it was left, and doesn't count for the statistics
    bool isJoined;      ///< another machine has started it
    bool isShared;      ///< two players on two machines
    bool hasEnding;
    bool hasSelectBanks;  ///< the pictures of the select screen are loaded
  } flags;
  uint32_t screens;  ///< FlowScreen bits

  int32_t route;
  int32_t stage, nextStage;
  int32_t stageRow;
  int32_t level;
  bool altMusic;
  bool isPlaying[2];  ///< which players take part
  int32_t playerCount;
};
extern GameStateRecord gameState;

}  // namespace title
