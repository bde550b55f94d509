// Vertices on their way from the title's memory to the device. Each slot has a stream of its own.
#pragma once

#include <cstdint>

#include "runtime/graphics/state.h"
#include "title/render/frame_memory.h"

namespace title {

enum VertexSlot : uint32_t {
  kPositionSlot = 0,
  kSecondBufferSlot = 1,
  kNormalSlot = 2,
  kColorSlot = 3,
  kTexCoordSlot = 8,  ///< the first of eight
};
constexpr uint32_t kVertexSlots = 16, kTexCoordSlots = 8;

/// The slot's vertices are now those in `data`, `stride` bytes from one to the next. False: the frame has no room.
VertexBlock UploadStream(uint32_t slot, const void* data, uint64_t size, uint32_t stride);

graphics::Primitive PrimitiveFromGl(uint32_t mode, uint32_t count);

}  // namespace title
