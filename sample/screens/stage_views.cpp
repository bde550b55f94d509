/*
 * Paints a small view of each of ten stages. A view is a plain function from a place to its light,
 * with y growing downwards, and keeps nothing between two calls, so each point can be computed
 * alone. PaintView calls it for the pixels of a picture and adds a frame, Shown wraps that up for
 * the title, and kViews ties the results to the numbers of the pictures. Moonlight and the gorge
 * take another view and change its colours, so a change to the islands or the canyon shows there
 * too.
 */
#include "sample/screens/stage_views.h"

#include <cmath>

#include "sample/pictures.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

using View = Light(float x, float y);  ///< from 0 to 1, from the top left corner on

Light LookAtIslands(float x, float y) {
  // The fine noise shapes the hills, and the broad one decides where there is land at all, which
  // leaves open sea between the islands.
  const float horizon = 0.6f, island = 0.34f * Noise(x * 5 + 3, 0.5f) * Ramp(0.25f, 0.7f, Noise(x * 2.3f, 7));
  if (y > horizon) {
    // The divisor grows from 0.2 at the horizon to 0.6 at the bottom, so the waves become three
    // times as wide towards the viewer. It cannot reach 0, as y is above 0.6 here.
    const float wave = Noise(x * 30 / (y - 0.4f), y * 60);
    return Mix(Light{0.05f, 0.16f, 0.3f}, SkyLight(x - 0.6f, y - horizon) * 0.7f, 0.5f * wave);
  }
  if (horizon - y < island) return Mix(Light{0.05f, 0.12f, 0.04f}, Light{0.5f, 0.25f, 0.1f}, (horizon - y) * 4);
  return SkyLight(x - 0.6f, horizon - y);
}
Light LookAtStorm(float x, float y) {
  const float clouds = Clouds(x * 5, y * 7, 4);
  // The distance to the side from a path that moves right by 0.1 on its way down, while noise
  // makes it jagged.
  const float bolt = x - 0.64f - 0.1f * (Noise(y * 9, 3) - 0.5f) - 0.1f * y;
  // The bolt is a thin core, which fades within about 0.01 of the width, and a glow ten times as
  // wide with 12 percent of its light.
  return Mix(Light{0.02f, 0.03f, 0.07f}, Light{0.5f, 0.6f, 0.9f}, clouds * clouds * (1.1f - 0.6f * y)) +
         Light{2.5f, 3, 5} * (std::exp(-bolt * bolt * 9000) + 0.12f * std::exp(-bolt * bolt * 90));
}
Light LookAtCanyon(float x, float y) {
  constexpr float kHorizon = 0.64f;
  // Each side has its own row of noise, so the two walls are not mirror images.
  const float side = x - 0.5f, out = std::abs(side), up = kHorizon - y,
              rock = Noise(y * 9, side > 0 ? 2.f : 9.f) - 0.5f;
  // The gap of sky opens upwards from a half width of 0.05 at the horizon.
  if (up > 0 && out < 0.05f + 0.34f * up + 0.07f * rock) return SkyLight(side * 0.5f, 0.1f + up);
  // The water widens towards the viewer: at the bottom edge, 0.36 below the horizon, it reaches
  // about 0.45 to each side.
  if (up < 0 && out < 0.05f - 1.1f * up) {
    const float wave = Noise(side * 8 / (0.03f - up), 3 / (0.05f - up));
    return Mix(Light{0.02f, 0.12f, 0.16f}, Light{0.9f, 0.5f, 0.3f}, wave * wave * (1 - 2 * out));
  }
  // The layers of both walls lead to the same point.
  const float layer = Noise(side > 0 ? 1.f : 5.f, 7 * up / (out + 0.06f)),
              haze = std::exp(-9 * std::max(out - 0.05f, 0.f));
  // The left wall lies in the sun, the right one in the shade with about a third of its light.
  const float light = (side > 0 ? 0.35f : 1.1f) * (0.3f + layer);
  return Mix(Light{0.85f, 0.27f, 0.08f} * light, Light{0.6f, 0.28f, 0.2f}, 0.6f * haze);
}
Light LookAtAscent(float x, float y) {
  // The trail climbs along a curve from 0.95 at the left edge to 0.1 at the right one.
  const float trail = y - 0.95f + 0.85f * x * x;
  const float clouds = Ramp(0.45f, 0.8f, Clouds(x * 4, y * 9, 4) * (0.3f + y));
  // The trail grows brighter along its way and has its full light from x = 0.7 on.
  return Mix(Mix(Light{0.01f, 0.02f, 0.09f}, Light{0.35f, 0.6f, 1.3f}, y), Light{1.8f, 1.3f, 1.1f}, clouds) +
         Light{5, 4, 3} * (std::exp(-trail * trail * 5000) * Ramp(0.95f, 0.3f, 1 - x));
}
Light LookAtFortress(float x, float y) {
  // Cutting x into 13 steps gives each tower one height and a flat top. Towers far from the middle
  // tend to be lower.
  const float step = std::floor(x * 13) / 13, tower = 0.25f + 0.4f * Noise(step * 40, 5) * (1 - std::abs(step - 0.5f));
  if (1 - y > tower + 0.15f) return SkyLight(x - 0.7f, 0.8f - y) * 0.45f;
  // There are 26 columns and 13 rows of windows. The last noise is taken once for each window, so
  // a window is lit or dark as a whole.
  const bool isWindow = std::fmod(x * 52, 2.f) < 0.8f && std::fmod(y * 26, 2.f) < 0.7f &&
                        Noise(std::floor(x * 26) * 7, std::floor(y * 13) * 5) > 0.55f;
  return isWindow ? Light{4, 1.5f, 0.3f} : Light{0.03f, 0.03f, 0.07f} * (1.4f - y);
}

