/*
 * Checks how an aircraft comes into play, calling the step functions directly instead of running
 * the game's frames. The fixture puts the player at the start of the approach with the throttle at
 * its slow end; the tests then step until the mode changes. The last one begins earlier, while a
 * lost aircraft is away.
 */
#include <gtest/gtest.h>

#include "title/game/player/player_test_util.h"
#include "title/game/scenery/stage_paths_test_util.h"

namespace title {
namespace {

class EntryFlight : public PlayerTest {
 protected:
  EntryFlight() {
    PlayerStageSetup(player_);
    player_.mode = PlayerMode::FliesIn;
    player_.modeTimer = 0;
    player_.position = {0, player_.flight.reference, 0};
    player_.throttle = -1;
  }
  int FlyIn() {
    int frames = 0;
    // The limit of 1000 ends the loop if the mode doesn't change, and the count then shows it.
    for (; player_.mode == PlayerMode::FliesIn && frames < 1000; ++frames) PlayerEntryStep(player_);
    return frames;
  }
};

TEST_F(EntryFlight, ComesFromBehindTheCameraAndEndsInFlight) {
  PlayerEntryStep(player_);
  EXPECT_GT(player_.drawPosition.z, 20);
  EXPECT_GT(player_.drawPosition.y, player_.position.y + 20);
  // With the single step above, the approach takes 120 frames.
  EXPECT_EQ(FlyIn(), 119);
  EXPECT_EQ(player_.mode, PlayerMode::Flies);
  EXPECT_NEAR(player_.drawPosition.y, player_.position.y, 1e-3);
  EXPECT_NEAR(player_.throttle, 0, 1e-3);
  EXPECT_NEAR(player_.move.z, -player_.flight.cruiseSpeed, 1e-3);
  EXPECT_GT(player_.handsOffFrames, 0);
}

TEST_F(EntryFlight, ClimbsToTheLowestHeight) {
  player_.position.y = player_.flight.floor - 2 * player_.flight.limitBand;
  PlayerEntryStep(player_);
  // It climbs gradually: it starts two bands below the floor, and one step must leave it more than
  // one band below.
  EXPECT_LT(player_.position.y, player_.flight.floor - player_.flight.limitBand);
  EXPECT_LT(player_.move.z, 0);
  FlyIn();
  EXPECT_EQ(player_.position.y, player_.flight.floor);
}

TEST_F(EntryFlight, FollowsThePathOfTheStage) {
  TestPaths paths({TestPaths::Line{{0, 80, 10}, {1000, 80, -2000}}});
  while (player_.mode == PlayerMode::FliesIn) {
    PlayerEntryStep(player_);
    player_.travelled.x += player_.move.x;
    player_.travelled.z += player_.move.z;
    paths.Scroll({player_.travelled.x, 0, player_.travelled.z});
  }
  EXPECT_LT(player_.travelled.z, -200);
  // The line goes 1000 aside for 2010 ahead, so x is about half of -z. At z = -200 it lies at
  // 104.5, within 6 of 100.
  EXPECT_NEAR(player_.travelled.x, -0.5f * player_.travelled.z, 6);
  EXPECT_NEAR(player_.position.y, 80, 0.1f);
  EXPECT_LT(player_.attitude.z, -0.1f) << "it leans to the right";
}

TEST_F(EntryFlight, ALostAircraftStaysAwayUntilItHasAShield) {
  player_.mode = PlayerMode::Returns;
  player_.shield = 0;
  for (int frame = 0; frame < 600; ++frame) PlayerRecoveryStep(player_);
  EXPECT_EQ(player_.mode, PlayerMode::Returns);
  EXPECT_TRUE(player_.flags & kPlayerHidden);
  EXPECT_NEAR(player_.move.z, -player_.flight.slowSpeed, 1e-3);
  // 600 steps without this flag changed nothing; with it, a single step starts the approach and
  // gives a shield.
  GameStateSetFlag30Value();
  PlayerRecoveryStep(player_);
  EXPECT_EQ(player_.mode, PlayerMode::FliesIn);
  EXPECT_GT(player_.shield, 0);
}

}  // namespace
}  // namespace title
