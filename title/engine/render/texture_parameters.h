// How textures are filtered and repeated. What is set belongs to the texture; the active unit has it at once.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum GfxTextureParameter : uint32_t {
  kGfxTextureBorderColor = 0x1004,  ///< four floats: all 0 gives a black, else a white border
  kGfxTextureMagFilter = 0x2800,    ///< GfxTextureFilter
  kGfxTextureMinFilter = 0x2801,
  kGfxTextureWrapS = 0x2802,  ///< GfxTextureWrap
  kGfxTextureWrapT = 0x2803,
  kGfxTextureWrapR = 0x8072,
  kGfxTextureBaseLevel = 0x813C,  ///< the most detailed level that is used
  kGfxTextureMaxLevel = 0x813D,   ///< the least detailed one; an image is made with the levels up to it
  kGfxTextureMaxAnisotropy = 0x84FE,
  kGfxTextureLodBias = 0x8501,
  // These can only be asked for.
  kGfxTextureWidth = 0x1000,
  kGfxTextureHeight = 0x1001,
  kGfxTextureCompareMode = 0x884C,
  kGfxTextureCompareFunction = 0x884D,
};

enum GfxTextureFilter : uint32_t {
  kGfxNearest = 0x2600,
  kGfxLinear = 0x2601,
  kGfxNearestMipmapNearest = 0x2700,
  kGfxLinearMipmapNearest = 0x2701,
  kGfxNearestMipmapLinear = 0x2702,
  kGfxLinearMipmapLinear = 0x2703,
};

enum GfxTextureWrap : uint32_t {
  kGfxClamp = 0x2900,  ///< to the edge
  kGfxRepeat = 0x2901,
  kGfxClampToBorder = 0x812D,
  kGfxClampToEdge = 0x812F,
  kGfxMirroredRepeat = 0x8370,
  kGfxMirrorClamp = 0x8742,        ///< to the edge
  kGfxMirrorClampToEdge = 0x8743,  ///< mirrors without end
  kGfxMirrorClampToBorder = 0x8912,
};

/// Other parameters and values are ignored.
void GfxTexParameter(uint32_t target, uint32_t parameter, int32_t value);
void GfxTexParameterf(uint32_t target, uint32_t parameter, float value);
void GfxTexParameterv(uint32_t target, uint32_t parameter, const Vec4& value);

// The renderer tells what was set; this game doesn't ask.

/// Gives a parameter as it was set last. Without a texture nothing is written. A level that was never given is 1 x 1.
void GfxGetTexLevelParameter(uint32_t target, uint32_t level, uint32_t parameter, int32_t* value);
/// For kGfxTextureBorderColor, and for the two that are one float.
void GfxGetTexLevelParameter(uint32_t target, uint32_t level, uint32_t parameter, Vec4* value);

// Texture units.

enum GfxTextureEnvironment : uint32_t {
  kGfxTextureEnvironment = 0x2300,    ///< its parameters have no effect: programs combine textures
  kGfxTextureFilterControl = 0x8500,  ///< kGfxTextureLodBias, until another texture is bound
  kGfxPointSpriteControl = 0x8861,    ///< kGfxCoordReplace
};
enum GfxPointSpriteParameter : uint32_t { kGfxCoordReplace = 0x8862 };
/// Settings of the active texture unit.
void GfxTexEnv(uint32_t target, uint32_t parameter, float value);

}  // namespace title
