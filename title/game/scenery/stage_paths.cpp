/*
 * Finds the path of the stage that is nearest to a position at its depth, and the point where it
 * gets there. StageObjPlayerPass moves the position into the space of the paths, FindNearest
 * compares the paths that reach this depth, and FindDepth walks along one of them. The point then
 * goes back the same way, less what the player has travelled. All of it reads the work of the
 * stage objects' task and changes nothing there.
 */
#include "title/game/scenery/stage_paths.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/math/math.h"
#include "title/engine/world/motion.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/scenery/stage_objects.h"

namespace title {

const Static<StagePaths[kStageCount]> stagePaths{0x8253E3D0};

namespace {

const Constant<float> kRefinement{0x82008C14, 0.1f};  ///< of the steps; also how near is near enough
const Constant<float> kSmallestStep{0x820023C0, 0.01f};

const DataCheck kCheck{[] {
  for (StagePaths& paths : stagePaths) KeepCounted(paths.count, paths.motions);
}};

Vec3 PositionOf(const MotionCursor& path) { return MotionEvaluate(path).value_or(MotionPose{}).position; }

/// Where a path comes to a depth: first in long steps, then in shorter ones from the last point before it.
Vec3 FindDepth(MotionCursor& path, float depth) {
  // A tenth, cut to a whole number while it is above 1: an end of 250 gives steps of 25, 2 and
  // 0.2.
  const auto shorter = [](float step) {
    return step * kRefinement > 1 ? std::floor(step * kRefinement) : step * kRefinement;
  };
  float time = 0;
  Vec3 before;
  for (float step = shorter(MotionGetEnd(path));; step = shorter(step)) {
    MotionSetTime(path, time);
    Vec3 point = before = PositionOf(path);
    while (point.z > depth && !MotionIsAtEnd(path)) {
      // Taken before the advance, so the next, shorter round starts again from the last point that
      // has not passed the depth.
      time = MotionGetTime(path);
      before = point;
      MotionAdvance(path, step);
      point = PositionOf(path);
    }
    if (std::abs(before.z - depth) <= kRefinement) return before;
    if (std::abs(point.z - depth) <= kRefinement) return point;
    // The steps can't get finer, so the last point before the depth has to do.
    if (step * kRefinement < kSmallestStep) return before;
  }
}

struct PathPoint {
  int32_t path = -1;
  Vec3 point;
};
PathPoint FindNearest(int32_t stage, const Vec3& position, int32_t wanted) {
  PathPoint nearest;
  if (!GameStateGetStageByte(stage)) return nearest;
  float least = std::numeric_limits<float>::max();
  for (int32_t i = 0; i < stagePaths[stage].count; ++i) {
    if (wanted >= 0 && i != wanted) continue;
    MotionCursor path;
    MotionStart(path, stagePaths[stage].motions[i]);
    // Compares the ends in either order and includes them: a path from -500 to -2000 counts at
    // -2000, not at -2001.
    const auto ends = MotionGetVectorsAB(path);
    if (!ends || position.z < std::min(ends->start.z, ends->end.z) ||
        position.z > std::max(ends->start.z, ends->end.z)) {
      continue;
    }
    const Vec3 point = FindDepth(path, position.z);
    const float distance = VecDistanceSq(position, point);
    // Squared distances are enough to compare. Of two equally near paths the later one wins.
    if (distance > least) continue;
    least = distance;
    nearest = {i, point};
  }
  return nearest;
}

}  // namespace

int32_t StageObjPlayerPass(const Vec3& position, int32_t path, Vec3* point) {
  const auto* work = TaskFindWork<StageObjMgrWork>(TaskId::StageObjects);
  if (!work || !(work->slots[kCurrentSet].flags & kSetUpdates)) return -1;
  const StageObjSetSlot& set = work->slots[kCurrentSet];
  // Player column 3, path column 1 and a width of 60 give 120. Rows run along -z, so their
  // difference is taken the other way round.
  const Vec3 cells{static_cast<float>(set.playerColumn - set.pathColumn) * set.cellWidth, 0,
                   static_cast<float>(set.pathRow - set.playerRow) * set.cellDepth};
  const Vec3 offset = set.pathOffset + cells;
  const PathPoint found = FindNearest(work->stage, position + offset, path);
  // The point is left alone when no path is found.
  if (found.path >= 0 && point) *point = found.point - (set.travelled + offset);
  return found.path;
}

}  // namespace title
