// The console's data formats. A format code names how texels, surfaces and vertex elements lie in memory: the number of
// the format, the order of its bytes, whether it is tiled, and what a shader reads in each component.
#pragma once

#include <array>
#include <cstdint>

namespace graphics {

/// The low six bits of a format code.
enum class Format : uint8_t {
  R8 = 2,
  Rgb5A1 = 3,
  Rgba8 = 6,
  Rg8 = 10,
  Rgba4 = 15,
  Dxt1 = 18,
  Dxt3 = 19,
  Dxt5 = 20,
  Depth24Stencil8 = 22,
  Depth16 = 24,
  Rg16FloatExpand = 28,
  Rgba16FloatExpand = 29,
  Rg16Float = 31,
  Rgba16Float = 32,
  R32Float = 36,
  Rgba32Float = 38,
  Rgba16FloatSurface = 63,  ///< the other one that a surface may have for Rgba16Float
};

/// Numbers of 2 or 4 bytes may lie in memory with the most significant byte first.
enum class ByteOrder : uint8_t { Little, Big16, Big32 };

/// What a shader reads in a component of a texel.
enum class Swizzle : uint8_t { X, Y, Z, W, Zero, One };

struct FormatCode {
  uint32_t code = 0;

  constexpr Format Number() const { return Format(code & 0x3F); }
  constexpr ByteOrder Order() const { return ByteOrder(code >> 6 & 3); }
  constexpr std::array<Swizzle, 4> Components() const {
    return {Swizzle(code >> 18 & 7), Swizzle(code >> 21 & 7), Swizzle(code >> 24 & 7), Swizzle(code >> 27 & 7)};
  }
};

}  // namespace graphics
