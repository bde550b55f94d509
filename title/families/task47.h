// The elements of task 47.
#pragma once

#include <cstdint>

namespace title {

void Task47Create(uint32_t runFlags);

}  // namespace title
