/*
 * Checks what is heard of entries that fly by measuring the sound that comes out, not the calls
 * that are made. The fixture reaches a running flight, removes the stage's entries and drives one
 * entry of its own through EntryFlightSounds. Hear places it relative to the camera and sums up
 * the power on each side. The tests then compare such sums with each other, or look at the entry's
 * loop handles.
 */
#include "title/engine/math/matrix.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/view.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/saves/profile.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

class FlightSoundsTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    // Music and speech would add to the measured power.
    ProfileSetSoundSettings({.effects = 20, .music = 0, .speech = 0});
    StageRemoveAllIfRunning();
    enemy_.kind = kDrone;
    enemy_.scale = 1;
  }

  struct Power {
    float left, right;
  };
  /// Of an engine at this place, seen from the camera, beside the player's own.
  Power Hear(const Vec3& place) {
    // The first 10 frames are left out, as the sound may not have begun. Sums are comparable
    // because each covers the same 20 frames.
    constexpr int kFrames = 30, kUntilItPlays = 10;
    float sums[2] = {};
    for (int frame = 0; frame < kFrames; ++frame) {
      // Worked out anew in each frame, as the camera may move with the flight.
      enemy_.position = MatrixInverse(ViewGetViewMatrix()).TransformPoint(place);
      EntryFlightSounds(enemy_);
      const audio::Listener::Sound sound = Listen(1);
      for (int side = 0; side < 2; ++side) {
        for (const float sample : sound[side]) sums[side] += frame >= kUntilItPlays ? sample * sample : 0;
      }
    }
    return {sums[0], sums[1]};
  }

  StageWorldEntry enemy_{};
};

TEST_F(FlightSoundsTest, EnginesAreHeardFromTheirSideAndLouderWhenNear) {
  // So far away the volume is below kAudible, which leaves the player's own engine as the level to
  // subtract.
  const Power own = Hear({0, 0, -100'000});
  EXPECT_FALSE(enemy_.sndLoopB) << "it would take a voice for nothing";
  const auto hear = [&](const Vec3& place) {
    const Power power = Hear(place);
    return Power{power.left - own.left, power.right - own.right};
  };
  // The last place lies in the same direction as the second, five times as far.
  const Power left = hear({-40, 0, -20}), right = hear({40, 0, -20}), far = hear({200, 0, -100});
  EXPECT_GT(left.left, 2 * left.right);
  EXPECT_GT(right.right, 2 * right.left);
  EXPECT_GT(right.right, 2 * far.right);
  SndRelease(enemy_.sndLoopB);
}

TEST_F(FlightSoundsTest, ARushIsHeardAsTheyPass) {
  const Vec3 silent{0, 0, -100'000};
  const auto hear = [&](float depth) {
    enemy_.projected = {0, 0, depth};
    EntryFlightSounds(enemy_);
    // The entry spends a single update at the depth, so a rush is started once at most.
    enemy_.projected = silent;
    return Hear(silent);
  };
  const Power far = hear(-50), passing = hear(-5);
  EXPECT_GT(passing.left, 2 * far.left);
  EXPECT_GT(passing.right, 2 * far.right);
}

TEST_F(FlightSoundsTest, EnemiesAreSilentWhileAnEndingPlays) {
  // This starts the engine's loop; the gun's loop is started by hand, as no gun fires here.
  Hear({0, 0, -50});
  enemy_.sndLoopA = StagePlaySoundHandle(kSoundEnemyGun, 1);
  EXPECT_TRUE(enemy_.sndLoopA && enemy_.sndLoopB);
  stageRecord.hasEnded = true;
  EntryFlightSounds(enemy_);
  EXPECT_FALSE(enemy_.sndLoopA || enemy_.sndLoopB);
  EXPECT_FALSE(StagePlaySoundHandle(kSoundEnemyGun, 1));
  EXPECT_FALSE(StagePlaySound(kSoundTargetHit));
}

}  // namespace
}  // namespace title
