// Memory for what a frame draws from: vertices and indices made for one draw are written here and stay until the frame
// after next is shown. Nothing is allocated.
#pragma once

#include <cstdint>

#include "runtime/graphics/resources.h"

namespace title {

template <class Buffer>
struct FrameBlock {
  uint8_t* data = nullptr;  ///< null: the frame has used up its memory, and the draw is left out
  Buffer* buffer = nullptr;
  uint32_t offset = 0;  ///< of the data in the buffer

  explicit operator bool() const { return data; }
};
using VertexBlock = FrameBlock<graphics::VertexBuffer>;
using IndexBlock = FrameBlock<graphics::IndexBuffer>;

/// Fill the block, then call `buffer->Flush(offset, size)` before the draw. Vertices take multiples of 16 bytes.
VertexBlock GfxRingAllocVertices(uint32_t size);
IndexBlock GfxRingAllocIndices(uint32_t size);

void FrameMemoryInit();
void FrameMemoryNextFrame();

}  // namespace title
