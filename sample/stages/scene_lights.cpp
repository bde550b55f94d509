// The lights that the scene keeps ready: beams, lamps and stars.
#include "sample/pictures.h"
#include "title/engine/effects/scene_pictures.h"

namespace sample {
namespace {

constexpr int32_t kLights = 0x203E0;
constexpr int kSize = 64;

/// How bright a light is, from -1 to 1 in both directions.
using Glow = float (*)(float x, float y);

float Soft(float distance, float width) { return std::exp(-distance * distance / (width * width)); }
/// Rays at right angles.
float Cross(float x, float y, float width) { return Soft(x, width) * Soft(y, 0.5f) + Soft(y, width) * Soft(x, 0.5f); }

constexpr Glow kGlows[] = {
    // Beams run from the top to the bottom.
    [](float x, float y) { return Soft(x, 0.3f) * Ramp(1, 0.85f, std::abs(y)); },
    [](float x, float y) { return 0.6f * Soft(x, 0.5f) * Ramp(1, 0.4f, std::abs(y)); },
    [](float x, float y) { return Soft(std::hypot(x, y), 0.45f); },
    [](float x, float y) { return Soft(std::hypot(x, y), 0.18f) + 0.35f * Soft(std::hypot(x, y), 0.5f); },
    [](float x, float y) { return Cross(x, y, 0.06f) + Soft(std::hypot(x, y), 0.2f); },
    [](float x, float y) {
      return Cross(x, y, 0.05f) + 0.6f * Cross((x + y) * 0.7f, (x - y) * 0.7f, 0.04f) + Soft(std::hypot(x, y), 0.25f);
    },
    [](float x, float y) { return Soft(std::hypot(x, y) - 0.65f, 0.12f) + 0.3f * Soft(std::hypot(x, y), 0.5f); },
    [](float x, float y) { return Soft(y, 0.08f) * Soft(x, 0.5f) + 0.5f * Soft(std::hypot(x, y), 0.2f); },
};
static_assert(std::size(kGlows) == title::kScenePictureCount);

/// White in one row. The lights end before their edges, so that none shines into its neighbour.
Painting PaintLights() {
  return {kSize * title::kScenePictureCount, kSize, [](float left, float top) -> Painting::Pixel {
            const float x = 2 * std::fmod(left, float(kSize)) / kSize - 1, y = 2 * top / kSize - 1;
            const float edge = Ramp(0.97f, 0.75f, std::max(std::abs(x), std::abs(y)));
            return {kWhite, std::min(1.f, kGlows[int(left) / kSize](x, y)) * edge};
          }};
}

const Pictures kPictures{{kLights, {PaintLights, title::kScenePictureCount, kSize, kSize}}};

const Step kStep{"scene lights", [](Folder&) {
                   for (int i = 0; i < title::kScenePictureCount; ++i) {
                     title::scenePictures[i] = {title::kGeomStreamAdds, kLights + i, title::kNoImage};
                   }
                 }};

}  // namespace
}  // namespace sample
