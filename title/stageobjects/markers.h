// Marks on the screen that follow points of the world.
#pragma once

#include <cstdint>

namespace title {

/// Task 9.
void Task9Create(uint32_t runMode);

}  // namespace title
