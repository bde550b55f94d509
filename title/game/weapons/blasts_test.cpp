/*
 * Blasts are spawned and queried on a bare task system, where the number of frames that are run
 * decides how far they have grown.
 */
#include "title/game/weapons/blasts.h"

#include <gtest/gtest.h>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"

namespace title {
namespace {

class SpheresTest : public testing::Test {
 protected:
  SpheresTest() {
    TaskSystemInit(nullptr, nullptr);
    TimeScaleCreateTask();
    SkwvCreate();
    TaskRunFrame();
  }
};

TEST_F(SpheresTest, GrowAndReachTheirGroupUntilTheyEnd) {
  ASSERT_TRUE(SkwvSpawn({.center = {0, 0, -100}, .group = 3, .player = 1, .size = 1}));
  ASSERT_TRUE(SkwvSpawn({.center = {0, 0, -100}, .group = 4, .player = 0, .size = 1}));
  // Its center is 20 away from the blasts and its own radius is 5, so a blast has to grow beyond
  // 15 to overlap it.
  const Sphere near{{0, 0, -80}, 5};
  EXPECT_FALSE(SkwvFindHit(near)) << "it hasn't grown";
  // Eleven updates of 1.5 make a radius of 16.5.
  for (int i = 0; i < 11; ++i) TaskRunFrame();
  EXPECT_EQ(SkwvFindHit(near), 1) << "the older one";
  EXPECT_EQ(SkwvFindHit(near, 4), 0);
  EXPECT_FALSE(SkwvFindHit(near, 5));
  EXPECT_FALSE(SkwvFindHit({{0, 0, -50}, 5}));
  for (int i = 0; i < 30; ++i) TaskRunFrame();
  EXPECT_FALSE(SkwvFindHit(near));
}

TEST_F(SpheresTest, ThereAre64) {
  const BlastParams blast{.size = 1};
  for (int i = 0; i < 64; ++i) ASSERT_TRUE(SkwvSpawn(blast));
  EXPECT_FALSE(SkwvSpawn(blast));
  // A blast of size 1 ends in its 40th update, so all records are free again by now.
  for (int i = 0; i < 41; ++i) TaskRunFrame();
  EXPECT_TRUE(SkwvSpawn(blast));
}

}  // namespace
}  // namespace title
