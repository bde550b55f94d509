// How texels of the console's formats lie in memory, and how OpenGL takes and gives them.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "runtime/graphics/formats.h"

namespace graphics {

struct TextureFormat {
  Format number;
  uint8_t blockSide;   ///< texels: 4 in a compressed format, else 1
  uint8_t blockBytes;  ///< of a texel, or of a block of 4 x 4
  /// For glTexStorage and glTexSubImage; a compressed format has no type, its `format` is for glCompressedTexSubImage.
  /// Unless the format code's order is ByteOrder::Little, texels move with GL_UNPACK_SWAP_BYTES or GL_PACK_SWAP_BYTES.
  uint32_t internalFormat, format, type;

  bool IsCompressed() const { return blockSide > 1; }
};

/// Null: there are no textures of this format.
const TextureFormat* FindTextureFormat(Format number);

/// The GL_TEXTURE_SWIZZLE_RGBA that gives shaders what the format code promises them.
std::array<int32_t, 4> TextureSwizzle(FormatCode format);

/// Rows of texels or blocks, one after the other, whether the format code says "tiled" or not.
struct LevelLayout {
  uint32_t pitch, rows;

  size_t Size() const { return size_t{pitch} * rows; }
};
LevelLayout LayOutLevel(const TextureFormat& format, uint32_t width, uint32_t height);

}  // namespace graphics
