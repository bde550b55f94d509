// The codes of the device's state, as the console numbers them.
#pragma once

#include <bit>
#include <cstdint>
#include <type_traits>

namespace graphics {

/// A state's value as the device keeps it: floats as their bits.
template <class Value>
constexpr uint32_t StateWord(Value value) {
  if constexpr (std::is_enum_v<Value>) {
    return static_cast<uint32_t>(value);
  } else if constexpr (std::is_floating_point_v<decltype(+value)>) {
    return std::bit_cast<uint32_t>(static_cast<float>(value));
  } else {
    return static_cast<uint32_t>(+value);
  }
}

enum class Primitive : uint32_t {
  Points = 1,
  Lines = 2,
  LineStrip = 3,
  Triangles = 4,
  TriangleFan = 5,
  TriangleStrip = 6,
  Quads = 13,
};

enum class RenderState : uint32_t {
  CullMode,          ///< CullMode bits
  FillMode,          ///< FillMode, for both faces
  DepthTest,         ///< bool; without it depth is neither tested nor written
  DepthWrite,        ///< bool
  DepthFunction,     ///< Compare
  DepthBias,         ///< float, in steps of the depth buffer
  SlopeDepthBias,    ///< float
  AlphaTest,         ///< bool
  AlphaFunction,     ///< Compare
  AlphaReference,    ///< 0 to 255
  BlendControl,      ///< MakeBlendControl, or the word as the console packs it
  BlendColor,        ///< 0xAARRGGBB, what Blend::ConstantColor and ConstantAlpha mean
  ColorWrite,        ///< ColorWrite bits
  ScissorTest,       ///< bool
  PointSprite,       ///< bool; points carry texture coordinates from 0 to 1
  PointSize,         ///< float, in pixels
  PointSizeMinimum,  ///< float
  PointSizeMaximum,  ///< float
  Count,
};

enum CullMode : uint32_t { kCullNone = 0, kCullFront = 1, kCullBack = 2, kFrontIsClockwise = 4 };
enum class FillMode : uint32_t { Solid = 0, Points = 1, Lines = 0x25 };
enum ColorWrite : uint32_t { kWriteRed = 1, kWriteGreen = 2, kWriteBlue = 4, kWriteAlpha = 8, kWriteAll = 15 };

enum class Compare : uint32_t { Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always };

enum class Blend : uint32_t {
  Zero = 0,
  One = 1,
  SourceColor = 4,
  InverseSourceColor = 5,
  SourceAlpha = 6,
  InverseSourceAlpha = 7,
  DestinationColor = 8,
  InverseDestinationColor = 9,
  DestinationAlpha = 10,
  InverseDestinationAlpha = 11,
  ConstantColor = 12,
  InverseConstantColor = 13,
  ConstantAlpha = 14,
  InverseConstantAlpha = 15,
  SourceAlphaSaturate = 16,
};

enum class BlendOperation : uint32_t { Add, Subtract, Minimum, Maximum, ReverseSubtract };

/// Half of a blend-control word: color is its low, alpha its high half.
constexpr uint32_t MakeBlendHalf(Blend source, BlendOperation operation, Blend destination) {
  return uint32_t(source) | uint32_t(operation) << 5 | uint32_t(destination) << 8;
}
constexpr uint32_t MakeBlendControl(uint32_t color, uint32_t alpha) { return color | alpha << 16; }
constexpr uint32_t kNoBlending = 0x00010001;

enum class SamplerState : uint32_t {
  AddressU,  ///< AddressMode
  AddressV,
  AddressW,
  BorderColor,    ///< 0: transparent black, 1: opaque white
  MinFilter,      ///< TextureFilter
  MagFilter,      ///< TextureFilter
  MipFilter,      ///< MipFilter
  MaxAnisotropy,  ///< 1: none; counts where a filter is TextureFilter::Anisotropic
  MaxMipLevel,    ///< the most detailed level that is used
  MinMipLevel,    ///< the least detailed level that is used
  LodBias,        ///< float
  Count,
};

enum class AddressMode : uint32_t {
  Repeat = 0,
  Mirror = 1,
  Clamp = 2,  ///< to the edge, as all but the border modes
  MirrorOnce = 3,
  ClampToBorder = 6,
  MirrorOnceToBorder = 7,
};
enum class TextureFilter : uint32_t { Point = 0, Linear = 1, Anisotropic = 4 };
enum class MipFilter : uint32_t { Point = 0, Linear = 1, None = 2 };

enum ClearFlags : uint32_t { kClearTarget0 = 1, kClearTargets = 0x0F, kClearDepth = 0x10, kClearStencil = 0x20 };

enum ResolveFlags : uint32_t {
  kResolveTarget0 = 0,
  kResolveDepthStencil = 4,
  kResolveFirstSample = 0x10,
  kResolveClearTarget = 0x100,  ///< clears what was copied
  kResolveClearDepthStencil = 0x200,
};

}  // namespace graphics
