// The objects that are shown in the scene.
#pragma once

#include <cstdint>

namespace title {

/// Task 13.
void ObjectManagerCreateTask(uint32_t runMode);

}  // namespace title
