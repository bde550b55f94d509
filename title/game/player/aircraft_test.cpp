/*
 * Runs the sample title until the flight and then checks the player's aircraft, partly by the
 * colors in the picture and partly by calling single steps on the current player's record. The
 * tests set the mode, shield or flags by hand to reach a state at once, then look at what a step
 * or some frames made of it. They cover the flight in and the special mode, damage, the loss of an
 * aircraft, moving parts and the shock wave.
 */
#include "title/game/actors/actor.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/options_record.h"
#include "title/game/weapons/shots.h"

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
    return picture.Count(400, 500, 880, 640, [](int red, int, int blue) { return blue > red + 60 && blue > 0x90; });
  }
  /// In the middle of the picture.
  static int CountFire(const Picture& picture) {
    return picture.Count(560, 380, 720, 520, [](int red, int green, int) { return red > 0xF0 && green > 0xE0; });
  }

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

  // The special mode is entered by a key press with the gauge filled.
  PlayerSetGauge(1);
  Press(SDL_SCANCODE_Q);
  RunFrames(20);
  const int surrounded = CountBlueLight(Look());
  EXPECT_GT(surrounded, 400);
  RunFrames(60);
  EXPECT_LT(CountBlueLight(Look()), surrounded / 2);
}

TEST_F(Aircraft, TakesAsMuchDamageAsThePlayerHasChosen) {
  const auto damage = [this](uint8_t option) {
    OptionsRecord record{};
    record.options[8] = option;
    OptSetRecord(record);
    // Each call starts from a full shield and without traces of the last hit or other shots, so
    // the difference comes from this one missile at his place.
    player_.shield = player_.shieldMax;
    player_.staggerFrames = player_.windowDamage = 0;
    Task22RemoveAll();
    Task22Spawn(
        {.kind = kShotEnemyMissile, .classes = kEnemyShot, .position = player_.position, .direction = {0, 0, 1}});
    PlayerHitUpdate(player_);
    player_.mode = PlayerMode::Flies;
    return player_.shieldMax - player_.shield;
  };
  const int usual = damage(0);
  // With 1 as the usual damage, the half would round down to 0 and couldn't be told from no
  // damage.
  EXPECT_GT(usual, 1);
  EXPECT_EQ(damage(1), usual / 2);
  EXPECT_EQ(damage(3), 0);
  OptSetRecord({});
}

TEST_F(Aircraft, IsFollowedByTheNextOne) {
  const struct {
    const char* what;
    bool keepsLife;
    int stock, left;
    PlayerMode mode;
  } cases[] = {{"two are left", false, 3, 2, PlayerMode::FliesIn},
               {"none is left", false, 1, 0, PlayerMode::IsLost},
               {"he keeps the last one", true, 1, 1, PlayerMode::FliesIn}};
  for (const auto& [what, keepsLife, stock, left, mode] : cases) {
    // The record is shared by the cases, so the flag is cleared as well as set.
    player_.flags = keepsLife ? player_.flags | kPlayerKeepsLife : player_.flags & ~kPlayerKeepsLife;
    player_.stock = stock;
    player_.shield = 0;
    player_.mode = PlayerMode::IsLost;
    PlayerMoveStep(player_);
    EXPECT_EQ(player_.stock, left) << what;
    EXPECT_EQ(player_.mode, mode) << what;
    EXPECT_EQ(player_.shield, left > 0 ? +player_.shieldMax : 0) << what;
  }
}

TEST_F(Aircraft, MovesItsRuddersAndBrakes) {
  const Actor& actor = *player_.actorHandle;
  const auto steer = [this](float lateral, float throttle) {
    // Both controls are set again before each of the 60 updates, which leaves the parts time to
    // reach their ends.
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
  player_.flags |= kPlayerShakeStarts;
  PlayerAttachedUpdate(player_);
  EXPECT_TRUE(player_.shakeObject);
  RunFrames(5);
  // Still there after five frames, so the wait below sees it end and not merely fail to appear.
  EXPECT_TRUE(player_.shakeObject);
  EXPECT_TRUE(RunUntil([this] { return !player_.shakeObject; }));
}

}  // namespace
}  // namespace title
