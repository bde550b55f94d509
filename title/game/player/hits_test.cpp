/*
 * Checks what hits do to the player's record, mostly by calling PlayerHitUpdate directly with a
 * state set by hand. The fixture puts a flying aircraft with a shield of 100 into the air, so that
 * losses read as hundredths, and its shots appear right inside the aircraft. Since no movement
 * step runs in between, a test has to put the mode back itself if an aircraft that staggered or
 * fell is to be hit again. Shots are removed after a hit where the next one must count alone. Two
 * tests call other steps instead, for the blinking and for the fall.
 */
#include <gtest/gtest.h>

#include "title/game/player/player_test_util.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

class Hits : public PlayerTest {
 protected:
  // PlayerHitUpdate looks for hits only in the mode Flies and without kStatusDown. A stock of 3
  // makes the first loss not the last one.
  Hits() {
    Task22Create(0);
    RunFrames(1);
    player_.statusBits = kStatusPlays;
    player_.flags = kPlayerLocal;
    player_.mode = PlayerMode::Flies;
    player_.position = {10, 20, 30};
    player_.flight.hitRadius = 2;
    player_.shield = player_.shieldMax = 100;
    player_.staggerFactor = 1;
    player_.stock = 3;
  }
  /// An enemy's shot in the middle of the aircraft.
  Task22Record* Shoot(ShotKind kind) {
    return Task22Spawn({.kind = kind, .classes = kEnemyShot, .position = player_.position, .direction = {0, 0, 1}});
  }
};

TEST_F(Hits, ShotsDrainTheShieldUntilTheAircraftFalls) {
  int shots = 0;
  // The limit of 100 only ends the loop if shots should stop doing damage.
  for (int before = player_.shield; player_.mode == PlayerMode::Flies && shots < 100; ++shots) {
    Task22Record* const shot = Shoot(kShotMount);
    ASSERT_TRUE(shot);
    PlayerHitUpdate(player_);
    EXPECT_LT(player_.shield, before);
    EXPECT_EQ(player_.hitRecord, shot);
    EXPECT_TRUE(shot->hitsNow & kHitPlayer) << "it hits once";
    before = player_.shield;
    // Without this the damage would add up until the aircraft staggers, which leaves the mode
    // Flies and would end the loop early.
    player_.windowDamage = 0;
    Task22RemoveAll();
    RunFrames(1);
  }
  EXPECT_GT(shots, 10);
  EXPECT_EQ(player_.shield, 0);
  EXPECT_EQ(player_.mode, PlayerMode::Falls);
}

TEST_F(Hits, ManyInAShortTimeThrowItAboutAndThenDoNothing) {
  int shots = 0;
  for (; player_.mode == PlayerMode::Flies && shots < 10; ++shots) {
    Shoot(kShotEnemyMissile);
    PlayerHitUpdate(player_);
    Task22RemoveAll();
    RunFrames(1);
  }
  EXPECT_EQ(player_.mode, PlayerMode::Staggers);
  // One missile stays below the threshold, and the second brings the window's sum up to it.
  EXPECT_EQ(shots, 2);
  // In the game ModeStep returns to this mode. The staggerFrames are still running, so the third
  // missile is noted in the flags but costs nothing.
  player_.mode = PlayerMode::Flies;
  const int shield = player_.shield;
  Shoot(kShotEnemyMissile);
  PlayerHitUpdate(player_);
  EXPECT_TRUE(player_.flags & kPlayerHitTaken);
  EXPECT_EQ(player_.shield, shield);
}

TEST_F(Hits, AreForgottenAfterAWhile) {
  for (int i = 0; i < 2; ++i) {
    player_.shield = 100;
    Shoot(kShotEnemyMissile);
    PlayerHitUpdate(player_);
    EXPECT_LT(player_.shield, 100);
    Task22RemoveAll();
    // This many updates outlast the window, so the first missile's damage is gone from the sum
    // before the second comes.
    for (int frame = 0; frame < 60 * 60; ++frame) PlayerHitUpdate(player_);
  }
  EXPECT_EQ(player_.mode, PlayerMode::Flies) << "a minute lies between them";
}

