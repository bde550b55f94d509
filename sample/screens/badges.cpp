/*
 * Paints badges, locked badges and the mark for something new by formula: each painting is a size
 * and a function that works out the colour and cover of a pixel from its place. A sign returns a
 * depth, positive inside and negative outside, which Ramp turns into a soft edge. PaintBadge picks
 * sign and metal from tables by enum value, so their order must match the enums, then lays the
 * sign over the back and the rim over both.
 */
#include "sample/screens/badges.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace sample {
namespace {

constexpr Light kNight{0.012f, 0.014f, 0.045f};
constexpr Light kMetals[] = {{2.2f, 0.75f, 0.22f}, {2.6f, 2.9f, 3.5f}, {6, 3.2f, 0.5f}};

// Signs are drawn between -1 and 1: each says how far inside it a point lies.

float Line(float x, float y, float fromX, float fromY, float toX, float toY) {
  constexpr float kHalfWidth = 0.1f;
  const float alongX = toX - fromX, alongY = toY - fromY;
  // The nearest point of the stroke, as a part of its length; the clamp gives round ends. Start
  // and end must differ, as the squared length is the divisor.
  const float part =
      std::clamp(((x - fromX) * alongX + (y - fromY) * alongY) / (alongX * alongX + alongY * alongY), 0.f, 1.f);
  return kHalfWidth - std::hypot(x - fromX - alongX * part, y - fromY - alongY * part);
}
float Ring(float x, float y, float radius) { return 0.08f - std::abs(std::hypot(x, y) - radius); }
float Star(float x, float y, int points, float inner) {
  // Counts points clockwise from the top, as y grows downwards. The number of points is whole, so
  // the jump of atan2 at the bottom is whole too and leaves no seam.
  const float turn = std::atan2(x, -y) / (2 * std::numbers::pi_v<float>)*float(points);
  const float fromPoint = 2 * std::abs(turn - std::round(turn));
  return 0.75f - (0.75f - inner) * fromPoint - std::hypot(x, y);
}

using Sign = float(float x, float y);
/// By their emblems.
constexpr Sign* kSigns[] = {
    // An hourglass.
    [](float x, float y) { return std::min(0.12f + 0.7f * std::abs(y) - std::abs(x), 0.62f - std::abs(y)); },
    // A flag.
    [](float x, float y) {
      // In the signs, min keeps what shapes have in common and max joins them: here a pole and a
      // cloth whose half height narrows from 0.32 to almost nothing.
      return std::max(Line(x, y, -0.4f, -0.6f, -0.4f, 0.65f),
                      std::min({x + 0.4f, 0.5f - x, 0.32f - 0.35f * (x + 0.4f) - std::abs(y + 0.3f)}));
    },
    [](float x, float y) { return Star(x, y, 5, 0.32f); },
    // A missile.
    [](float x, float y) {
      const float body = std::min({0.17f - std::abs(x), 0.65f - y, (y + 0.75f) * 0.6f - std::abs(x)});
      return std::max(body, std::min({y - 0.1f - std::abs(x) * 0.6f, 0.65f - y, 0.45f - std::abs(x)}));
    },
    // A crown.
    [](float x, float y) {
      // 0 at x = -0.55, 0 and 0.55, and 1 halfway between: three points up to y = -0.5, with dips
      // down to 0.
      const float tip = std::abs(std::remainder(x, 0.55f)) / 0.275f;
      return std::min({0.45f - y, y + 0.5f - 0.5f * tip, 0.6f - std::abs(x)});
    },
    // A sight.
    [](float x, float y) {
      const float far = std::max(std::abs(x), std::abs(y)), near = std::min(std::abs(x), std::abs(y));
      return std::max(Ring(x, y, 0.45f), std::min({0.08f - near, far - 0.25f, 0.72f - far}));
    },
    // Two arrowheads.
    [](float x, float y) {
      const float place = x + std::abs(y) * 0.8f;
      return std::min(0.13f - std::min(std::abs(place), std::abs(place - 0.5f)), 0.55f - std::abs(y));
    },
    // A clock.
    [](float x, float y) {
      return std::max({Ring(x, y, 0.58f), Line(x, y, 0, 0, 0, -0.35f), Line(x, y, 0, 0, 0.25f, 0.12f)});
    },
    // A tick.
    [](float x, float y) {
      return std::max(Line(x, y, -0.5f, 0, -0.15f, 0.4f), Line(x, y, -0.15f, 0.4f, 0.5f, -0.45f));
    },
    // An explosion.
    [](float x, float y) { return Star(x, y, 9, 0.38f); },
    // A diamond.
    [](float x, float y) { return 0.62f - std::abs(x) * 1.25f - std::abs(y) * 0.9f; },
    // A fork in the way.
    [](float x, float y) {
      return std::max(Line(x, y, 0, 0.6f, 0, 0.1f), Line(std::abs(x), y, 0, 0.1f, 0.42f, -0.5f));
    },
    // Links of a chain.
    [](float x, float y) { return std::max(Ring(x - 0.25f, y, 0.36f), Ring(x + 0.25f, y, 0.36f)); },
    // A call.
    [](float x, float y) {
      return std::max(std::min(0.2f - std::abs(x) - 0.12f * (y + 0.6f), std::min(y + 0.65f, 0.2f - y)),
                      0.14f - std::hypot(x, y - 0.5f));
    },
    // A shield.
    [](float x, float y) {
      return std::min({0.5f - std::abs(x), y + 0.55f, 0.68f - y - x * x * 1.6f});
    },
    // A roll, seen from behind.
    [](float x, float y) {
      // Rises from 0 to 1 in one round, so the radius winds from 0.2 to 0.62; the step lies on the
      // left.
      const float turn = std::atan2(y, x) / (2 * std::numbers::pi_v<float>)+0.5f;
      return 0.1f - std::abs(std::hypot(x, y) - 0.2f - 0.42f * turn);
    },
};

/// 1 at the edge.
float DistanceIn(BadgeShape shape, float x, float y) {
  return shape == BadgeShape::Round ? std::hypot(x, y) : std::max(std::abs(x), std::abs(y));
}

}  // namespace

