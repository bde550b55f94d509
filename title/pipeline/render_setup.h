// Sets up what the frames are drawn with.
#pragma once

#include <cstdint>

namespace title {

void RenderBootSetup();
/// Red is the lowest byte.
void RenderSetClearColorRgb(uint32_t color);
/// Sets the renderer's color, 0xAARRGGBB.
void GfxColorPacked(uint32_t color);

/// Draws with the global colour, but this alpha.
void RenderPreDrawAlpha(float alpha);
void RenderPostDrawAlpha();

}  // namespace title
