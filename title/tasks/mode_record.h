// The title's top-level mode.
#pragma once

#include <cstdint>

namespace title {

enum FlowMode : int32_t {
  kFlowPlay = 7,
  kFlowError = 10,
};

int32_t FlowGetMode();
/// Whether the mode waits for a player to join.
bool FlowGetModeFlag();

}  // namespace title
