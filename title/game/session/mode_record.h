// The title's top-level mode.
#pragma once

#include <cstdint>

namespace title {

enum FlowMode : int32_t {
  kFlowStart = 0,
  kFlowLoad = 1,
  kFlowDemo = 4,
  kFlowTitle = 5,
  kFlowPlay = 7,
  kFlowLoaded = 8,  ///< instead of asking to press START
  kFlowSpecialStart = 9,
  kFlowError = 10,
  kFlowPressStart = 13,
  kFlowSequence = 14,
  kFlowPanel = 15,
  kFlowGameOver = 16,
};

int32_t FlowGetMode();
/// Whether the title waits for a player to join.
bool FlowGetModeFlag();

}  // namespace title
