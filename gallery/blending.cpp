/*
 * Shows what blend equations and factors make of three translucent discs over a gradient, once
 * through the graphics interface and once by arithmetic. Both paths read the same tables: one
 * draws a field for each blending, the other finds the field that a point lies in and folds the
 * discs over the gradient there. Some blendings give another color when the discs change places,
 * so both loops have to take them in the same order.
 */
#include <algorithm>
#include <cmath>

#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

struct Blending {
  uint32_t equation, source, destination;
};
/// One for each field of the picture, three in a row.
constexpr Blending kBlendings[] = {
    {kGfxAdd, kGfxSourceAlpha, kGfxInverseSourceAlpha}, {kGfxAdd, kGfxSourceAlpha, kGfxOne},
    {kGfxAdd, kGfxInverseDestinationColor, kGfxOne},    {kGfxAdd, kGfxDestinationColor, kGfxZero},
    {kGfxReverseSubtract, kGfxSourceAlpha, kGfxOne},    {kGfxMaximum, kGfxOne, kGfxOne},
};
constexpr float kFieldWidth = kWidth / 3.f, kFieldHeight = kHeight / 2.f, kRadius = 96;

const Vec4 kSky{0.13f, 0.16f, 0.33f, 1}, kHorizon{0.85f, 0.55f, 0.45f, 1};

struct Disc {
  Vec2 center;  ///< in its field
  Vec4 color;
};
// The centers are 107 to 110 pixels apart, less than two radii, so each pair overlaps and all
// three share the middle.
const Disc kDiscs[] = {{{213, 130}, {0.98f, 0.36f, 0.33f, 0.7f}},
                       {{158, 222}, {0.25f, 0.80f, 0.55f, 0.7f}},
                       {{268, 222}, {0.27f, 0.52f, 0.96f, 0.7f}}};

Vec4 Factor(uint32_t factor, const Vec4& source, const Vec4& destination) {
  const Vec4 one{1, 1, 1, 1};
  switch (factor) {
    case kGfxZero:
      return {};
    case kGfxSourceAlpha:
      return one * source.w;
    case kGfxInverseSourceAlpha:
      return one * (1 - source.w);
    case kGfxDestinationColor:
      return destination;
    case kGfxInverseDestinationColor:
      return one - destination;
    default:
      return one;
  }
}

Vec4 Blend(const Blending& blending, const Vec4& source, const Vec4& destination) {
  const Vec4 from = Multiply(source, Factor(blending.source, source, destination));
  const Vec4 to = Multiply(destination, Factor(blending.destination, source, destination));
  Vec4 result;
  for (int i = 0; i < 3; ++i) {
    // The maximum compares the plain colors, without factors. A reverse subtraction takes the
    // source from the destination: 0.13 - 0.98 * 0.7 is below zero and ends as 0.
    const float value = blending.equation == kGfxMaximum           ? std::max(+source[i], +destination[i])
                        : blending.equation == kGfxReverseSubtract ? to[i] - from[i]
                                                                   : from[i] + to[i];
    // Clamped after each disc, so the next one blends with a color between 0 and 1. The fourth
    // part isn't computed, as no factor here reads the destination's alpha.
    result[i] = std::clamp(value, 0.f, 1.f);
  }
  return result;
}

void DrawBlending() {
  DrawGradient(kSky, kHorizon);
  GfxEnable(kGfxBlend);
  for (size_t field = 0; field < std::size(kBlendings); ++field) {
    const auto& [equation, source, destination] = kBlendings[field];
    GfxBlendEquation(equation);
    GfxBlendFunc(source, destination);
    // Both divisions are of integers and come before the scaling: field 4 is in column 1 of row 1.
    // LookAtBlending turns this round with 3 * row + column.
    const Vec2 corner{field % 3 * kFieldWidth, field / 3 * kFieldHeight};
    for (const Disc& disc : kDiscs) DrawDisc(corner + disc.center, kRadius, disc.color);
  }
}

Vec4 LookAtBlending(float x, float y) {
  // Truncation goes towards zero, so a point half a pixel left of the picture or above it still
  // counts as column or row 0.
  const int column = int(x / kFieldWidth), row = int(y / kFieldHeight);
  Vec4 color = Mix(kSky, kHorizon, y / kHeight);
  for (const Disc& disc : kDiscs) {
    const float distance = std::hypot(x - column * kFieldWidth - disc.center.x, y - row * kFieldHeight - disc.center.y);
    if (distance < kRadius) color = Blend(kBlendings[3 * row + column], disc.color, color);
  }
  return color;
}

}  // namespace

const Scene kBlending{"blending", DrawBlending, LookAtBlending};

}  // namespace gallery
