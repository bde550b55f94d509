/*
 * Drives a player through the control gate and the throttle update, frame by frame, with a
 * simulated controller. The tests check when a boost starts, runs out and may start again, that
 * only flight gives control, and how the hands-off time ends.
 */
#include <gtest/gtest.h>

#include "title/game/player/player_test_util.h"
#include "title/game/saves/options_record.h"

namespace title {
namespace {

class Throttle : public PlayerTest {
 protected:
  Throttle() {
    player_.flight.throttleRate = 0.05f;
    player_.mode = PlayerMode::Flies;
  }
  // The options outlive the fixture, so they are put back for the next test.
  ~Throttle() { OptSetRecord({}); }

  void Fly(int frames) {
    for (; frames > 0; --frames) {
      RunFrames(1);
      // The gate goes first, as it sets the flag without which the stick reads as zero.
      PlayerControlGate(player_);
      PlayerThrottleUpdate(player_);
    }
  }
  bool Boosts() const { return player_.flags & kPlayerBoosts; }
};

TEST_F(Throttle, ABoostLastsForAWhileAndIsLetGoBeforeTheNext) {
  Accelerate(0.8f);
  Fly(60);
  EXPECT_FALSE(Boosts());
  EXPECT_NEAR(player_.throttle, 0.4f, 0.01f);
  Accelerate(1);
  Fly(60);
  EXPECT_TRUE(Boosts());
  EXPECT_EQ(player_.throttle, 1);
  // Long enough for the boost to run out and for the throttle to sink from 1 to 0.45, which takes
  // 11 frames at this rate.
  Fly(360);
  EXPECT_FALSE(Boosts());
  EXPECT_LT(player_.throttle, 0.5f);
  // The stick is still pushed, so waiting alone brings no new boost.
  Fly(600);
  EXPECT_FALSE(Boosts());
  Accelerate(0.3f);
  // A single frame below 0.5 is enough to let go.
  Fly(1);
  Accelerate(1);
  Fly(1);
  EXPECT_TRUE(Boosts());
  Accelerate(0.3f);
  Fly(2);
  EXPECT_FALSE(Boosts());
}

TEST_F(Throttle, OnlyAPlayerInFlightSteers) {
  Accelerate(1);
  controller_.Move(SDL_CONTROLLER_AXIS_LEFTX, 32767);
  Fly(1);
  EXPECT_GT(player_.controlLateral, 0.9f);
  EXPECT_GT(player_.controlThird, 0.9f);
  player_.mode = PlayerMode::Falls;
  const float throttle = player_.throttle;
  Fly(10);
  EXPECT_EQ(player_.controlLateral, 0);
  EXPECT_EQ(player_.controlThird, 0);
  EXPECT_EQ(player_.throttle, throttle);
}

TEST_F(Throttle, HandsOffEndsWithTheFirstTouch) {
  player_.handsOffFrames = 20;
  Fly(10);
  EXPECT_TRUE(player_.flags & kPlayerHandsOff);
  Hold(SDL_CONTROLLER_BUTTON_B);
  Fly(1);
  EXPECT_FALSE(player_.flags & kPlayerHandsOff);
  Hold(SDL_CONTROLLER_BUTTON_B, false);
  // The touch has set the count to zero, so letting go doesn't bring the rest of it back.
  Fly(1);
  EXPECT_FALSE(player_.flags & kPlayerHandsOff);
}

}  // namespace
}  // namespace title
