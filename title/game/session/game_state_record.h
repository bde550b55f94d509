// What the game's state and the steps of its flow share. Everybody else asks the state.
#pragma once

#include <bitset>
#include <cstdint>
#include <optional>

#include "title/game/session/game_state.h"

namespace title {

struct Selection {
  int aircraft, variant;
};

constexpr int kAircraftBankCount = 15;

struct GameStateRecord {
  FlowStep step, requestedStep;
  int32_t phase;      ///< within the step, which starts with 0
  int32_t doneCount;  ///< how often the step was told that what it waits for is done

  bool isLeft;  ///< the game is to be left
  bool hasEnding;
  bool isForTwo, isPartners;  ///< shared with a partner, who has started it
  bool wasJoined;             ///< by the partner, when it had begun
  uint32_t screens;           ///< FlowScreen bits

  int32_t route;
  int32_t stageRow;
  int32_t level;
  bool altMusic;
  /// Against the selection: colors that are loaded, and aircraft that aren't.
  std::bitset<kAircraftBankCount> changedBanks;
  std::optional<Selection> lastSelection;  ///< to start again with
  int32_t settleFrames;                    ///< left after all is loaded
  int32_t loadFrames;                      ///< that loading has taken since the start of the game
};
extern GameStateRecord gameState;

}  // namespace title
