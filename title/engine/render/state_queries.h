// Answers what the renderer's state is. An unknown code and a null pointer write nothing.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum GfxFloatQuery : uint32_t {
  // Matrices as the renderer keeps them: the translation is in the last row.
  kGfxModelViewMatrix = 0x0BA6,
  kGfxProjectionMatrix = 0x0BA7,
  kGfxTextureMatrix = 0x0BA8,  ///< of the active unit
  kGfxCurrentMatrix = 0x8641,  ///< of the current matrix mode
  // Matrices as the title keeps them.
  kGfxTransposedModelViewMatrix = 0x84E3,
  kGfxTransposedProjectionMatrix = 0x84E4,
  kGfxTransposedTextureMatrix = 0x84E5,
  // Four numbers, and one each.
  kGfxClearColorValue = 0x0C22,
  kGfxPolygonOffsetFactor = 0x8038,
  kGfxPolygonOffsetUnits = 0x2A00,
};

enum GfxIntegerQuery : uint32_t {
  kGfxViewport = 0x0BA2,          ///< x, y, width, height
  kGfxBlendDestination = 0x0BE0,  ///< for color
  kGfxBlendSource = 0x0BE1,
  kGfxColorWriteMask = 0x0C23,  ///< red, green, blue, alpha
  kGfxArrayBufferBinding = 0x8894,
};

void GfxGetFloats(uint32_t query, f32* values);
void GfxGetIntegers(uint32_t query, int32_t* values);

}  // namespace title
