// All shots that fly.
#pragma once

#include <cstdint>

namespace title {

/// Task 22.
void Task22Create(uint32_t runMode);

}  // namespace title