TEST_F(Hits, AreFelt) {
  Configure({.hasVibration = 1});
  player_.flags |= kPlayerRumbles;
  Shoot(kShotEnemyMissile);
  PlayerHitUpdate(player_);
  Poll();
  EXPECT_GT(controller_.motors.leftMotor, 0);
}

TEST_F(Hits, TheSceneryHurtsByTheAngle) {
  const struct {
    const char* what;
    // The offsets lie 0, 45 and 90 degrees from straight ahead: the full shield, half of it, and
    // the 5 of a scrape.
    Vec3 contact;
    int shield;
  } cases[] = {{"head on", {0, 0, -1}, 0}, {"at an angle", {1, 0, -1}, 50}, {"along it", {1, 0, 0}, 95}};
  for (const auto& [what, contact, shield] : cases) {
    // The first case ends in a fall, and a falling aircraft isn't tested for hits.
    player_.mode = PlayerMode::Flies;
    player_.shield = 100;
    player_.flags |= kPlayerCollided | kPlayerFaceContact;
    player_.contactOffset = contact;
    PlayerHitUpdate(player_);
    EXPECT_EQ(player_.shield, shield) << what;
    EXPECT_EQ(player_.mode, shield > 0 ? PlayerMode::Flies : PlayerMode::Falls) << what;
  }
}

TEST_F(Hits, LetItBlinkWhereItIsSeen) {
  for (const bool isSeen : {true, false}) {
    int shown = 0;
    // The loop has no step of its own: PlayerHitTimersUpdate has to count recoveryFrames down. The
    // flags are set anew each time because that call may take kPlayerShown away.
    for (player_.recoveryFrames = 7; player_.recoveryFrames > 0;) {
      player_.flags = isSeen * kPlayerShown;
      PlayerHitTimersUpdate(player_);
      shown += (player_.flags & kPlayerShown) != 0;
    }
    EXPECT_EQ(shown, isSeen ? 4 : 0);
  }
}

TEST_F(Hits, TheEdgeOfTheScreenTellsWhichWingTouchesTheScenery) {
  for (const float side : {-1.f, 1.f}) {
    player_.flags |= kPlayerCollided | kPlayerFaceContact;
    player_.contactOffset = {side, -1, 0};
    // For a side of -1 the offset is -1 in x, but the point lies 2 to the right of the aircraft. A
    // direction taken from contactPoint would light the wrong edge.
    player_.contactPoint = player_.position + player_.contactOffset - Vec3{3 * side, 0, 0};  // the aircraft turns away
    PlayerHitUpdate(player_);
    EXPECT_EQ(player_.shakeKind, side < 0 ? kEdgeLeft : kEdgeRight);
  }
}

TEST_F(Hits, ADestroyedAircraftFallsBurstsAndIsLost) {
  player_.drawPosition = player_.previousDrawPosition = player_.position;
  player_.mode = PlayerMode::Falls;
  int shown = 0, gone = 0;
  while (player_.mode == PlayerMode::Falls && shown + gone < 1000) {
    // Cleared before each step, so that every frame is counted by what the step itself sets.
    player_.flags &= ~kPlayerHidden;
    player_.previousDrawPosition = player_.drawPosition;
    PlayerDestroyedStep(player_);
    ++(player_.flags & kPlayerHidden ? gone : shown);
  }
  EXPECT_EQ(player_.mode, PlayerMode::IsLost);
  EXPECT_NEAR(shown, 120, 1);
  EXPECT_NEAR(gone, 120, 1);
  EXPECT_LT(player_.drawPosition.y, 0) << "it sinks";
  EXPECT_EQ(player_.throttle, -1);
  EXPECT_FALSE(player_.trailEffect);
  EXPECT_FALSE(player_.burstEffect);
}

}  // namespace
}  // namespace title