/// Blue, with the moon over its way on the water.
Light LookAtMoonlight(float x, float y) {
  constexpr float kHorizon = 0.6f;
  const Light day = LookAtIslands(1 - x, y);
  // The view of the islands is reduced to grey first, so that no colour of the evening is left in
  // the night.
  const float grey = 0.3f * day.x + 0.5f * day.y + 0.2f * day.z, side = x - 0.7f, up = kHorizon - y;
  const float moon = Ramp(0.052f, 0.04f, std::hypot(2 * side, up - 0.36f));
  // Only the water glitters, in a narrow strip below the moon that noise breaks up.
  const float glitter = up < 0 ? std::exp(-side * side * 160) * Ramp(0.4f, 0.75f, Noise(x * 60, y * 90)) : 0;
  return Light{0.07f, 0.12f, 0.3f} * (0.25f + grey) + Light{3, 3.3f, 3.6f} * std::max(moon, 0.5f * glitter);
}
/// Towers in the mist, the nearer the darker.
Light LookAtHarbor(float x, float y) {
  constexpr float kHorizon = 0.7f;
  const Light mist =
      Mix(Light{1.5f, 1.2f, 0.85f}, Light{0.5f, 0.62f, 0.8f}, std::clamp(1.3f * (kHorizon - y), 0.f, 1.f));
  if (y > kHorizon) return Mix(mist, Light{0.16f, 0.28f, 0.34f}, 0.5f + 0.4f * Noise(x * 30 / (y - 0.5f), y * 70));
  // The first tower that is hit ends the search, so nearer rows hide those behind them.
  for (int row = 0; row < 3; ++row) {  // the nearest first
    // The rows have 11, 16 and 21 towers. The 17 for each row keeps them from taking the same
    // heights out of the noise.
    const float count = 11 + 5 * float(row), tower = std::floor(x * count) + 17 * float(row),
                within = x * count - std::floor(x * count);
    // The nearest row is lowered by 0.2 and the next by 0.1, so the far ones can rise above them.
    const float height = 0.62f * Noise(tower * 3.7f, 5) - 0.1f * float(2 - row);
    if (std::abs(within - 0.5f) < 0.36f && kHorizon - y < height) {
      // The share of mist is 0.1, 0.4 and 0.7 from the nearest row to the farthest.
      return Mix(Light{0.08f, 0.1f, 0.15f}, mist, 0.1f + 0.3f * float(row));
    }
  }
  return mist;
}
/// Ships in the sun.
Light LookAtFleet(float x, float y) {
  constexpr float kHorizon = 0.5f;
  // The nearest ship comes first, as it has to hide the others. Measures within a ship are parts
  // of its length, so one drawing serves for all three sizes.
  const struct { float x, foot, length; } ships[] = {{0.3f, 0.74f, 0.42f}, {0.78f, 0.6f, 0.2f}, {0.52f, 0.54f, 0.11f}};
  for (const auto& ship : ships) {
    const float along = (x - ship.x) / ship.length, up = (ship.foot - y) / ship.length;
    // The hull is longer at the top than at the waterline. It is tested before house and load and
    // thus covers their lower ends.
    const bool isHull = up > 0 && up < 0.13f && std::abs(along) < 0.42f + 0.5f * up;
    const bool isHouse = up > 0 && up < 0.3f && along > 0.2f && along < 0.34f;
    const bool isLoad =
        up > 0 && up < 0.14f + 0.1f * Noise(std::floor(along * 16) * 3.1f, 4) && along > -0.34f && along < 0.16f;
    if (isHull) return up < 0.04f ? Light{0.9f, 0.15f, 0.1f} : Light{0.1f, 0.16f, 0.3f};
    if (isHouse) return Light{1.6f, 1.6f, 1.6f};
    if (isLoad) {
      return Mix(Light{1.5f, 0.4f, 0.1f}, Light{0.2f, 0.6f, 1},
                 Ramp(0.4f, 0.6f, Noise(std::floor(along * 16) * 5.3f, std::floor(up * 24))));
    }
  }
  if (y < kHorizon) {
    return Mix(Light{0.9f, 1.3f, 1.7f},
               Mix(Light{0.1f, 0.3f, 1}, Light{1.7f, 1.7f, 1.7f}, Ramp(0.5f, 0.8f, Clouds(x * 5, y * 12, 4))),
               1.6f * (kHorizon - y));
  }
  // The third power darkens the middle tones, so only the crests of the waves shine.
  return Mix(Light{0.03f, 0.22f, 0.42f}, Light{0.5f, 0.9f, 1.2f}, std::pow(Noise(x * 22 / (y - 0.38f), y * 80), 3.f));
}
/// Higher than it is wide, under the sun of noon.
Light LookAtGorge(float x, float y) {
  // Mirrors the canyon, so the sunlit wall is on the right, and shows 1.4 times its width in 0.8
  // of its height, which makes the walls look steeper.
  const Light evening = LookAtCanyon(0.5f + 1.4f * (0.5f - x), 0.18f + 0.8f * y);
  return {0.75f * evening.x + 0.1f, 0.9f * evening.y + 0.12f, 0.8f * evening.z + 0.18f};
}
Light LookAtSunset(float x, float y) {
  const float sun = std::hypot(1.9f * (x - 0.36f), y - 0.52f),
              clouds = Ramp(0.42f, 0.8f, Clouds(x * 4 + 9, y * 9, 4) * (0.2f + 1.1f * y));
  const Light sky = Mix(Light{0.2f, 0.08f, 0.3f}, Light{2.6f, 0.8f, 0.2f}, y * y);
  // The clouds are mixed in after the sun and so can cover it. They begin at 0.4 of the height and
  // leave the sky above clear.
  return Mix(sky + Light{5, 3, 1} * (Ramp(0.1f, 0.08f, sun) + 0.3f * std::exp(-9 * sun * sun)),
             Light{1.1f, 0.4f, 0.45f}, clouds * Ramp(0.4f, 0.6f, y));
}

Painting PaintView(View* look) {
  return {kViewWidth, kViewHeight, [=](float x, float y) -> Painting::Pixel {
            // The distance in pixels to the nearest edge: up to 1 there is only the frame, from 3
            // on only the view.
            const float depth = std::min({x, y, kViewWidth - x, kViewHeight - y});
            return {Mix(kIce, look(x / kViewWidth, y / kViewHeight), Ramp(1, 3, depth))};
          }};
}
NumberedPicture Shown(View* look) {
  return {[=] { return PaintView(look); }};
}
const Pictures kViews{{kIslandsView, Shown(LookAtIslands)}, {kStormView, Shown(LookAtStorm)},
                      {kCanyonView, Shown(LookAtCanyon)},   {kMoonlightView, Shown(LookAtMoonlight)},
                      {kHarborView, Shown(LookAtHarbor)},   {kFleetView, Shown(LookAtFleet)},
                      {kGorgeView, Shown(LookAtGorge)},     {kAscentView, Shown(LookAtAscent)},
                      {kSunsetView, Shown(LookAtSunset)},   {kFortressView, Shown(LookAtFortress)}};

}  // namespace
}  // namespace sample
