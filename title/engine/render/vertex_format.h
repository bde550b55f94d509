// Vertices as buffers hold them: each with its components in a fixed order, one after the other.
#pragma once

#include <array>
#include <compare>
#include <cstdint>

#include "runtime/graphics/resources.h"

namespace title {

/// Floats all of them. A vertex format is made of these bits.
enum VertexComponent : uint32_t {
  kVertexPosition = 0x0001,
  kVertexNormal = 0x0002,
  kVertexTangent = 0x0004,
  kVertexVector = 0x0008,              ///< no shader reads it
  kVertexTextureCoordinates = 0x0010,  ///< the first of four sets
  kVertexColor = 0x0100,
  kVertexExtraColor = 0x0200,  ///< no shader reads it
  kVertexBlendWeights = 0x0400,
  kVertexBlendIndices = 0x0800,
  kVertexBinormal = 0x1000,
};

/// Bytes of a vertex.
uint32_t VertexFormatSize(uint32_t format);

/// What shaders read from the buffers that hold a model.
struct VertexLayout {
  uint32_t format = 0;
  std::array<uint32_t, 4> textureCoordinates{};  ///< for each texture unit: where in a vertex they begin
  bool secondBuffer = false;                     ///< with the vertices to blend with, in stream 1

  auto operator<=>(const VertexLayout&) const = default;
};

/// Made once for each layout.
graphics::VertexDeclaration* FindVertexDeclaration(const VertexLayout& layout);

}  // namespace title
