// The size of the picture, against which everything on the screen is placed.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Takes the size that belongs to a display mode, 0 to 12.
void DisplaySetup(int32_t mode);
void DisplaySetSize(float width, float height);

float DisplayGetWidth();
float DisplayGetHeight();
/// The size against the one that the title was made for.
Vec2 DisplayGetScale();
/// Its width by its height. The engine offers it, but this game doesn't ask.
float DisplayGetAspect();

}  // namespace title
