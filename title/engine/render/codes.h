// Codes that operations of several modules take.
#pragma once

#include <cstdint>

namespace title {

enum GfxTextureUnit : uint32_t { kGfxTexture0 = 0x84C0 };  ///< the first unit

/// Numbers in arrays and texels.
enum GfxType : uint32_t {
  kGfxByte = 0x1400,
  kGfxUnsignedByte = 0x1401,
  kGfxShort = 0x1402,
  kGfxUnsignedShort = 0x1403,
  kGfxFloat = 0x1406,
  kGfxHalfFloat = 0x140B,
};

}  // namespace title
