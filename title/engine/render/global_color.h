// The color that all drawing code shares: programs multiply what they draw by it. To tint something:
//
//   const Vec4 saved = RenderGetGlobalColor();
//   RenderApplyColorMul(tint);
//   ...
//   GfxSetGlobalColor(saved);
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

void GfxSetGlobalColor(const Vec4& color);
const Vec4& RenderGetGlobalColor();
void RenderApplyColorMul(const Vec4& color);

/// Draws with the global color, but this alpha.
void RenderPreDrawAlpha(float alpha);
void RenderPostDrawAlpha();

/// Sets the renderer's color, 0xAARRGGBB.
void GfxColorPacked(uint32_t color);

}  // namespace title
