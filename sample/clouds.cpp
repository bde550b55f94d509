// Clouds: those that the player dives into between two stages, and those of the high lands.
#include "sample/banks.h"
#include "sample/pictures.h"
#include "title/engine/effects/chain_kinds.h"
#include "title/engine/effects/effect_pictures.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

using namespace title;

// What differs between kinds of cloud chains; MakeKind adds what they have in common.
struct Look {
  float step, smallest, largest;
  float lowest, highest;
  float level, nearFade;
  int32_t points;
};

// Makes a new record at each call and points the title's table to it, so a later call for the same
// kind replaces the earlier look.
void MakeKind(int32_t kind, const Look& look) {
  const auto& [step, smallest, largest, lowest, highest, level, nearFade, points] = look;
  std::vector<s32> images, reliefs;
  // Both lists grow together, so that picture and relief of one cloud have the same place in them.
  for (int32_t i = 0; i < kCloudImages.count; ++i) {
    images.push_back(kCloudImages.first + i);
    reliefs.push_back(kCloudReliefImages.first + i);
  }
  PointChainKind& record = AddRecord<PointChainKind>();
  // Clouds are flatter than wide: a largest size of 900 comes with 540 for the other side.
  record = {.step = step,
            .largest = {largest, largest * 0.6f},
            .smallest = {smallest, smallest * 0.6f},
            .lowest = lowest,
            .highest = highest,
            .level = level,
            .nearFade = nearFade,
            .points = points,
            .isRandom = 1,
            .drawFlags = kGeomStreamNormals | kGeomStreamTangents,
            .pictures = kCloudImages.count,
            .firstImages = AddList(images),
            .secondImages = AddList(reliefs)};
  // The table holds an address, so the record must outlive this call; that is why it comes from
  // AddRecord and is no local.
  pointChainKinds[kind] = &record;
}

const Step kClouds{"clouds", [](Folder&) {
                     // Gives each kind a look first, so that no entry of the table is left without
                     // a record. The two special kinds have to come after this loop, or it would
                     // overwrite them.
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
                       // Denser than the rest: even the smallest size is three times the step, 480
                       // to 160, against 500 to 300 above. The upper limit of 15 instead of 60
                       // keeps them low.
                       MakeKind(kind, {.step = 160,
                                       .smallest = 480,
                                       .largest = 760,
                                       .lowest = -50,
                                       .highest = 15,
                                       .level = 0.9f,
                                       .nearFade = 320,
                                       .points = 4});
                     }
                     // Bank 24 and model 23 give 0x00180017, the form in which the title finds
                     // models by number.
                     const int32_t sea = kSkyBank << 16 | kCloudSquare;
                     *transitionCell = {{sea, sea}, kNoModel};
                   }};

}  // namespace
}  // namespace sample
