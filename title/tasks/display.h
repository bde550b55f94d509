// The size of the picture, against which everything on the screen is placed.
#pragma once

namespace title {

float DisplayGetWidth();
float DisplayGetHeight();

}  // namespace title
