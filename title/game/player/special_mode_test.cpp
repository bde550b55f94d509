/*
 * Plays the special mode and the full-throttle shake frame by frame, with the button pressed on a
 * test pad. Its fixture sets up a flying player with a full gauge and fixed rates, so that the
 * number of frames to each change can be worked out. Fly runs the tasks first and then updates the
 * player.
 */
#include <gtest/gtest.h>

#include "title/engine/core/time_scale.h"
#include "title/game/player/player_test_util.h"

namespace title {
namespace {

class SpecialMode : public PlayerTest {
 protected:
  SpecialMode() {
    TimeScaleCreateTask();
    // Rewrites the flight's numbers and the mode, so the values for the tests have to follow it.
    PlayerStageSetup(player_);
    player_.mode = PlayerMode::Flies;
    player_.flight.modeRate = 0.5f;
    player_.flight.gaugeFill = 0.02f;
    player_.gauge = 1;
  }
  void Fly(int frames) {
    for (; frames > 0; --frames) {
      RunFrames(1);
      PlayerControlGate(player_);
      PlayerModeUpdate(player_);
    }
  }
};

TEST_F(SpecialMode, SlowsTheWorldDownUntilTheGaugeIsEmpty) {
  Hold(SDL_CONTROLLER_BUTTON_X);
  Fly(2);
  EXPECT_TRUE(PlayerIsSpecialMode());
  EXPECT_EQ(TimeScaleGet(), 0.5f);
  int frames = 2;
  for (; PlayerIsSpecialMode() && frames < 1000; ++frames) Fly(1);
  // A drain of 2 in 16 seconds empties a full gauge in 8, which is 480 frames.
  EXPECT_NEAR(frames, 480, 2);
  EXPECT_TRUE(PlayerSpecialModeChanged());
  Fly(2);
  EXPECT_EQ(TimeScaleGet(), 1);
  EXPECT_FALSE(PlayerIsSpecialMode()) << "the button is still held, but the gauge has to fill again";
}

TEST_F(SpecialMode, EndsWhenTheButtonIsReleasedButNotAtOnce) {
  Hold(SDL_CONTROLLER_BUTTON_X);
  Fly(1);
  Hold(SDL_CONTROLLER_BUTTON_X, false);
  PlayerAddGaugeBonus(0.05f);
  // The release counts once modeTime is above 60: 51 frames are too few, 66 are enough.
  Fly(50);
  EXPECT_TRUE(PlayerIsSpecialMode());
  const float gauge = player_.gauge;
  Fly(15);
  EXPECT_FALSE(PlayerIsSpecialMode());
  EXPECT_GT(player_.gauge, gauge) << "what he has earned meanwhile fills it";

  player_.gauge = 1;  // it counts once
  Hold(SDL_CONTROLLER_BUTTON_X);
  Fly(1);
  Hold(SDL_CONTROLLER_BUTTON_X, false);
  Fly(50);
  const float second = player_.gauge;
  Fly(15);
  EXPECT_FALSE(PlayerIsSpecialMode());
  EXPECT_LT(player_.gauge, second);
}

TEST_F(SpecialMode, WantsAFullGaugeWhichFillsInFlight) {
  // The missing 0.01 takes about 30 frames at 0.02 a second: 10 are too few, 40 enough.
  player_.gauge = 0.99f;
  Hold(SDL_CONTROLLER_BUTTON_X);
  Fly(10);
  EXPECT_FALSE(PlayerIsSpecialMode());
  Fly(30);
  EXPECT_TRUE(PlayerIsSpecialMode()) << "without a new press";
}

TEST_F(SpecialMode, FullThrottleShakesTheAircraft) {
  player_.throttle = 1;
  Fly(60);
  EXPECT_EQ(player_.shakeAmplitude, 1);
  player_.throttle = 0.9f;
  Fly(100);
  EXPECT_EQ(player_.shakeAmplitude, 0);
}

}  // namespace
}  // namespace title
