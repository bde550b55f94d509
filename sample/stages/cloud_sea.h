// A sea of clouds, in squares that fit together.
#pragma once

#include "sample/stages/landscape.h"

namespace sample {

constexpr float kCloudSeaWidth = 2400, kCloudSeaDepth = 1200;  ///< of a square

/// The textures of clouds follow those of the land.
enum CloudTexture { kCloudTexture = kRigging + 1, kCloudHeapTexture };
Painting PaintCloudSea();
/// Its billows in red, and its shape.
Painting PaintCloudHeap();

/// What hides a change of lands, which the title draws a little smaller. In its bank the painting has this number.
Model MakeCloudSquare(const std::string& name, int32_t texture);
/// Puts clouds below a square, so many of them side by side.
void AddClouds(Model& square, int count);
/// In the squares of land, for heaps that rise from the others. They are soft: one can fly through.
constexpr std::string_view kCloudTower = "cloud_tower";
void AddCloudTowers(Model& model, const Square& square);

}  // namespace sample
