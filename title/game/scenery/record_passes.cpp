/*
 * Works on the records of one slot: gives them their matrices, fades their rows, keeps their parts
 * going and hides cells out of view. StageObjPlaceRecords comes first, because parts and culling
 * read the matrices it writes, and because it makes all active records visible again before
 * StageObjCullRecords hides some. StageObjRowFades goes before StageObjPartPass, which hands the
 * levels on to the parts. StageObjInitFadeFar supplies the distance at which the first fade ends.
 */
#include "title/game/scenery/record_passes.h"

#include <algorithm>

#include "title/engine/core/time_scale.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

const Constant<float> kHalf{0x820250B8, 0.5f};
const Constant<double> kHalfCell{0x82003070, 0.5};
const Constant<float> kNearestFadeFar{0x82024FA4, -0.01f};  // distances ahead are negative
const Constant<float> kSecondTransitionScale{0x82009944, 0.85f};

/// The space above and below a cell, which the current view may show a part of.
class CellSight {
 public:
  /// `matrix` places one of the slot's records.
  CellSight(const StageObjSetSlot& slot, const Matrix& matrix) {
    const Matrix& view = view_.viewMatrix;
    // Half the edges of a box around the record's place. Upwards and downwards it reaches a whole
    // cell width.
    const float sizes[] = {kHalf * slot.cellWidth, slot.cellWidth, kHalf * slot.cellDepth};  // no mountain is higher
    for (int axis = 0; axis < 3; ++axis) {
      const Vec3 edge = view.TransformVector(matrix.Column(axis) * sizes[axis]);
      depth_ += std::abs(edge.z);
      // The absolute values of the three half edges add up to the box's farthest reach in one
      // direction: shares of 3, -4 and 0 give 7. The box's position doesn't enter, so one sum
      // serves all cells of the slot.
      for (int side = 0; side < 4; ++side) reach_[side] += std::abs(Dot(view_.sidePlanes[side], edge));
    }
  }

  bool Shows(const Vec3& cell) const {
    const Vec3 place = view_.viewMatrix.TransformPoint(cell);
    // Ahead is negative z. With a near clip of 10, a depth of 50 and a middle at 45, the farthest
    // point is at -5, still short of -10, so the cell is hidden.
    if (place.z - depth_ > -view_.nearClip || place.z + depth_ < -view_.farClip) return false;
    for (int side = 0; side < 4; ++side) {
      // Hidden only if the whole box is outside one plane. A box near a corner of the view may
      // count as shown although nothing of it is seen, but no visible one is lost.
      if (Dot(view_.sidePlanes[side], place) < -reach_[side]) return false;
    }
    return true;
  }

 private:
  const ViewRecord& view_ = ViewCurrent();
  float depth_ = 0, reach_[4] = {};  ///< from the cell's middle
};

float StageObjFadeFactor(const StageObjSetSlot& slot, int32_t row, const StageObjFade& fade) {
  // With the player in row 2, cells 100 deep, no scaling and no scroll, row 5 is 300 away. A fade
  // from 200 to 400 then gives 1 - 100 / 200 = 0.5.
  const float distance = std::abs((slot.playerRow - row) * (slot.cellDepth * slot.scale.z) - slot.scroll.z);
  const float near = std::abs(fade.near), far = std::abs(fade.far);
  // Equal distances would mean a division by zero; such a fade leaves the rows opaque.
  if (distance < near || IsNearZero(near - far)) return 1;
  return Saturate(1 - (distance - near) / (far - near));
}

