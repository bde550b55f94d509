// Vertices on their way from the title's memory to the device. Each slot has a stream of its own.
#pragma once

#include <compare>
#include <cstdint>

#include "runtime/graphics/state.h"
#include "title/engine/render/frame_memory.h"

namespace title {

enum VertexSlot : uint32_t {
  kPositionSlot = 0,
  kSecondBufferSlot = 1,
  kNormalSlot = 2,
  kColorSlot = 3,
  kTangentSlot = 6,
  kTexCoordSlot = 8,  ///< the first of eight
};
constexpr uint32_t kVertexSlots = 16, kTexCoordSlots = 8;

/// The slot's vertices are now those in `data`, `stride` bytes from one to the next. False: the frame has no room.
bool UploadStream(uint32_t slot, const void* data, uint64_t size, uint32_t stride);

struct StreamLayout {
  uint32_t together = 0;    ///< bits of slots that share the first stream, one after the other
  bool byteColors = false;  ///< else colors are four floats
  auto operator<=>(const StreamLayout&) const = default;
};
/// Made once for each layout.
graphics::VertexDeclaration* FindStreamDeclaration(const StreamLayout& layout);

graphics::Primitive PrimitiveFromGl(uint32_t mode, uint32_t count);

}  // namespace title
