/*
 * Turns the bits of a vertex format into sizes, offsets and device declarations.
 * FindVertexDeclaration looks a layout up in a map and runs DeclarationBuilder for a new one. The
 * builder adds an element for each component that shaders read, and finds most offsets by summing
 * the components before it with VertexFormatSize.
 */
#include "title/engine/render/vertex_format.h"

#include <map>
#include <vector>

namespace title {

using graphics::VertexType;
using graphics::VertexUsage;

namespace {

// One entry for each bit of VertexComponent, from the lowest: the index is the bit number, so the
// order must match the enum.
constexpr uint8_t kComponentSizes[] = {12, 12, 16, 12, 8, 8, 8, 8, 16, 16, 16, 16, 16};

constexpr int kInstanceStream = 7;  // a number for each instance, where vertices have no blend indices

// Keeps a reference to the layout, which has to outlive the builder.
class DeclarationBuilder {
 public:
  explicit DeclarationBuilder(const VertexLayout& layout) : layout_(layout) {}

  graphics::VertexDeclaration* Build() {
    AddComponent(kVertexPosition, VertexUsage::Position, 0, VertexType::Float3);
    AddComponent(kVertexNormal, VertexUsage::Normal, 0, VertexType::Float3);
    AddComponent(kVertexTangent, VertexUsage::Tangent, 0, VertexType::Float4);
    AddTextureCoordinates(0);
    AddComponent(kVertexColor, VertexUsage::Color, 0, VertexType::Float4);
    AddComponent(kVertexBlendWeights, VertexUsage::BlendWeight, 0, VertexType::Float4);
    AddComponent(kVertexBlendIndices, VertexUsage::BlendIndices, 0, VertexType::Float4);
    AddComponent(kVertexBinormal, VertexUsage::Binormal, 0, VertexType::Float4);
    // Both sources feed the same shader input, BlendIndices 0, so a declaration has one or the
    // other.
    if (!(layout_.format & kVertexBlendIndices)) {
      Add(kInstanceStream, 0, VertexUsage::BlendIndices, 0, VertexType::Float1);
    }
    if (layout_.secondBuffer) AddSecondBuffer();
    elements_.push_back(graphics::kVertexElementsEnd);
    return graphics::VertexDeclaration::Create(elements_.data());
  }

 private:
  void Add(int stream, uint32_t offset, VertexUsage usage, int index, VertexType type) {
    elements_.push_back({uint16_t(stream), uint16_t(offset), uint32_t(type), 0, uint8_t(usage), uint8_t(index), 0});
  }
  void AddComponent(uint32_t component, VertexUsage usage, int stream, VertexType type) {
    if (!(layout_.format & component)) return;
    // The mask keeps the bits below the component, which are those stored before it. With
    // position, normal and color (0x103), color gets 0x103 & 0xFF = 3, so 12 + 12 = 24. The stream
    // is also the usage index: the second buffer's position is Position 1.
    Add(stream, VertexFormatSize(layout_.format & (component - 1)), usage, stream, type);
  }
  void AddTextureCoordinates(int stream) {
    constexpr uint32_t kAllSets = 15 * kVertexTextureCoordinates;
    if (!(layout_.format & kAllSets)) return;
    // One set is enough for all four units to get an element. Their offsets come from the layout,
    // so units can share a set. Stream 1 uses TexCoord 4 to 7.
    for (int unit = 0; unit < 4; ++unit) {
      Add(stream, layout_.textureCoordinates[unit], VertexUsage::TexCoord, 4 * stream + unit, VertexType::Float2);
    }
  }
  void AddSecondBuffer() {
    AddComponent(kVertexPosition, VertexUsage::Position, 1, VertexType::Float3);
    AddComponent(kVertexNormal, VertexUsage::Normal, 1, VertexType::Float3);
    // The second buffer's color arrives as BlendWeight 1, not as a color.
    AddComponent(kVertexColor, VertexUsage::BlendWeight, 1, VertexType::Float4);
    AddComponent(kVertexTangent, VertexUsage::Tangent, 1, VertexType::Float4);
    AddTextureCoordinates(1);
  }

  const VertexLayout& layout_;
  std::vector<graphics::VertexElement> elements_;
};

}  // namespace

uint32_t VertexFormatSize(uint32_t format) {
  uint32_t size = 0;
  // For example 0x0111, position, one set and color, gives 12 + 8 + 16 = 36. Bits above the table
  // add nothing.
  for (size_t i = 0; i < std::size(kComponentSizes); ++i) size += format >> i & 1 ? kComponentSizes[i] : 0;
  return size;
}

graphics::VertexDeclaration* FindVertexDeclaration(const VertexLayout& layout) {
  static std::map<VertexLayout, graphics::Reference<graphics::VertexDeclaration>> declarations;
  // A new layout gets an empty entry, filled below. The map keeps its reference for good, so
  // callers get a pointer that they don't own.
  auto& declaration = declarations[layout];
  if (!declaration) declaration = graphics::Adopt(DeclarationBuilder(layout).Build());
  return declaration;
}

}  // namespace title
