// Sounds in packed form, as archives can hold them.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"

namespace title {

/// Empty when the block is damaged, or holds more than `most` bytes.
Vector<uint8_t> UnpackBlock(std::span<const uint8_t> block, uint32_t most);

}  // namespace title
