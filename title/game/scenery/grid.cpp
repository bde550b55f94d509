/*
 * Lets a fixed grid of records pass under the player without end. Travel is added to a slot's
 * scroll, a scroll of more than half a cell becomes a shift of one cell, and the shift moves the
 * records around the grid. The calls have to come in that order, since the grid reads the shifts
 * that the wrap has left in the slot. Records near the player also lend their collision meshes to
 * the world.
 */
#include "title/game/scenery/grid.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/player_flight.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/scenery/stage_objects.h"

namespace title {
namespace {

const Constant<double> kHalfCell{0x82003070, 0.5};

/// One set begins with rows that are left out as soon as they lie behind the player.
int32_t ScrolledRows(const StageObjSetSlot& slot) {
  // With 16 rows and the slot at row 5, 16 - 4 = 12 rows still move. The clamp keeps the result
  // usable as a row count of the grid.
  constexpr int32_t kBeginningRows = 11;
  if (slot.entry->data != fadeRampCells.begin()) return slot.rows;
  return std::clamp<int32_t>(slot.rows - std::min(slot.row - 1, kBeginningRows), 0, kGridSize);
}

/// Moves a line of cells by one. The cell that falls out comes in at the other end, to be filled anew.
template <class RecordAt>
void MoveCells(int32_t count, int32_t shift, const RecordAt& recordAt) {
  if (count < 2 || shift == 0) return;
  // A negative shift counts the cells from the other end, so one loop serves both directions. Only
  // the sign of the shift matters here.
  const auto at = [&](int32_t i) -> StageObjRecord& { return recordAt(shift > 0 ? i : count - 1 - i); };
  const StageObjRecord first = at(0);
  for (int32_t i = 1; i < count; ++i) at(i - 1) = at(i);
  StageObjRecord& last = at(count - 1);
  last = first;
  last.hasEntered = true;
  StageObjRecordRelease(last);
}

/// 1 or -1 when `scroll` has left the cell, and is taken back by one.
int32_t Wrap(f32& scroll, float size) {
  // Without this a size of 0 would report a cell for any scroll and take nothing back, and the
  // loop in StageObjScrollByPlayer would not end.
  if (!(size > 0)) return 0;
  // With a size of 20, a scroll of 13 gives 1 and leaves -7. One call takes back one cell at most.
  const int32_t cells = scroll > kHalfCell * size ? 1 : scroll < -kHalfCell * size ? -1 : 0;
  scroll -= cells * size;
  return cells;
}

}  // namespace

void StageObjScroll(StageObjSetSlot& slot, const Vec3& way) {
  const auto [sine, cosine] = SinCos(slot.heading);
  const Vec3 wayInSet{cosine * way.x - sine * way.z, 0, sine * way.x + cosine * way.z};
  slot.scroll += wayInSet;
  slot.travelled += wayInSet;
}

void StageObjWrapScroll(StageObjSetSlot& slot) {
  // Ahead is negative z, hence the sign: flying forward makes the row shift positive.
  slot.rowShift = -Wrap(slot.scroll.z, slot.cellDepth * slot.scale.z);
  slot.columnShift = Wrap(slot.scroll.x, slot.cellWidth * slot.scale.x);
  slot.row += slot.rowShift;
  slot.column += slot.columnShift;
  // In a set that ends, rows left behind are not replaced by new active ones, until none remain.
  if (slot.rowShift > 0 && slot.flags & kSetEnds) {
    slot.activeRows = std::max(slot.activeRows - slot.rowShift, 0);
    if (slot.activeRows == 0) slot.flags |= kSetUsedUp;
  }
}

bool StageObjGridScroll(StageObjSetSlot& slot) {
  if (slot.columnShift == 0 && slot.rowShift == 0) return false;
  const int32_t columns = slot.columns, rows = ScrolledRows(slot);
  ForEachRecord(slot, columns, rows, [](StageObjRecord& record, int32_t, int32_t) { record.hasEntered = false; });
  for (int32_t row = 0; row < rows; ++row) {
    MoveCells(columns, slot.columnShift, [&](int32_t column) -> StageObjRecord& { return slot.records[column][row]; });
  }
  for (int32_t column = 0; column < columns; ++column) {
    MoveCells(rows, slot.rowShift, [&](int32_t row) -> StageObjRecord& { return slot.records[column][row]; });
  }
  return true;
}

void StageObjScrollByPlayer() {
  auto* const work = TaskFindWork<StageObjMgrWork>(TaskId::StageObjects);
  if (!work) return;
  StageObjSetSlot& suspended = work->slots[kSuspendedSet];
  StageObjSetSlot& slot = suspended.flags & kSetRunning ? suspended : work->slots[kCurrentSet];
  StageObjScroll(slot, PlayerGetTravel());
  // A long way may cross several cells, but each wrap yields one, so both steps repeat until no
  // shift is left.
  do {
    StageObjWrapScroll(slot);
  } while (StageObjGridScroll(slot));
}

void StageObjCollideWindow(const StageObjSetSlot& slot) {
  const int32_t firstColumn = std::max(slot.playerColumn - (slot.solidColumns - 1), 0);
  const int32_t lastColumn = std::min(slot.playerColumn + (slot.solidColumns - 1), kGridSize - 1);
  // The plus makes a plain integer of the field, so that std::max gets two arguments of one type.
  // Rows behind the player are left out, while columns reach to both sides.
  const int32_t firstRow = std::max(+slot.playerRow, 0);
  const int32_t lastRow = std::min(slot.playerRow + (slot.solidRows - 1), kGridSize - 1);
  for (int32_t row = firstRow; row <= lastRow; ++row) {
    for (int32_t column = firstColumn; column <= lastColumn; ++column) {
      const StageObjRecord& record = slot.records[column][row];
      if (!record.collision) continue;
      if (const int32_t mesh = CollideMeshAdd(record.collision, kCollideScenery, true)) {
        CollideMeshSetMatrix(mesh, record.matrix);
      }
    }
  }
}

}  // namespace title
