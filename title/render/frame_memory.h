// Memory for what a frame draws from: vertices and indices made for one draw are written here and stay until the frame
// after next is shown. Nothing is allocated.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/graphics/resources.h"

namespace title {

template <class Buffer>
class FrameRing {
 public:
  explicit FrameRing(uint32_t capacity);

  struct Block {
    uint8_t* data;  ///< null: the frame has used up its memory, and the draw is left out
    Buffer* buffer;
    uint32_t offset;  ///< of the data in the buffer

    explicit operator bool() const { return data; }
  };
  /// Fill the block, then call `buffer->Flush(offset, size)` before the draw.
  Block Allocate(uint32_t size);
  void NextFrame();

 private:
  struct Slot {
    Buffer* buffer;
    uint8_t* memory;
    uint32_t used = 0;
  };
  const uint32_t capacity_;
  std::array<Slot, 3> slots_;
  int current_ = 0;
};

using VertexBlock = FrameRing<graphics::VertexBuffer>::Block;
using IndexBlock = FrameRing<graphics::IndexBuffer>::Block;

/// In multiples of 16 bytes.
VertexBlock GfxRingAllocVertices(uint32_t size);
IndexBlock GfxRingAllocIndices(uint32_t size);

void FrameMemoryInit();
void FrameMemoryNextFrame();

}  // namespace title