void StageObjRecordPartsUpdate(StageObjRecord& record, StageObjSetSlot& slot) {
  if (!record.parts) return;
  // Once per record and before its parts, so that all of them see the same time.
  record.partClock += TimeScaleGet();
  // The second fade goes before the first when it is on.
  const float level = record.rowFades[slot.fades[1].isOn ? 1 : 0];
  for (int32_t i = 0; i < record.parts->count; ++i) {
    const StageObjPart part{record.parts->parts[i], record, slot, level};
    const StageObjPartKind& kind = StageObjPartKindOf(part.entry);
    Ptr<DisplayObject>& object = record.partObjects[i];
    if (!object && kind.create) {
      // The new object already has this frame's matrix and level, so its update waits for the next
      // frame. If creation returned null, it is tried again then.
      object = kind.create(part);
      continue;
    }
    // Kinds without a create function, such as the group of lights, get an empty object here.
    if (kind.update) kind.update(part, object);
    ObjectSetSuspended(object, false);
  }
}

}  // namespace

void StageObjPlaceRecords(StageObjSetSlot& slot) {
  MatrixPush();
  MatrixTranslate(slot.translation);
  MatrixTranslate(slot.secondTranslation);
  MatrixScale(slot.scale);
  // Taken with the slot's moves and scale on top of what the stack held. The pop then leaves the
  // stack as it was.
  const Matrix place = MatrixStore();
  MatrixPop();
  const float scale = slot.flags & kSetSecondTransition ? +kSecondTransitionScale : 1;
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t column, int32_t row) {
    record.isVisible = true;
    record.matrix = place;
    // Rows run towards negative z: row 3 of cells 100 deep lies at -300 before the slot's scale.
    MatrixApplyTranslate(record.matrix, {column * slot.cellWidth, 0, -row * slot.cellDepth});
    // Comes after the translation, so the cells keep their distances and only what stands in them
    // shrinks.
    if (scale != 1) MatrixApplyScale(record.matrix, {scale, 1, scale});
  });
}

void StageObjCullRecords(StageObjSetSlot& slot) {
  if (slot.flags & kSetCovers || Task39HasTarget()) return;
  // The first record stands for all, as their matrices differ only in translation.
  const CellSight sight(slot, slot.records[0][0].matrix);
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&sight](StageObjRecord& record, int32_t, int32_t) {
    record.isVisible = sight.Shows(record.matrix.Translation());
  });
}

void StageObjRowFades(StageObjSetSlot& slot) {
  for (int32_t row = 0; row < slot.activeRows; ++row) {
    for (int i = 0; i < 2; ++i) {
      const float level = slot.fades[i].isOn ? StageObjFadeFactor(slot, row, slot.fades[i]) : 1;
      for (int32_t column = 0; column < slot.activeColumns; ++column) {
        slot.records[column][row].rowFades[i] = level;
      }
    }
  }
}

void StageObjPartPass(StageObjSetSlot& slot) {
  // Goes over all records, not just the active ones. The second pass wakes the parts of active
  // records again, so those outside keep their objects but stay suspended. The order of the two
  // passes matters.
  ForEachRecord(slot, slot.columns, slot.rows, [](StageObjRecord& record, int32_t, int32_t) {
    if (!record.parts) return;
    for (int32_t i = 0; i < record.parts->count; ++i) ObjectSetSuspended(record.partObjects[i], true);
  });
  ForEachRecord(slot, slot.activeColumns, slot.activeRows,
                [&slot](StageObjRecord& record, int32_t, int32_t) { StageObjRecordPartsUpdate(record, slot); });
}

void StageObjInitFadeFar(StageObjSetSlot& slot) {
  StageObjFade& fade = slot.fades[0];
  if (fade.isOn && fade.far < kNearestFadeFar) return;
  const float depth = slot.cellDepth * slot.scale.z;
  const float lastRow = (slot.playerRow - slot.activeRows) * depth;
  // Distances are negative, so max picks the nearer one. With the player in row 1, 9 active rows,
  // a depth of 100 and a far clip of 1000 it is -800, and half a cell less makes -750. A far clip
  // of 600 gives -550.
  fade.far = std::max(lastRow, -ViewGetClipRange().far) + kHalfCell * depth;
}

}  // namespace title
