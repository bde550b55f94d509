// Enemies that drop flares, two at a time.
#include "sample/machines/aircraft.h"
#include "sample/stages/encounters.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

using namespace title;

constexpr int kStarPicture = 5, kGlowPicture = 2;

const Step kCarriers{"carriers", [](Folder&) {
                       // The entry kind below stores a pointer to this record, so it must outlive
                       // the step; a local variable would be gone once the step returns.
                       auto& carry = AddRecord<CarryParams>();
                       carry = {.delay = 0.5f, .batch = 2, .count = 6};
                       stageEntryKinds[kCarrier] = {
                           .actorKind = kHornetActor,
                           .durability = 60,
                           .score = 300,
                           .flags = kKindGrows,
                           .carry = &carry,
                           .markerPoints = AddList<MarkerPointDef>({{0, {0, 0, 0}, 4}, {-1, {0, 0, 0}, 0}})};
                       stageEntryKinds[kFlare] = {.durability = 10, .flags = kKindPassesBy};
                       // Quad and picture share an index. Both quads shrink to nothing in 100
                       // steps, as 8 / 0.08 and 12 / 0.12 show, while they turn in opposite
                       // directions.
                       releaseQuads[0] = {.size = 8, .sizeStep = -0.08f, .angleStep = 0.1f};
                       releaseQuads[1] = {.size = 12, .sizeStep = -0.12f, .angleStep = -0.07f};
                       releasePictures[0] = kStarPicture;
                       releasePictures[1] = kGlowPicture;
                     }};

}  // namespace
}  // namespace sample
