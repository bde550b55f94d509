// The events of a stage.
#pragma once

#include <cstdint>

namespace title {

/// Task 8.
void Task8Create(uint32_t runMode);
/// Whether an event takes place.
bool Task8AnySlotActive();

}  // namespace title
