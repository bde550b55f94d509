/*
 * Prepares the records of a stage object set for a frame: lays the active ones out as a grid,
 * hides those out of view, gives rows their fade levels and updates the objects of the records'
 * parts. The placing pass has to come before the culling pass, which takes the corners from its
 * matrices and relies on its reset of isVisible. The row fades have to be written before the part
 * pass hands them on.
 */
#include "title/stageobjects/record_passes.h"

#include <algorithm>
#include <array>

#include "title/core/math.h"
#include "title/core/projection.h"
#include "title/models/display_object.h"
#include "title/module/scene_player.h"
#include "title/stageobjects/set_kinds.h"
#include "title/stagestate/view.h"
#include "title/tasks/display.h"
#include "title/tasks/time_scale.h"
#include "title/transform/matrix.h"
#include "title/transform/matrix_stack.h"

namespace title {
namespace {

const Constant<float> kHalf{0x820250B8, 0.5f};
const Constant<double> kHalfCell{0x82003070, 0.5};
const Constant<float> kNearestFadeFar{0x82024FA4, -0.01f};  // distances ahead are negative
const Constant<float> kSecondTransitionScale{0x82009944, 0.85f};

/// A point seen from above.
struct GroundPoint {
  float x, z;

  explicit GroundPoint(const Vec3& point) : x(point.x), z(point.z) {}
  GroundPoint(float x, float z) : x(x), z(z) {}
  GroundPoint operator-(const GroundPoint& b) const { return {x - b.x, z - b.z}; }
};
float Cross(const GroundPoint& a, const GroundPoint& b) { return a.x * b.z - a.z * b.x; }

struct GroundLine {
  GroundPoint from, to;

  /// Whether the points lie on one side of the line through it.
  bool HasOnOneSide(const GroundPoint& a, const GroundPoint& b) const {
    // A positive product means equal signs. For a line from (0, 0) to (2, 0), the points (1, 1)
    // and (1, -1) give 2 and -2, so the product is -4 and they lie on different sides. A point on
    // the line gives 0, so touching counts as meeting.
    return Cross(from - a, to - a) * Cross(from - b, to - b) > 0;
  }
};
bool Meet(const GroundLine& a, const GroundLine& b) {
  return !a.HasOnOneSide(b.from, b.to) && !b.HasOnOneSide(a.from, a.to);
}

/// What the current view shows.
class Sight {
 public:
  /// A cell is seen when one of its corners is, or when an edge of the picture crosses it.
  bool Shows(const std::array<Vec3, 4>& corners) const {
    const auto isSeen = [](const Vec3& corner) { return ViewSphereVisible(ViewTransformPoint(corner), 0); };
    if (std::ranges::any_of(corners, isSeen)) return true;
    // A cell wider than the picture can have its corners out of sight and still fill it, so its
    // sides are tested, too.
    for (size_t i = 0; i < corners.size(); ++i) {
      const GroundLine side{GroundPoint(corners[i]), GroundPoint(corners[(i + 1) % corners.size()])};
      if (std::ranges::any_of(edges_, [&side](const GroundLine& edge) { return Meet(side, edge); })) return true;
    }
    return false;
  }

 private:
  /// Of the picture, which reaches from -1 to 1, at the farthest depth.
  static GroundLine LineToCorner(float x, float y) {
    const Vec3 corner{x * kHalf * DisplayGetWidth(), y * kHalf * DisplayGetHeight(), -ViewGetClipRange().far};
    return {GroundPoint(ViewGetPosition()), GroundPoint(ViewUnprojectPoint(corner))};
  }

  // Taken from the view when the Sight is made, so one must not be kept after the camera moves.
  const GroundLine edges_[4] = {LineToCorner(-1, 1), LineToCorner(1, 1), LineToCorner(1, -1), LineToCorner(-1, -1)};
};

float StageObjFadeFactor(const StageObjSetSlot& slot, int32_t row, const StageObjFade& fade) {
  const float distance = std::abs((slot.playerRow - row) * (slot.cellDepth * slot.scale.z) - slot.scroll.z);
  const float near = std::abs(fade.near), far = std::abs(fade.far);
  // With near 100 and far 300, a distance of 150 gives 1 - 50 / 200 = 0.75. Equal distances would
  // divide by zero, so they mean no fade.
  if (distance < near || IsNearZero(near - far)) return 1;
  return Saturate(1 - (distance - near) / (far - near));
}

void StageObjRecordPartsUpdate(StageObjRecord& record, StageObjSetSlot& slot) {
  if (!record.parts) return;
  record.partClock += TimeScaleGet();
  const float level = record.rowFades[slot.fades[1].isOn ? 1 : 0];
  for (int32_t i = 0; i < record.parts->count; ++i) {
    const StageObjPart part{record.parts->parts[i], record, slot, level};
    const StageObjPartKind& kind = stageObjPartKinds[part.entry.kind];
    Ptr<DisplayObject>& object = record.partObjects[i];
    // A new object gets its first update in the next pass. If none came of it, the next pass tries
    // again.
    if (!object && kind.create) {
      object = kind.create(part);
      continue;
    }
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
  const Matrix place = MatrixStore();
  MatrixPop();
  const float scale = slot.flags & kSetSecondTransition ? +kSecondTransitionScale : 1;
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t column, int32_t row) {
    record.isVisible = true;
    record.matrix = place;
    // Rows run away along negative z: row 3 with a depth of 100 is at -300, before the scale of
    // the slot.
    MatrixApplyTranslate(record.matrix, {column * slot.cellWidth, 0, -row * slot.cellDepth});
    if (scale != 1) MatrixApplyScale(record.matrix, {scale, 1, scale});
  });
}

void StageObjCullRecords(StageObjSetSlot& slot) {
  if (slot.flags & kSetCovers || Task39HasTarget()) return;
  const Sight sight;
  const float x = kHalf * slot.cellWidth, z = kHalf * slot.cellDepth;
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t, int32_t) {
    const Vec3 middle = record.matrix.Translation(), right = record.matrix.Column(0) * x,
               back = record.matrix.Column(2) * z;
    // The corners go around the cell, since Shows joins each one to the next. Another order would
    // test diagonals instead of sides.
    record.isVisible =
        sight.Shows({middle - right - back, middle + right - back, middle + right + back, middle - right + back});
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
  // Suspends parts over the whole grid, not just its active area, so that those of records that
  // have dropped out of it stay suspended. The second loop wakes the others.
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
  // Distances ahead are negative, so max takes the nearer limit: with the last row at -800, a clip
  // range of 600 and a depth of 100, far becomes -600 - 50 = -650.
  fade.far = std::max(lastRow, -ViewGetClipRange().far) - kHalfCell * depth;
}

}  // namespace title
