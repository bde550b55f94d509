/*
 * Flies the aircraft in the sample title and checks the picture and the actor. The fixture plays
 * until the flight has begun; the tests then change the player's record directly and run whole
 * frames or single steps of the actor. Effects are recognised by counting pixels of a colour
 * within a rectangle.
 */
#include "title/player/player_steps.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/transform/actor.h"

namespace title {
namespace {

class Aircraft : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    RunFrames(60);
  }

  /// Over the water around the aircraft.
  static int CountBlueLight(const Picture& picture) {
    // Blue has to exceed red by more than 60, so white and grey pixels don't count, however
    // bright.
    return picture.Count(400, 500, 880, 640, [](int red, int, int blue) { return blue > red + 60 && blue > 0x90; });
  }
  /// In the middle of the picture.
  static int CountFire(const Picture& picture) {
    return picture.Count(560, 380, 720, 520, [](int red, int green, int) { return red > 0xF0 && green > 0xE0; });
  }

  // Bound before SetUp runs, so the current player has to stay the same during it.
  PlayerRecord& player_ = PlayerCurrent();
};

TEST_F(Aircraft, FliesInAndIsSurroundedByLightInTheSpecialMode) {
  player_.mode = PlayerMode::FliesIn;
  RunFrames(40);
  EXPECT_LT(CountFire(Look()), 50);
  RunFrames(90);
  const Picture inFlight = Look();
  EXPECT_GT(CountFire(inFlight), 200);
  EXPECT_LT(CountBlueLight(inFlight), 50);

  PlayerSetGauge(1);
  Press(SDL_SCANCODE_Q);
  RunFrames(20);
  EXPECT_GT(CountBlueLight(Look()), 400);
  RunFrames(60);
  EXPECT_LT(CountBlueLight(Look()), 50);
}

TEST_F(Aircraft, MovesItsRuddersAndBrakes) {
  const Actor& actor = *player_.actorHandle;
  // Steps the actor alone, without frames, so that no task overwrites the controls between the
  // steps.
  const auto steer = [this](float lateral, float throttle) {
    for (int frame = 0; frame < 60; ++frame) {
      player_.latControl = lateral;
      player_.throttle = player_.controlThird = throttle;
      PlayerAttachedUpdate(player_);
    }
  };
  steer(-1, 1);
  EXPECT_LT(actor.smoothedVector[1], -0.3f);
  EXPECT_EQ(actor.fadeValue, 0) << "the brakes are closed";
  steer(1, -1);
  EXPECT_GT(actor.smoothedVector[1], 0.3f);
  EXPECT_EQ(actor.fadeValue, 1);
}

TEST_F(Aircraft, ThrowsAShockWaveThatEnds) {
  // The flag asks for the wave, and a single step has to create it.
  player_.flags |= kPlayerShakeStarts;
  PlayerAttachedUpdate(player_);
  EXPECT_TRUE(player_.shakeObject);
  RunFrames(5);
  EXPECT_TRUE(player_.shakeObject);
  EXPECT_TRUE(RunUntil([this] { return !player_.shakeObject; }));
}

}  // namespace
}  // namespace title
