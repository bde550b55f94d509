// The title's top-level mode.
#pragma once

#include <cstdint>

namespace title {

enum FlowMode : int32_t {
  kFlowPlay = 7,
};

int32_t FlowGetMode();

}  // namespace title