Painting PaintBadge(Emblem emblem, Metal metal, BadgeShape shape) {
  Sign* const sign = kSigns[size_t(emblem)];
  const Light light = kMetals[size_t(metal)];
  return {kBadgeSize, kBadgeSize, [=](float pixelX, float pixelY) -> Painting::Pixel {
            constexpr float kPixel = 2.f / kBadgeSize;
            const float x = pixelX * kPixel - 1, y = pixelY * kPixel - 1;
            const float distance = DistanceIn(shape, x, y);
            // Three bright spots around the rim, lighter towards the top. It can fall below 0 in
            // the lower half, hence the limit of 0.1 where it is used.
            const float shine = 0.55f + 0.45f * std::sin(3 * std::atan2(y, x) + 1.2f) - 0.25f * y;
            const float rim = Ramp(0.09f, 0.05f, std::abs(distance - 0.87f));
            // The factor 1.5 shrinks the sign to two thirds, so a star's point at 0.75 ends at
            // 0.5, clear of the rim, which begins at 0.87 - 0.09 = 0.78.
            const float inside = Ramp(-kPixel / 2, kPixel / 2, sign(x * 1.5f, y * 1.5f));
            const Light back = Mix(kNight, light * 0.12f, 0.5f - 0.5f * y);
            return {Mix(Mix(back, light * (0.8f - 0.4f * y), inside), light * std::max(shine, 0.1f), rim),
                    Ramp(0.97f, 0.93f, distance)};
          }};
}

Painting PaintLockedBadge(BadgeShape shape) {
  return {kBadgeSize, kBadgeSize, [=](float pixelX, float pixelY) -> Painting::Pixel {
            const float x = pixelX * 2 / kBadgeSize - 1, y = pixelY * 2 / kBadgeSize - 1;
            const float distance = DistanceIn(shape, x, y);
            const float body = std::min(0.26f - std::abs(x), 0.2f - std::abs(y - 0.14f));
            // The -y cuts the ring off below y = 0; the body starts at -0.06, so the two overlap
            // without a gap.
            const float bow = std::min(0.05f - std::abs(std::hypot(x, y + 0.06f) - 0.17f), -y);
            const float lock = Ramp(-0.02f, 0.02f, std::max(body, bow));
            const float rim = Ramp(0.06f, 0.02f, std::abs(distance - 0.89f));
            return {Mix(kNight, Light{0.10f, 0.12f, 0.24f}, std::max(lock, rim)), 0.85f * Ramp(0.97f, 0.93f, distance)};
          }};
}

Painting PaintNewMark(int size) {
  return {size, size, [=](float x, float y) -> Painting::Pixel {
            // The star reaches 0.75 while the picture spans -0.85 to 0.85, which leaves room for
            // the soft edge. The size must not be 0.
            const float scale = 1.7f / float(size);
            const float depth = Star(x * scale - 0.85f, y * scale - 0.85f, 8, 0.3f);
            return {Mix(Light{4, 0.8f, 0.1f}, Light{9, 6, 2}, Ramp(0.1f, 0.4f, depth)), Ramp(-0.04f, 0.04f, depth)};
          }};
}

}  // namespace sample
