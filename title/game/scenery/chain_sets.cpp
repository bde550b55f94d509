// Sets whose records have chains of clouds.
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/point_chains.h"
#include "title/engine/math/random.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/player/player.h"
#include "title/game/scenery/set_kinds.h"
#include "title/game/scenery/set_tables.h"

namespace title {
namespace {

const Constant<float> kStep{0x82026710, 4000}, kHeight{0x82026714, -400}, kSecondLine{0x82026718, -10000};
const Constant<float> kHigherUp{0x8201A088, 1000}, kChance{0x82018C0C, 0.33f};
const Constant<float> kMixedHeight{0x8202671C, -150}, kLayerHeight{0x8200994C, 2000};
const Constant<float> kSight{0x8201A8A0, 20000};

// Two lines of five in each cell.

struct LineChain {
  int32_t kind;
  bool isRare = false;  ///< and higher up
};
constexpr int kLineLength = 5;
constexpr LineChain kAlike[kLineLength] = {{2}, {2}, {2}, {2}, {2}};
constexpr LineChain kMixed[kLineLength] = {{6}, {6}, {7, true}, {6}, {7, true}};

// Gives each record its models and up to ten chains. Entries 0 to 4 form the line at depth 0,
// entries 5 to 9 repeat the pattern at -10000: entry 7 lies at x 2 * 4000 = 8000, at height -400,
// or 600 if it is rare.
void FillWithLines(StageObjSetSlot& slot, const LineChain (&line)[kLineLength]) {
  slot.layers[0] = {.offset = {0, kLayerHeight, 0}, .columns = 5, .rows = 3};
  ForEachRecord(slot, slot.columns, slot.rows, [&line](StageObjRecord& record, int32_t column, int32_t row) {
    // Five cells for each row, repeated along the columns: column 7 of row 2 takes 5 * 2 + 2 = 12,
    // wrapped to the size of the table.
    const StageObjChainCell& cell = chainCells[(kLineLength * row + column % kLineLength) % chainCells.size()];
    StageObjFillRecord(record,
                       {.model = cell.model, .layerModels = {cell.layerModel, kNoModel}, .collision = cell.collision});
    for (int i = 0; i < 2 * kLineLength; ++i) {
      const auto& [kind, isRare] = line[i % kLineLength];
      // About one rare chain in three is made. For the others the entry in record.chains stays as
      // it was.
      if (isRare && RandFloat() > kChance) continue;
      const Vec3 place{float(i % kLineLength) * kStep, kHeight + (isRare ? +kHigherUp : 0),
                       i < kLineLength ? 0 : +kSecondLine};
      record.chains[i] = PointChainCreate(kind, kNoObjectList, {.position = place});
      PointChainSetEnabled(record.chains[i], false);
    }
  });
  ViewSetClipRange(1, kSight);
}

// The clouds that hide a change of sets: three chains in each cell, the more the farther away, and one at the camera.

constexpr int32_t kFirstClouds = 4, kSecondClouds = 5;
constexpr int kCellChains = 3;
const Constant<float> kFirstChance{0x82008C0C, 0.4f};
const Constant<float> kHalf{0x820250B8, 0.5f};
const Constant<double> kShift{0x82026DD0, 0.25};  // of every other row, in cells
const Constant<float> kEvenStretch{0x82026DC8, 1.4f};
const Constant<double> kOddStretch{0x820272D8, 1.4};
const Constant<float> kBeforeCamera{0x82001FE0, 10};

/// Where the first two chains of a cell lie; the third lies anywhere.
float PlaceInRow(const StageObjSetSlot& slot, int chain, int32_t row) {
  const bool isOdd = row % 2, isStretched = slot.flags & kSetSecondTransition;
  // For a cell 1000 wide, even rows have their chains at 0 and 500, odd rows at 250 and 750.
  // Stretched, these become 0 and 700, and 350 and 1050.
  const float place = float(chain) * slot.cellWidth * kHalf + (isOdd ? float(slot.cellWidth * kShift) : 0);
  if (!isStretched) return place;
  // Odd rows are multiplied in double and then rounded, even rows in float; a shared constant
  // could change the last bits of the result.
  return isOdd ? float(place * kOddStretch) : place * kEvenStretch;
}

/// The camera has its place for this frame, but the view takes it later.
Vec3 BeforeCamera() { return ViewCurrent().anchor - Vec3{0, 0, kBeforeCamera}; }

}  // namespace

void StageObjSetupChains10(StageObjSetSlot& slot) { FillWithLines(slot, kAlike); }
void StageObjSetupChains10Mixed(StageObjSetSlot& slot) {
  slot.translation.y = kMixedHeight;
  FillWithLines(slot, kMixed);
}

/// Only those of the records that are drawn come back.
void StageObjHandlerChains10Companion(StageObjSetSlot& slot) {
  // Switched off anew in each call, so a chain disappears once its record is no longer drawn.
  ForEachRecord(slot, slot.columns, slot.rows, [](StageObjRecord& record, int32_t, int32_t) {
    for (DisplayObject* const chain : record.chains) PointChainSetEnabled(chain, false);
  });
  StageObjGridScroll(slot);
  const ViewModelParams streaks{PlayerGetThrottle()};
  // Made in the first call and kept; after that only its parameters follow the throttle.
  if (!slot.companions[0]) slot.companions[0] = ObjectCreateKind12(streaks.level);
  ObjectSetParams(slot.companions[0], streaks);
}

void StageObjSetupChains3(StageObjSetSlot& slot) {
  const bool isSecond = slot.flags & kSetSecondTransition;
  // The chance grows with the row. With 12 rows, the player in row 2 and the first transition it
  // is 0.4 / 10 = 0.04 a row, so 0.2 in row 5 and none in row 0. The lower bound of 1 keeps the
  // divisor positive when no rows lie ahead of the player.
  const float chance = (isSecond ? 1 : +kFirstChance) / float(std::max(slot.rows - slot.playerRow, 1));
  ForEachRecord(slot, slot.columns, slot.rows, [&](StageObjRecord& record, int32_t, int32_t row) {
    StageObjFillRecord(record, {.model = transitionCell->models.near,
                                .variants = &transitionCell->models,
                                .secondModel = transitionCell->secondModel,
                                .collision = transitionCell->collision,
                                .parts = &*transitionParts});
    for (int i = 0; i < kCellChains; ++i) {
      float x = PlaceInRow(slot, i, row);
      if (i == kCellChains - 1) {
        // Height, place and visibility each draw a random number, in this order; another order
        // would hand them each other's numbers.
        record.chainHeights[i] = slot.chainHeight * RandFloat();
        x = slot.cellWidth * RandFloat();
      }
      record.showsChain[i] = RandFloat() < chance * float(row);
      // Created at height 0 even for the third chain, whose random height is kept in chainHeights.
      record.chains[i] = PointChainCreate(isSecond ? kSecondClouds : kFirstClouds, kNoObjectList,
                                          {.position = Vec3{x, 0, 0}, .level = slot.level});
    }
  });
  // Uses the first kind of clouds in both transitions, unlike the chains of the cells.
  slot.chain = PointChainCreate(kFirstClouds, kNoObjectList, {.position = BeforeCamera(), .level = slot.level});
  PointChainClampCount(slot.chain, 1);
}

void StageObjHandlerChains3Fade(StageObjSetSlot& slot) {
  const bool hasMoved = StageObjGridScroll(slot);
  ForEachRecord(slot, slot.columns, slot.rows, [&](StageObjRecord& record, int32_t, int32_t) {
    // The mark of a record counts only in a call in which the grid has moved.
    const bool isNew = hasMoved && record.hasEntered;
    for (int i = 0; i < kCellChains; ++i) {
      PointChainSetEnabled(record.chains[i], false);
      // Cells that scroll in show all three chains, while those made at setup were thinned out by
      // chance.
      if (isNew) record.showsChain[i] = true;
      // A new cell starts invisible and then follows the fade of its row, held between 0 and the
      // level of the set: with a level of 0.5, a fade of 0.7 gives 0.5 and one of -0.2 gives 0.
      const float level = isNew ? 0 : std::max(+record.rowFades[1], 0.f);
      PointChainMove(record.chains[i], {.level = std::min(+slot.level, level)});
    }
  });
  // Placed anew in each call, as the camera moves on and the chain has to stay right before it.
  PointChainMove(slot.chain, {.position = BeforeCamera(), .level = slot.level});
  PointChainSetEnabled(slot.chain, !Task39HasTarget());
}

}  // namespace title
