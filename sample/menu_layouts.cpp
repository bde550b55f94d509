// What menus and loading have in common.
#include <cmath>
#include <numbers>

#include "sample/dusk.h"
#include "sample/layouts.h"
#include "sample/pictures.h"

namespace sample {
namespace {

/// Dots in a circle light up one after the other.
Layout MakeIndicator() {
  constexpr int kDots = 8, kStep = 6;  // frames
  constexpr float kX = 1190, kY = 626, kRadius = 22, kDim = 0.25f;
  Animation circle{.name = "indicator", .end = kDots * kStep};
  for (int dot = 0; dot < kDots; ++dot) {
    const float angle = float(dot) * 2 * std::numbers::pi_v<float> / kDots;
    const float lit = float(dot * kStep);
    // Before it lights up it goes on fading from the last time.
    const float left = kDim + (1 - kDim) * lit / (kDots * kStep);
    circle.group.push_back({.images = {kPanelPicture},
                            .pivotX = 32,
                            .pivotY = 32,
                            .x = kX + kRadius * std::sin(angle),
                            .y = kY - kRadius * std::cos(angle),
                            .rotation = angle * 180 / std::numbers::pi_v<float>,
                            .scaleX = 0.16f,
                            .scaleY = 0.16f,
                            .opacity = dot == 0 ? Track{{0, 1}, {kDots * kStep, kDim}}
                                                : Track{{0, left}, {lit - 1, kDim}, {lit, 1}, {kDots * kStep, left}}});
  }
  return {.width = kScreenWidth, .height = kScreenHeight, .end = kDots * kStep, .animations = {circle}};
}

}  // namespace

std::vector<Layout> MakeMenuLayouts() {
  constexpr size_t kIndicator = 25;
  std::vector<Layout> layouts(kIndicator + 1);
  layouts[kIndicator] = MakeIndicator();
  return layouts;
}

}  // namespace sample
