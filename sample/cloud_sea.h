// A sea of clouds, in squares that fit together.
#pragma once

#include "sample/landscape.h"

namespace sample {

constexpr float kCloudSeaWidth = 2400, kCloudSeaDepth = 1200;  ///< of a square

/// The texture of all clouds follows those of the land.
constexpr int32_t kCloudTexture = kPlates + 1;
Painting PaintCloudSea();

/// Puts clouds below a square, so many of them side by side.
void AddClouds(Model& square, int count);
/// Rises from the others.
Model MakeCloudTower(float seed);

}  // namespace sample
