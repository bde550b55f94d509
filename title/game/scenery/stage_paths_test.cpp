/*
 * Asks StageObjPlayerPass for the nearer of two straight paths at several depths, first from the
 * start of the stage and then after the scenery has scrolled.
 */
#include <gtest/gtest.h>

#include "title/game/scenery/stage_objects.h"
#include "title/game/scenery/stage_paths_test_util.h"

namespace title {
namespace {

TEST(StagePaths, TheNearestOneAtItsDepthLeadsTheWay) {
  TaskSystemInit(nullptr, nullptr);
  EXPECT_EQ(StageObjPlayerPass({0, 0, -10}), -1) << "without a stage";
  TestPaths paths({{{0, 50, 0}, {100, 50, -1000}}, {{300, 0, -500}, {300, 90, -2000}}});
  struct Case {
    Vec3 position;
    int32_t wanted, path;
    Vec3 point;
  };
  // Stays in the point when no path is found, which shows that it wasn't written.
  constexpr float kFar = 1e9f;
  // The first path gains 100 in x over a depth of 1000, so it is at 25 at -250. The second rises
  // 90 over 1500 and is at 6 after 100.
  for (const auto& [position, wanted, path, point] : {
           Case{{0, 0, -250}, kAnyPath, 0, {25, 50, -250}},
           Case{{0, 0, -600}, kAnyPath, 0, {60, 50, -600}},
           Case{{290, 0, -600}, kAnyPath, 1, {300, 6, -600}},
           Case{{290, 0, -600}, 0, 0, {60, 50, -600}},
           Case{{290, 0, -1250}, kAnyPath, 1, {300, 45, -1250}},
           Case{{290, 0, -1250}, 0, -1, {kFar, kFar, kFar}},
           Case{{0, 0, -2000}, kAnyPath, 1, {300, 90, -2000}},
           Case{{0, 0, -2001}, kAnyPath, -1, {kFar, kFar, kFar}},
           Case{{0, 0, -10}, 7, -1, {kFar, kFar, kFar}},
       }) {
    SCOPED_TRACE(position.z);
    paths.Scroll({});
    Vec3 found{kFar, kFar, kFar};
    EXPECT_EQ(StageObjPlayerPass(position, wanted, &found), path);
    for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(found[axis], point[axis], 0.2f);

    // Only the scenery moves, not the position asked for: 300 - 290 leaves 10.
    paths.Scroll(position);
    EXPECT_EQ(StageObjPlayerPass(position, wanted, &found), path);
    EXPECT_NEAR(found.x, path < 0 ? kFar : point.x - position.x, 0.2f) << "seen from the player";
  }
  TaskDestroyAll();
}

}  // namespace
}  // namespace title
