// The models that play animations.
#pragma once

#include <cstdint>

namespace title {

/// Task 14.
void ModelManagerCreateTask(uint32_t runMode);

}  // namespace title
