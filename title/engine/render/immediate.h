// Draws vertices that are given one by one, and sets what vertices have in common: the current values, which hold where
// no array is enabled. Set them in every frame.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"
#include "title/engine/render/codes.h"

namespace title {

/// Up to GfxEnd, values are collected for vertices, up to 6,144 numbers of each kind; what is beyond is ignored. Where
/// a kind has fewer values than there are vertices, its last one holds for the rest. `mode` is a GfxPrimitive.
void GfxBegin(uint32_t mode);
void GfxEnd();

void GfxVertex3f(float x, float y, float z);
void GfxNormal3f(float x, float y, float z);
void GfxColor4f(float red, float green, float blue, float alpha);
void GfxColor4ub(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha);
/// One of eight units, from kGfxTexture0 on.
void GfxMultiTexCoord(uint32_t unit, float s, float t);
void GfxMultiTexCoord2fv(uint32_t unit, const Vec2& coordinates);
/// `slot` is one of 16, as with GfxVertexAttribPointer. Values from 0 to 23 may be set in a command list.
void GfxVertexAttrib1s(uint32_t slot, int16_t value);

// Other forms that the renderer offers. This game doesn't draw with them; tests do.
void GfxColor4ubv(const uint8_t* color);  ///< red, green, blue, alpha
void GfxTexCoord2f(float s, float t);     ///< of the first unit
void GfxTexCoord2fv(const Vec2& coordinates);

}  // namespace title
