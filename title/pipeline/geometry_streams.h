// Buffers for geometry that is made anew in each frame.
#pragma once

#include <cstdint>

namespace title {

/// Task 41.
void VertexBufferTaskCreate(uint32_t runMode);

}  // namespace title
