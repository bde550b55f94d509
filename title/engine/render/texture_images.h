// What textures show: texels that the caller gives, or a copy of what was drawn.
#pragma once

#include <cstdint>
#include <span>

namespace title {

/// How texels are given: row by row, top row first, numbers of more than a byte as the title's files hold them.
/// Compressed formats come in rows of blocks of 4 x 4.
enum GfxTexelFormat : uint32_t {
  kGfxDepthTexels = 0x1902,
  kGfxDepth16Texels = 0x81A5,
  kGfxDepth24Texels = 0x81A6,
  kGfxAlpha8 = 0x803C,
  kGfxLuminance8 = 0x8040,
  kGfxRgb5 = 0x8050,
  kGfxRgb8 = 0x8051,  ///< three bytes for each texel
  kGfxRgba4 = 0x8056,
  kGfxRgb5A1 = 0x8057,
  kGfxRgba8 = 0x8058,
  kGfxTwoChannels8 = 0x805C,
  kGfxArgb8 = 0x805D,  ///< a word 0xAARRGGBB
  kGfxDxt1 = 0x83F0,
  kGfxDxt1Alpha = 0x83F1,
  kGfxDxt3 = 0x83F2,
  kGfxDxt5 = 0x83F3,
  kGfxRgba32Float = 0x8814,
  kGfxLuminance32Float = 0x8818,
  kGfxRgba16Float = 0x881A,
  kGfxLuminanceAlpha16Float = 0x881F,  ///< with the type kGfxFloat, given as two floats
};

/// Gives a level its texels, or room without any. The first level that is given makes the image, with as many levels as
/// kGfxTextureMaxLevel says at that moment. A later one fills its level again and is ignored if it doesn't fit.
/// `target` is that of a plane or a cube's face. Too few texels are ignored.
///
/// If a pixel unpack buffer is bound, the image lies in its memory, and `texels` begins at an offset in it.
void GfxTexImage2D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t height, uint32_t type,
                   std::span<const uint8_t> texels);
void GfxTexImage1D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t type,
                   std::span<const uint8_t> texels);
void GfxCompressedTexImage2D(uint32_t target, uint32_t level, uint32_t format, uint32_t width, uint32_t height,
                             std::span<const uint8_t> texels);

/// Copies a rectangle of what is drawn to: its colors, or its depth if that is what the texture holds. (x, y) is the
/// rectangle's top left corner, but the offsets count from the level's bottom left corner to that of the copy.
void GfxCopyTexSubImage2D(uint32_t target, uint32_t level, int xOffset, int yOffset, int x, int y, int width,
                          int height);

/// Reads a level as the texture holds it. Nothing is read if there isn't room for all.
void GfxGetTexImage(uint32_t target, uint32_t level, std::span<uint8_t> texels);

}  // namespace title
