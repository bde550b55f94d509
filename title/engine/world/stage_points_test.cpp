/*
 * Runs the task on made-up definitions and checks the drift by each rule, with a player at rest,
 * and by the group that a stage gets. The fixture gives the last group to stage 19. Definitions,
 * movement and stage are global, so each new value needs a frame before it is read back.
 */
#include "title/engine/world/stage_points.h"

#include <gtest/gtest.h>

#include "title/engine/core/task_manager.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

constexpr Vec3 kMovement{3, 0.5f, -4};

class StagePointsTest : public testing::Test {
 protected:
  void SetUp() override {
    TaskSystemInit(nullptr, nullptr);
    BrmvCreateTask(0, 19);
    GameStateSetAnchor(kMovement);
    // Static, because its address is kept. Its flags are 0, so the first set of definitions holds.
    static const PlayerFlight plain{};
    PlayersSetFlights(plain, plain, 0);
  }
  // Uses point 1 of group 0, and runs a frame so that the update takes the definition up before
  // the read.
  static Vec3 PointOf(const StagePointDef& def) {
    stagePointDefs[0][0][1] = def;
    TaskRunFrame();
    return StagePointGetFor(1, 0);
  }
};

TEST_F(StagePointsTest, FollowTheirRules) {
  const StagePointDef moves{.scaleX = 2, .offsetY = 0.5f, .scaleZ = 1};
  // x is -2 * 3, y is (1 - 0.5) * 0.5 and z is -1 * -4.
  EXPECT_EQ(PointOf(moves), (Vec3{-6, 0.25f, 4}));
  StagePointDef limited = moves;
  limited.rule = uint32_t(StagePointRule::Limited);
  limited.limit = 3;
  // The movement is about 5.02 long and the drift 7.22. The difference of 2.2 is within a limit of
  // 3, but not of 1.
  EXPECT_EQ(PointOf(limited), (Vec3{-6, 0.25f, 4})) << "it isn't much faster than the player";
  limited.limit = 1;
  EXPECT_NEAR(Length(PointOf(limited)), 1, 1e-5f);
  const Vec3 circling = PointOf({.rule = uint32_t(StagePointRule::Circles), .radius = 10});
  EXPECT_NEAR(Length(circling), 10, 1e-5f);
  // Only a drift straight against the movement gives minus the product of both lengths.
  EXPECT_NEAR(Dot(circling, kMovement), -10 * Length(kMovement), 1e-4f);
  EXPECT_EQ(PointOf({.rule = 7, .scaleX = 1, .radius = 5}), Vec3{});
}

TEST_F(StagePointsTest, StandStillWithThePlayer) {
  GameStateSetAnchor({});
  for (const auto rule : {StagePointRule::Moves, StagePointRule::Limited, StagePointRule::Circles}) {
    // With a limit of -1 even equal speeds exceed it, so the Limited rule has to give a length to
    // a zero vector, which must stay zero.
    EXPECT_EQ(PointOf({.rule = uint32_t(rule), .scaleX = 1, .scaleZ = 1, .radius = 5, .limit = -1}), Vec3{});
  }
}

TEST_F(StagePointsTest, ComeFromTheGroupOfTheStage) {
  for (int group = 0; group < kStagePointGroups; ++group) {
    for (int special = 0; special < 2; ++special) {
      // The scale tells group and set apart: 1 to 3 in normal mode, 11 to 13 in special mode.
      stagePointDefs[group][special][0] = {.scaleX = float(1 + group + 10 * special), .offsetY = 1};
    }
  }
  stageKinds[9] = 1;
  const auto pointOf = [](int32_t stage) {
    GameStateSetStage(stage);
    TaskRunFrame();
    // Dividing the movement out leaves scaleX.
    return StagePointGet(0).x / -kMovement.x;
  };
  EXPECT_EQ(pointOf(6), 1);
  EXPECT_EQ(pointOf(9), 2);
  EXPECT_EQ(pointOf(19), 3);
  static const PlayerFlight inSpecialMode{.flags = kPlayerSpecialMode};
  PlayersSetFlights(inSpecialMode, inSpecialMode, 0);
  // Stage 9 has kind 1 and so group 1, whose special scale is 1 + 1 + 10.
  EXPECT_EQ(pointOf(9), 12);
}

}  // namespace
}  // namespace title
