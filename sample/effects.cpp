// The pictures of smoke, fire, water and sparks.
#include "sample/pictures.h"
#include "title/effects/effect_pictures.h"

namespace sample {
namespace {

/// A soft ball of smoke, lit from above.
Painting PaintSmoke() {
  constexpr int kSize = 128;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = 2 * x / kSize - 1, v = 2 * y / kSize - 1;
            const float billows = Clouds(x / 20, y / 20, 4);
            // With full billows this is 1 in the middle and about -0.41 in a corner, well below
            // the -0.15 where the ramp for the opacity begins, so the corners of the square don't
            // show. Thinner billows lower it further and fray the edge.
            const float depth = 1 - std::hypot(u, v) - 0.5f * (1 - billows);
            const float light = 0.55f + 0.45f * Ramp(0.3f, 0.8f, billows) - 0.2f * v;
            return {kWhite * (0.02f * light * light), 0.9f * Ramp(-0.15f, 0.5f, depth)};
          }};
}

Painting PaintGlow() {
  constexpr int kSize = 64;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float distance = std::hypot(2 * x / kSize - 1, 2 * y / kSize - 1);
            // In the corners the distance is about 1.41. Without the max, pow would get a negative
            // base with a broken exponent and return NaN. Halfway out the opacity is about 0.33.
            return {kWhite, std::pow(std::max(0.f, 1 - distance), 1.6f)};
          }};
}

const Pictures kPictures{{title::kSmokePicture, {PaintSmoke}}, {title::kGlowPicture, {PaintGlow}}};

}  // namespace
}  // namespace sample
