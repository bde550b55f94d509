// The stage that is played.
#pragma once

#include <cstdint>

namespace title {

/// Task 7.
void StageTaskCreate(uint32_t runMode);

}  // namespace title
