// Sets up what the frames are drawn with.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

void RenderBootSetup();
void RenderShutdown();

/// What the scene is cleared with, 0xAARRGGBB.
void RenderSetClearColorRgb(uint32_t color);
const Vec4& RenderGetClearColor();

}  // namespace title
