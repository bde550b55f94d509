// The size of the picture, against which everything on the screen is placed.
#pragma once

#include <cstdint>

namespace title {

/// Takes the size that belongs to a display mode, 0 to 12.
void DisplaySetup(int32_t mode);

float DisplayGetWidth();
float DisplayGetHeight();

}  // namespace title
