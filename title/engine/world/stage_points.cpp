/*
 * Works out in each task update how far every point of every group drifts, from the player's
 * movement and the definitions for the mode he is in. StagePointGet only reads the results, so a
 * new movement or mode shows after the next update. The stage itself is looked up at each read.
 */
#include "title/engine/world/stage_points.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

int32_t stageOfLastGroup = kNoOwnStage;
Vec3 points[kStagePointGroups][kStagePoints];

/// A vector without a length stays as it is.
Vec3 WithLength(const Vec3& way, float length) { return way == Vec3{} ? way : Vec3Normalize(way) * length; }

Vec3 PointOf(const StagePointDef& def, const Vec3& movement) {
  // offsetY is taken from 1 and y keeps its sign, so 0.5 leaves half of the vertical movement,
  // while positive scales turn x and z round.
  const Vec3 against{-def.scaleX * movement.x, (1 - def.offsetY) * movement.y, -def.scaleZ * movement.z};
  switch (StagePointRule(+def.rule)) {
    case StagePointRule::Moves:
      return against;
    case StagePointRule::Limited:
      // Compares speeds, not directions: 5 and 7 differ by 2, so a limit of 3 leaves the drift
      // alone, but a limit of 1 makes it 1 long.
      return std::abs(Length(movement) - Length(against)) > def.limit ? WithLength(against, def.limit) : against;
    case StagePointRule::Circles:
      // The negative length points it against the movement.
      return WithLength(movement, -def.radius);
  }
  return {};
}

void BrmvInit(void*) {
  for (auto& group : points) std::ranges::fill(group, Vec3{});
}

void BrmvUpdate(void*) {
  const Vec3 movement = GameStateGetAnchor();
  for (int group = 0; group < kStagePointGroups; ++group) {
    const auto& defs = stagePointDefs[group][PlayerIsSpecialMode()];
    for (int point = 0; point < kStagePoints; ++point) points[group][point] = PointOf(defs[point], movement);
  }
}

}  // namespace

void BrmvCreateTask(uint32_t runMode, int32_t ownStage) {
  stageOfLastGroup = ownStage;
  TaskRecord* const task = TaskCreateTagged(TaskTag("BRMV"), 0, TaskClass::Surroundings);
  TaskSetCallbacks(task, {.init = BrmvInit, .update = BrmvUpdate});
  TaskSetRunFlags(task, runMode);
}

Vec3 StagePointGet(int point) {
  // A stage's own group goes before its kind. kNoOwnStage matches none of the stages 0 to 37.
  if (GameStateGetStage() == stageOfLastGroup) return StagePointGetFor(point, kStagePointGroups - 1);
  return StagePointGetFor(point, GameStateGetStageByte() ? 1 : 0);
}
Vec3 StagePointGetFor(int point, int group) { return points[group][point]; }

}  // namespace title
