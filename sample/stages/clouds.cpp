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

struct Look {
  float step, smallest, largest;  // how wide they are
  float flatness = 0.6f;
  float lowest, highest;
  float level, nearFade;
  int32_t points;
  bool areWhite = false;
};

/// As white as the sea of clouds.
Painting PaintWhiteCloud(int number) {
  constexpr int kSize = 128;
  return {kSize, kSize, [number](float left, float top) -> Painting::Pixel {
            const float x = 2 * left / kSize - 1, y = 2 * top / kSize - 1, shift = 17 * float(number + 1);
            const float heaps = Clouds(x * 2 + shift, y * 2 + 9, 4), distance = std::hypot(x, y);
            return {Light{1, 1, 1} * (1.2f + 3 * heaps),
                    Ramp(0, 0.8f, 1 - distance + 0.9f * (heaps - 0.5f)) * Ramp(1, 0.6f, distance)};
          }};
}

constexpr int32_t kWhiteClouds = kFirstEffectImage + 0x40;
const Pictures kPictures{{kWhiteClouds, {[] { return PaintWhiteCloud(0); }}},
                         {kWhiteClouds + 1, {[] { return PaintWhiteCloud(1); }}},
                         {kWhiteClouds + 2, {[] { return PaintWhiteCloud(2); }}}};

void MakeKind(int32_t kind, const Look& look) {
  const auto& [step, smallest, largest, flatness, lowest, highest, level, nearFade, points, areWhite] = look;
  std::vector<s32> images, reliefs;
  for (int32_t i = 0; i < kCloudImages.count; ++i) {
    images.push_back((areWhite ? kWhiteClouds : kCloudImages.first) + i);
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
            .drawFlags = kGeomStreamNormals | kGeomStreamTangents,
            .pictures = kCloudImages.count,
            .firstImages = AddList(images),
            .secondImages = AddList(reliefs)};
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
                     // They gather below the player, until a sea of clouds hides how the land changes.
                     for (const int32_t kind : {4, 5}) {
                       MakeKind(kind, {.step = 160,
                                       .smallest = 300,
                                       .largest = 520,
                                       .flatness = 0.8f,
                                       .lowest = -60,
                                       .highest = -10,
                                       .level = 0.9f,
                                       .nearFade = 1200,
                                       .points = 5,
                                       .areWhite = true});
                     }
                     const int32_t sea = kSkyBank << 16 | kCloudSquare;
                     *transitionCell = {{sea, sea}, kNoModel};
                   }};

}  // namespace
}  // namespace sample
