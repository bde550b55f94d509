/*
 * Checks how the game state treats levels out of range and reports for the wrong step, and how
 * poses and drift follow from the player's position, angles and anchor. The tests share global
 * state, so each resets it first.
 */
#include "title/game/session/game_state.h"

#include <gtest/gtest.h>

#include <numbers>

#include "title/engine/world/stage_place.h"
#include "title/game/session/game_state_record.h"

namespace title {
namespace {

TEST(GameState, TakesOddValues) {
  GameStateReset();
  GameStateSetStage(19);
  stageKinds[19] = 2;
  stageKinds[37] = 1;
  const auto levelAfter = [](int32_t level) {
    GameStateSetLevel(level);
    return GameStateGetLevel();
  };
  const auto doneAfter = [](FlowStep requested, FlowStep reported) {
    // Assigning the whole record zeroes doneCount, so each case counts from 0. A request for
    // kStepContinue then makes a report for kStepPlay come too late.
    gameState = {.step = kStepPlay, .requestedStep = kStepPlay};
    GameStateRequestStep(requested);
    GameStateCountIfRequested(reported);
    return gameState.doneCount;
  };
  const struct {
    const char* what;
    int32_t value, expected;
  } cases[] = {
      {"a level below 0", levelAfter(-3), 0},
      {"a level", levelAfter(5), 5},
      {"a level above 6", levelAfter(9), 6},
      {"the kind of a stage", GameStateGetStageByte(37), 1},
      {"the kind of the current stage", GameStateGetStageByte(kCurrentStage), 1},
      {"the kind of no stage, below", GameStateGetStageByte(-2), 0},
      {"the kind of no stage, above", GameStateGetStageByte(38), 0},
      {"a report for the current step", doneAfter(kStepPlay, kStepPlay), 1},
      {"a report for another step", doneAfter(kStepPlay, kStepContinue), 0},
      {"a report for a step that was left", doneAfter(kStepContinue, kStepPlay), 0},
  };
  for (const auto& [what, value, expected] : cases) EXPECT_EQ(value, expected) << what;
}

void ExpectNear(const Vec3& actual, const Vec3& expected) {
  for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(actual[axis], expected[axis], 1e-4) << axis;
}

TEST(GameState, PlacesWhatMovesWithThePlayer) {
  GameStateReset();
  GameStateSetPosition({10, 20, 30});
  ExpectNear(GameStatePoseMatrix().TransformPoint({0, 0, -1}), {10, 20, 29});
  // New angles take effect only with GameStateUpdatePose, so the check right after this still
  // expects the old direction.
  GameStateSetAngles({1, std::numbers::pi_v<float> / 2, 1});
  ExpectNear(GameStatePoseMatrix().TransformPoint({0, 0, -1}), {10, 20, 29});
  GameStateUpdatePose();
  // The quarter turn swings the point one ahead from -z to -x: x is 10 - 1 = 9, and z is back at
  // 30.
  ExpectNear(GameStatePoseMatrix().TransformPoint({0, 0, -1}), {9, 20, 30});
  ExpectNear(GameStateInverseMatrix().TransformPoint({9, 20, 30}), {0, 0, -1});
}

TEST(GameState, DebrisDriftsWithThePlayerUnlessItIsFarAhead) {
  GameStateReset();
  GameStateSetAnchor({0, 0, -4});
  // The results are shifts along z, not places: negative close by, fading to 0 far ahead. A point
  // behind gets the same shift as a near one.
  const float near = GameStateSpawnPosition({0, 0, -100}).z, behind = GameStateSpawnPosition({0, 0, 1000}).z;
  const float farther = GameStateSpawnPosition({0, 0, -1500}).z, far = GameStateSpawnPosition({0, 0, -9000}).z;
  EXPECT_LT(near, farther);
  EXPECT_LT(farther, far);
  EXPECT_EQ(far, 0);
  EXPECT_EQ(behind, near);
  // Even with an anchor 4000 away, the shift stays shorter than 10.
  GameStateSetAnchor({0, 0, -4000});
  EXPECT_LT(Length(GameStateSpawnPosition({})), 10);
}

}  // namespace
}  // namespace title
