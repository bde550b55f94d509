// How each set of scenery is built, moved and drawn.
#include <algorithm>
#include <utility>

#include "title/game/scenery/set_kinds.h"
#include "title/game/scenery/set_tables.h"

namespace title {
namespace {

/// Whether it is certain how this set is filled: its sky has its number, or there is only one kind for it.
bool IsKnown(int32_t set) {
  // Set 4 has 0x180004 and is known; set 3 has 0x180016, the sky of set 22, and is not. Set 0 is
  // left out although its number fits. Sets from kFirstTransition on count as known whatever their
  // sky is.
  return set >= kFirstTransition || (set > 0 && stageObjSetKinds[set].motionModel == 0x180000 + set);
}

}  // namespace

// The index is the number of the set, so rows can't be moved or left out: the empty ones, 25 and
// 30 to 37, hold their places. Functions that a row doesn't name are null, and whoever calls them
// has to test for that, as StageObjSlotDraw does with drawRecord. The last value also decides in
// IsKnown whether other sets may be matched with this one.
const StageObjSetKind stageObjSetKinds[kStageObjSetCount] = {
    {.setUp = StageObjSetupRowTableSet, .motionModel = 0x180000},
    {StageObjSetupChains10, StageObjHandlerChains10Companion, StageObjReleaseChains10, StageObjDrawChains10, 0x180001},
    {StageObjSetupChains10Mixed, StageObjHandlerChains10Companion, StageObjReleaseChains10, StageObjDrawChains10,
     0x180002},
    {.setUp = StageObjSetupRowTableSet, .motionModel = 0x180016},
    {.setUp = StageObjSetupCellList5, .update = StageObjHandlerStepOnly, .motionModel = 0x180004},
    {StageObjSetupFixedModel, StageObjHandlerFixedModel, StageObjReleaseObject, nullptr, 0x180005},
    {StageObjSetupFamilyRefillModels, StageObjHandlerFamilyRefillModels, StageObjReleaseTwoObjects, nullptr, 0x180006},
    {.setUp = StageObjSetupFamilyRefill, .update = StageObjHandlerFamilyRefill, .motionModel = 0x180007},
    {.setUp = StageObjSetupRowCycle8, .update = StageObjHandlerStepOnly, .motionModel = 0x180008},
    {StageObjSetupFixedKind15, StageObjHandlerFixedKind15, StageObjReleaseObject, nullptr, 0x180009},
    // 10
    {.setUp = StageObjSetupNearFar3, .update = StageObjHandlerNearFar3, .motionModel = 0x18000A},
    {.setUp = StageObjSetupFadeRamp, .update = StageObjHandlerFadeRamp, .motionModel = 0x18000B},
    {.setUp = StageObjSetupRefillInMode7, .update = StageObjHandlerRefillInMode7, .motionModel = 0x18000C},
    {StageObjSetupEffectsModel, StageObjHandlerEffectsModel, StageObjReleaseEffects, nullptr, 0x18000D},
    {.setUp = StageObjSetupFadeSlope, .update = StageObjHandlerFadeSlope, .motionModel = 0x18000E},
    {.setUp = StageObjSetupNearFar7, .update = StageObjHandlerNearFar7, .motionModel = 0x18000F},
    {.setUp = StageObjSetupRefill, .update = StageObjHandlerRefill, .motionModel = 0x180010},
    {StageObjSetupPlayerModelFade, StageObjHandlerPlayerModelFade, StageObjReleaseObject, nullptr, 0x180011},
    {.setUp = StageObjSetupRowIndexed, .update = StageObjHandlerStepOnly, .motionModel = 0x180012},
    {.setUp = StageObjSetupRowCycle12, .update = StageObjHandlerNearFar3, .motionModel = 0x180013},
    // 20
    {.setUp = StageObjSetupRowCycle13, .update = StageObjHandlerStepOnly, .motionModel = 0x180014},
    {StageObjSetupPlayerModel, StageObjHandlerPlayerModel, StageObjReleaseObject, nullptr, 0x180015},
    {.setUp = StageObjSetupRowTableSet, .motionModel = 0x180016},
    {.setUp = StageObjSetupPattern24, .update = StageObjHandlerStepOnly, .motionModel = 0x180015},
    {.setUp = StageObjSetupUniformA, .update = StageObjHandlerStepOnly, .motionModel = 0x18000C},
    {},
    // The lesson takes place where games begin.
    {StageObjSetupFamilyRefillModels, StageObjHandlerFamilyRefillModels, StageObjReleaseTwoObjects, nullptr, 0x180006},
    {.setUp = StageObjSetupUniformB, .update = StageObjHandlerStepOnly, .motionModel = 0x180010},
    {.setUp = StageObjSetupUniformB, .update = StageObjHandlerStepOnly, .motionModel = 0x180010},
    {.setUp = StageObjSetupUniformB, .update = StageObjHandlerStepOnly, .motionModel = 0x180010},
    // 30
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {StageObjSetupChains3, StageObjHandlerChains3Fade, StageObjReleaseChains3, StageObjDrawChains3},
    {StageObjSetupChains3, StageObjHandlerChains3Fade, StageObjReleaseChains3, StageObjDrawChains3},
};

// Finds the set whose kind fits the given one, going by the title's own table. A known set stands
// for itself. Otherwise the first known set with the same set-up routine is taken, and after that
// the data decides. If nothing matches, the number comes back unchanged, so the result is always
// usable as an index when the argument was. The argument itself isn't checked.
int32_t StageObjSetLike(int32_t set) {
  const StageObjSetEntry& entry = stageObjSets[set];
  // Without a routine there is nothing to compare: two empty entries would otherwise count as
  // alike.
  if (IsKnown(set) || !entry.setUp) return set;
  for (int32_t other = 0; other < kStageObjSetCount; ++other) {
    // The lowest number wins if several known sets share the routine.
    if (IsKnown(other) && stageObjSets[other].setUp == entry.setUp) return other;
  }
  // Three ways to fill a set belong to no known set.
  const std::pair<const void*, int32_t> cells[] = {
      {playerModelCells, kCloudSet}, {&uniformCellA, kMorningSet}, {&uniformCellB, kDeckSet}};
  // Compares addresses, not contents: the entry has to point to the very same cells.
  const auto found = std::ranges::find(cells, entry.data.get(), &std::pair<const void*, int32_t>::first);
  return found == std::end(cells) ? set : found->second;
}

// Picks the model by the record's present row. With nearRows at 3, rows 0 to 2 get the near
// variant and row 3 the far one. All records are gone through, also those outside the active part,
// so they have the right model when they come in. Records without variants keep theirs.
void StageObjApplyKindVariants(StageObjSetSlot& slot, int32_t nearRows) {
  ForEachRecord(slot, slot.columns, slot.rows, [nearRows](StageObjRecord& record, int32_t, int32_t row) {
    if (record.variants) record.model = row < nearRows ? record.variants->near : record.variants->far;
  });
}

void StageObjHandlerStepOnly(StageObjSetSlot& slot) { StageObjGridScroll(slot); }
void StageObjHandlerNearFar3(StageObjSetSlot& slot) {
  // Scrolling comes first, because it can bring cells to other rows. The other way round, a cell
  // that moves from row 3 to row 2 would keep its far model for one more frame.
  StageObjGridScroll(slot);
  StageObjApplyKindVariants(slot, 3);
}
// The same order as for three rows, but the near models reach farther: rows 0 to 6 have them, and
// the change to the far ones lies at row 7.
void StageObjHandlerNearFar7(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  StageObjApplyKindVariants(slot, 7);
}

}  // namespace title
