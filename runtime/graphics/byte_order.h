// Copies of vertices, indices, constants and texels with their numbers turned to the host's byte order.
#pragma once

#include <cstddef>

#include "runtime/graphics/formats.h"

namespace graphics {

/// `size` is a multiple of the number's size. The places don't overlap.
void CopyNumbers(ByteOrder order, void* to, const void* from, size_t size);

}  // namespace graphics
