// Sets up what the frames are drawn with, and keeps the colours that all drawing code shares.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

void RenderBootSetup();
void RenderShutdown();

/// What the scene is cleared with, 0xAARRGGBB.
void RenderSetClearColorRgb(uint32_t color);
const Vec4& RenderGetClearColor();

/// Sets the renderer's color, 0xAARRGGBB.
void GfxColorPacked(uint32_t color);

/// Programs multiply what they draw by the global colour. To tint something:
///
///   const Vec4 saved = RenderGetGlobalColor();
///   RenderApplyColorMul(tint);
///   ...
///   GfxSetGlobalColor(saved);
void GfxSetGlobalColor(const Vec4& color);
const Vec4& RenderGetGlobalColor();
void RenderApplyColorMul(const Vec4& color);

/// Draws with the global colour, but this alpha.
void RenderPreDrawAlpha(float alpha);
void RenderPostDrawAlpha();

}  // namespace title
