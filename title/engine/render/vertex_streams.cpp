/*
 * Copies vertices into the frame's ring memory and describes to the device how they are laid out.
 * UploadStream binds a slot's data to the stream of the same number, and FindStreamDeclaration
 * makes the matching declaration, except that slots marked as together are read from stream 0.
 * Both have to be told the same arrangement for a draw. PrimitiveFromGl translates the mode of
 * that draw.
 */
#include "title/engine/render/vertex_streams.h"

#include <cstring>
#include <map>
#include <utility>
#include <vector>

#include "title/engine/render/client_arrays.h"
#include "title/engine/render/context.h"

namespace title {

using graphics::VertexType;
using graphics::VertexUsage;

namespace {

graphics::VertexDeclaration* MakeStreamDeclaration(const StreamLayout& layout) {
  std::vector<graphics::VertexElement> elements;
  uint32_t sharedOffset = 0;
  const auto add = [&](uint32_t slot, VertexUsage usage, uint32_t index, VertexType type, uint32_t size) {
    // A slot with its own stream starts at offset 0 and leaves sharedOffset alone. The shared ones
    // follow each other in the order of the calls below: position, normal and the first texture
    // coordinates together lie at 0, 12 and 24.
    const bool isShared = layout.together >> slot & 1;
    const uint32_t stream = isShared ? 0 : slot,
                   offset = isShared ? std::exchange(sharedOffset, sharedOffset + size) : 0;
    elements.push_back({uint16_t(stream), uint16_t(offset), uint32_t(type), 0, uint8_t(usage), uint8_t(index), 0});
  };
  add(kPositionSlot, VertexUsage::Position, 0, VertexType::Float3, 12);
  add(kNormalSlot, VertexUsage::Normal, 0, VertexType::Float3, 12);
  add(kColorSlot, VertexUsage::Color, 0, layout.byteColors ? VertexType::Byte4 : VertexType::Float4, 16);
  add(kTangentSlot, VertexUsage::Tangent, 0, VertexType::Float3, 12);
  // Elements are made for all eight units and the slots above, whatever the title has supplied; a
  // layout can't leave one out.
  for (uint32_t unit = 0; unit < kTexCoordSlots; ++unit) {
    add(kTexCoordSlot + unit, VertexUsage::TexCoord, unit, VertexType::Float2, 8);
  }
  elements.push_back(graphics::kVertexElementsEnd);
  return graphics::VertexDeclaration::Create(elements.data());
}

}  // namespace

bool UploadStream(uint32_t slot, const void* data, uint64_t size, uint32_t stride) {
  // Checked before the casts, which would cut a larger size short. Whenever this returns false,
  // the slot keeps its former stream.
  if (size > UINT32_MAX) return false;
  const VertexBlock block = GfxRingAllocVertices(uint32_t(size));
  if (!block) return false;
  std::memcpy(block.data, data, size);
  // Has to follow the copy, so that the device reads the new bytes.
  block.buffer->Flush(block.offset, uint32_t(size));
  device->SetStreamSource(slot, block.buffer, block.offset, stride);
  return true;
}

graphics::VertexDeclaration* FindStreamDeclaration(const StreamLayout& layout) {
  static std::map<StreamLayout, graphics::Reference<graphics::VertexDeclaration>> declarations;
  // The layout's defaulted comparison is the key, so a field added to StreamLayout also tells
  // declarations apart.
  auto& declaration = declarations[layout];
  if (!declaration) declaration = graphics::Adopt(MakeStreamDeclaration(layout));
  return declaration;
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
      // A fan of four gives the triangles 0 1 2 and 0 2 3, which is the quad. With 8 vertices it
      // would join two quads into one shape, so those stay Quads.
      return count == 4 ? graphics::Primitive::TriangleFan : graphics::Primitive::Quads;  // a fan needs no indices
    default:
      // Unknown modes end here too, not just triangles.
      return graphics::Primitive::Triangles;
  }
}

}  // namespace title
