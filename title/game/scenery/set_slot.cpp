/*
 * Binds a set of stage objects to a slot and takes it down again. StageObjSlotBind clears the
 * slot, copies the layout of the set, lets the kind's set-up fill the grid, and then takes the
 * resource banks and collision groups. StageObjSlotRelease gives these back, after the records and
 * whatever the kind made. The flag kSetRunning marks a slot that holds something, and a bound slot
 * must be released before it is bound again.
 */
#include "title/game/scenery/set_slot.h"

#include <algorithm>

#include "runtime/app/log.h"
#include "title/engine/core/memory.h"
#include "title/engine/math/angle.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/display_object.h"
#include "title/game/scenery/record_passes.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

constexpr int32_t kForSecondTransition = -2;  // StageObjSetEntry::parameters

// Keeps loops over the grid within the records, which have room for kGridSize each way; a negative
// count becomes 0.
int32_t CountInGrid(int32_t count) { return std::clamp(count, 0, kGridSize); }

void TakeParameters(StageObjSetSlot& slot, const StageObjSetParams& parameters) {
  slot.cellWidth = parameters.cellWidth;
  slot.cellDepth = parameters.cellDepth;
  slot.columns = CountInGrid(parameters.columns);
  slot.rows = CountInGrid(parameters.rows);
  slot.activeColumns = CountInGrid(parameters.activeColumns);
  slot.activeRows = CountInGrid(parameters.activeRows);
  slot.calledColumns = parameters.calledColumns;
  slot.calledRows = parameters.calledRows;
  slot.solidColumns = parameters.solidColumns;
  slot.solidRows = parameters.solidRows;
  slot.playerColumn = parameters.playerColumn;
  slot.playerRow = parameters.playerRow;
  slot.speed = parameters.speed;
  slot.heading = parameters.heading * kRadiansPerDegree;
  std::ranges::copy(parameters.fades, slot.fades);
  slot.callHeight = parameters.callHeight;
  slot.chainHeight = parameters.chainHeight;
}

/// A set without a row of its own has no cells.
StageObjSetParams ParametersOf(const StageObjSetEntry& entry) {
  // Has to be asked before the next line, which would take this value for the first transition
  // like any other negative one.
  if (entry.parameters == kForSecondTransition) return stageObjSetParams[kSecondTransition];
  if (entry.parameters < 0) return stageObjSetParams[kFirstTransition];
  if (entry.parameters < kStageObjSetCount) return stageObjSetParams[entry.parameters];
  rex::Log("title").warn("Stage objects can't be laid out as set {}", +entry.parameters);
  return {};
}

}  // namespace

void StageObjSlotReset(StageObjSetSlot& slot) {
  // Writes over the old contents without releasing them, so nothing may be held in the slot any
  // more.
  new (&slot) StageObjSetSlot{};
  ForEachRecord(slot, kGridSize, kGridSize, [](StageObjRecord& record, int32_t, int32_t) {
    record.model = record.secondModel = kNoModel;
    std::ranges::fill(record.layerModels, kNoModel);
  });
}

void StageObjSlotBind(StageObjSetSlot& slot, int32_t set, bool loadsAtOnce) {
  StageObjSlotReset(slot);
  const StageObjSetEntry& entry = stageObjSets[set];
  slot.flags = kSetRunning | kSetSolid;
  if (entry.parameters < 0) slot.flags |= kSetForTransition;
  if (entry.parameters == kForSecondTransition) slot.flags |= kSetSecondTransition;
  // A transition has negative parameters; numbers below kNoSet are raised to it, and the collision
  // groups are then left alone both here and in the release.
  slot.set = std::max<int32_t>(entry.parameters, kNoSet);
  slot.number = set;
  slot.kind = StageObjSetLike(set);
  slot.entry = &entry;
  slot.scale = slot.motionScale = {1, 1, 1};
  slot.level = 1;
  // Must come before the set-up of the kind, which goes by the slot's columns and rows.
  TakeParameters(slot, ParametersOf(entry));
  const StageObjSetKind& kind = stageObjSetKinds[slot.kind];
  slot.motionModel = kind.motionModel;
  if (kind.setUp) {
    kind.setUp(slot);
  } else {
    rex::Log("title").warn("There is no scenery in set {} of stage objects", set);
  }

  for (const int32_t bank : entry.banks) {
    // A slot holds a bank that can't be loaded, too: it gives back all of them.
    if (bank != kNoBank && !(loadsAtOnce && ResourceBankLoadNow(bank))) ResourceBankAcquire(bank);
  }
  if (slot.set != kNoSet) CollideStageGroupsLoad(slot.set);
  if (loadsAtOnce) slot.flags |= kSetDrawn;
  StageObjInitFadeFar(slot);
}

void StageObjSlotRelease(StageObjSetSlot& slot) {
  // Makes a second release, or one of a slot that was never bound, do nothing.
  if (!(slot.flags & kSetRunning)) return;
  ForEachRecord(slot, slot.columns, slot.rows,
                [](StageObjRecord& record, int32_t, int32_t) { StageObjRecordRelease(record); });
  // The kind's release still needs the grid's size and the slot's pointers, so the slot is cleared
  // at the very end.
  if (const auto release = stageObjSetKinds[slot.kind].release) release(slot);
  for (const int32_t bank : slot.entry->banks) {
    if (bank != kNoBank) ResourceBankUnref(bank);
  }
  if (slot.set != kNoSet) {
    CollideMeshRemoveOwned();
    CollideStageGroupsRelease(slot.set);
  }
  new (&slot) StageObjSetSlot{};
}

void StageObjRecordRelease(StageObjRecord& record) {
  if (!record.parts) return;
  // The count comes from the list of parts, so a list may be put in a record only if partObjects
  // has room for all of it.
  for (int32_t i = 0; i < record.parts->count; ++i) ObjectRelease(record.partObjects[i]);
  for (Ptr<f32>* const values : {&record.groupTimers, &record.groupRates, &record.groupScales}) {
    MemDelete(static_cast<void*>(values->get()));
    *values = nullptr;
  }
}

}  // namespace title
