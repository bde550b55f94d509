// Clouds: those that the player dives into between two stages, and those of the high lands.
#include <cmath>

#include "sample/banks.h"
#include "sample/pictures.h"
#include "title/engine/effects/chain_kinds.h"
#include "title/engine/effects/effect_pictures.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

using namespace title;

/// As white as the sea of clouds. What isn't lit has shades of its own, and is the same in the middle: that is all that
/// is seen of mist.
Painting PaintWhiteCloud(int number, bool isLit) {
  constexpr int kSize = 128;
  return {
      kSize, kSize, [number, isLit](float left, float top) -> Painting::Pixel {
        const float x = 2 * left / kSize - 1, y = 2 * top / kSize - 1, shift = 17 * float(number + 1);
        const float heaps = Clouds(x * 2 + shift, y * 2 + 9, 4), distance = std::hypot(x, y);
        const float light = isLit ? 1.2f + 3 * heaps : Mix(0.85f, 0.1f + 0.55f * heaps, Ramp(0.05f, 0.5f, distance));
        return {Light{1, 1, 1} * light, Ramp(0, 0.8f, 1 - distance + 0.9f * (heaps - 0.5f)) * Ramp(1, 0.6f, distance)};
      }};
}

constexpr int32_t kWhiteClouds = kFirstEffectImage + 0x40, kMist = kWhiteClouds + kCloudImages.count;
const Pictures kPictures{{kWhiteClouds, {[] { return PaintWhiteCloud(0, true); }}},
                         {kWhiteClouds + 1, {[] { return PaintWhiteCloud(1, true); }}},
                         {kWhiteClouds + 2, {[] { return PaintWhiteCloud(2, true); }}},
                         {kMist, {[] { return PaintWhiteCloud(0, false); }}},
                         {kMist + 1, {[] { return PaintWhiteCloud(1, false); }}},
                         {kMist + 2, {[] { return PaintWhiteCloud(2, false); }}}};

struct Look {
  float step, smallest, largest;  // how wide they are
  float flatness = 0.6f;
  float lowest, highest;
  float level, nearFade;
  int32_t points;
  int32_t pictures = kCloudImages.first;
};

void MakeKind(int32_t kind, const Look& look) {
  const auto& [step, smallest, largest, flatness, lowest, highest, level, nearFade, points, pictures] = look;
  const bool areLit = pictures != kMist;
  std::vector<s32> images, reliefs;
  for (int32_t i = 0; i < kCloudImages.count; ++i) {
    images.push_back(pictures + i);
    reliefs.push_back(kCloudReliefImages.first + i);
  }
  PointChainKind& record = AddRecord<PointChainKind>();
  record = {.step = step,
            .largest = {largest, largest * flatness},
            .smallest = {smallest, smallest * flatness},
            .lowest = lowest,
            .highest = highest,
            .level = level * kOpaque,
            .nearFade = nearFade,
            .points = points,
            .isRandom = 1,
            .drawFlags = areLit ? kGeomStreamNormals | kGeomStreamTangents : 0u,
            .pictures = kCloudImages.count,
            .firstImages = AddList(images),
            .secondImages = areLit ? AddList(reliefs) : nullptr};
  pointChainKinds[kind] = &record;
}

const Step kClouds{"clouds", [](Folder&) {
                     for (int32_t kind = 0; kind < kPointChainKindCount; ++kind) {
                       MakeKind(kind, {.step = 300,
                                       .smallest = 500,
                                       .largest = 900,
                                       .lowest = -60,
                                       .highest = 60,
                                       .level = 0.8f,
                                       .nearFade = 600,
                                       .points = 4});
                     }
                     // Two kinds hide how the land changes. The first one is mist right before the camera, so it
                     // doesn't fade there, and its other clouds stay far below. The player dives into the second one.
                     MakeKind(4, {.step = 160,
                                  .smallest = 300,
                                  .largest = 520,
                                  .flatness = 0.8f,
                                  .lowest = -200,
                                  .highest = -140,
                                  .level = 0.86f,
                                  .nearFade = 0,
                                  .points = 5,
                                  .pictures = kMist});
                     MakeKind(5, {.step = 160,
                                  .smallest = 300,
                                  .largest = 520,
                                  .flatness = 0.8f,
                                  .lowest = 100,
                                  .highest = 260,
                                  .level = 1,
                                  .nearFade = 1200,
                                  .points = 8,
                                  .pictures = kWhiteClouds});
                     const int32_t sea = kSkyBank << 16 | kCloudSquare;
                     *transitionCell = {{sea, sea}, kNoModel};
                   }};

}  // namespace
}  // namespace sample
