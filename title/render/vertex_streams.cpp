/*
 * Copies vertices into the frame's memory and points a device stream at them, and turns the
 * title's primitive codes into those of the device.
 */
#include "title/render/vertex_streams.h"

#include <cstring>

#include "title/render/client_arrays.h"
#include "title/render/context.h"

namespace title {

VertexBlock UploadStream(uint32_t slot, const void* data, uint64_t size, uint32_t stride) {
  // The size has 64 bits so that one too large is refused here rather than cut short by the
  // conversion below.
  if (size > UINT32_MAX) return {};
  const VertexBlock block = GfxRingAllocVertices(uint32_t(size));
  // The slot keeps the stream it had, so the caller must leave out the draw.
  if (!block) return {};
  std::memcpy(block.data, data, size);
  block.buffer->Flush(block.offset, uint32_t(size));
  device->SetStreamSource(slot, block.buffer, block.offset, stride);
  return block;
}

graphics::Primitive PrimitiveFromGl(uint32_t mode, uint32_t count) {
  switch (mode) {
    case kGfxPoints:
      return graphics::Primitive::Points;
    case kGfxLines:
      return graphics::Primitive::Lines;
    case kGfxLineStrip:
      return graphics::Primitive::LineStrip;
    case kGfxTriangleStrip:
      return graphics::Primitive::TriangleStrip;
    case kGfxTriangleFan:
    case kGfxPolygon:
      return graphics::Primitive::TriangleFan;
    case kGfxQuads:
      return count == 4 ? graphics::Primitive::TriangleFan : graphics::Primitive::Quads;  // a fan needs no indices
    default:
      // Unknown modes are drawn as triangles too.
      return graphics::Primitive::Triangles;
  }
}

}  // namespace title
