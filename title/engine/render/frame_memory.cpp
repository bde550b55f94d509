/*
 * Hands out vertex and index memory by moving an offset through the current frame's buffer.
 * FrameMemoryInit has to come first, since it creates the buffers, and FrameMemoryNextFrame moves
 * both rings on together.
 */
#include "title/engine/render/frame_memory.h"

#include <array>

namespace title {
namespace {

constexpr uint32_t kVertexMemory = 0x80000, kIndexMemory = 0x10000;

/// A buffer for each of the three frames that are drawn or shown at a time.
template <class Buffer, uint32_t size>
class FrameRing {
 public:
  void Init() {
    for (auto& buffer : buffers_) buffer = graphics::Adopt(Buffer::Create(size));
  }
  void NextFrame() {
    frame_ = (frame_ + 1) % buffers_.size();
    used_ = 0;
  }
  FrameBlock<Buffer> Allocate(uint32_t bytes) {
    // `used_` never exceeds `size`, so this can't wrap as `used_ + bytes` could.
    if (bytes > size - used_) return {};
    Buffer* const buffer = buffers_[frame_];
    const uint32_t offset = used_;
    used_ += bytes;
    return {static_cast<uint8_t*>(buffer->Lock()) + offset, buffer, offset};
  }

 private:
  std::array<graphics::Reference<Buffer>, 3> buffers_;
  size_t frame_ = 0;
  uint32_t used_ = 0;
};

FrameRing<graphics::VertexBuffer, kVertexMemory> vertexRing;
FrameRing<graphics::IndexBuffer, kIndexMemory> indexRing;

}  // namespace

VertexBlock GfxRingAllocVertices(uint32_t size) {
  // Must precede the rounding: ~0u + 15 wraps to 14, which rounds down to an empty block that
  // would pass.
  if (size > kVertexMemory) return {};
  return vertexRing.Allocate((size + 15) & ~15u);
}
IndexBlock GfxRingAllocIndices(uint32_t size) { return indexRing.Allocate(size); }

void FrameMemoryInit() {
  vertexRing.Init();
  indexRing.Init();
}

void FrameMemoryNextFrame() {
  vertexRing.NextFrame();
  indexRing.NextFrame();
}

}  // namespace title
