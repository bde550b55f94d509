// What the players fire.
#pragma once

#include <cstdint>

namespace title {

/// Task 4.
void Task4Create(uint32_t runMode);

}  // namespace title
