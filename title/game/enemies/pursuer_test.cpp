// The hunters of the sample game, which fly behind the player.
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/pursuer_steps.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Plays the sample stage until a pursuer exists, then steers the player with held keys and checks
// how the pursuer answers: its distance, its firing, overshooting, giving up, ramming, and where
// its mark stands on the screen. The pursuer is looked up anew through the stage's work at each
// use, since it can be gone after any frame. Offsets are taken from the player, so z above 0 is
// behind him and below 0 ahead.
class PursuerTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil([] { return Pursuer() != nullptr; }));
    // Kept apart from the pointer, so that a test can still ask for the entry, or for its shots,
    // when Pursuer() gives null.
    id_ = Pursuer()->id;
  }

  static StageWorldEntry* Pursuer() {
    StageTaskWork* const work = StageTaskGetWork();
    return work ? work->pursuer : nullptr;
  }
  static Vec3 FromPlayer() { return Pursuer()->position - PlayerGetPosition(); }
  /// The player takes no harm.
  template <class Holds>
  bool FlyUntil(Holds holds) {
    return RunUntil([&] {
      // Refilled each time the condition is asked, so that a long wait under fire doesn't end with
      // the player shot down.
      PlayerCurrent().shield = PlayerCurrent().shieldMax;
      return holds();
    });
  }
  bool HasFired() const {
    // Walks the enemy shots up to the first whose source is this pursuer; null, and so false, when
    // the list ends without one.
    Task22Record* shot = Task22FindRootByMask(kEnemyShot);
    while (shot && shot->source != id_) shot = Task22FindChildByMask(*shot, kEnemyShot);
    return shot;
  }

  int32_t id_ = 0;
};

TEST_F(PursuerTest, StaysBehindThePlayerSpeaksFiresAndFallsBack) {
  ASSERT_TRUE(FlyUntil([this] { return HasFired(); }));
  EXPECT_EQ(StageTargetQuery(), kFirstPursuer);
  EXPECT_GT(Pursuer()->pursuer.messageCount, 0);

  Hold(SDL_SCANCODE_LEFT);
  float farthest = 0;
  int firing = 0;
  for (int frame = 0; frame < 180; ++frame) {
    RunFrame();
    ASSERT_TRUE(Pursuer());
    // Adds 1 for a frame in which its guns are on. The limits below want some of the 180 frames,
    // but fewer than half.
    firing += (Pursuer()->flags & kEntryArmed) != 0;
    farthest = std::max(farthest, Length(FromPlayer()));
    EXPECT_GT(Length(FromPlayer()), 10);
    EXPECT_GT(FromPlayer().z, 0);
  }
  EXPECT_LT(farthest, 30) << "the player loses it in a turn";
  EXPECT_GT(firing, 0);
  EXPECT_LT(firing, 90) << "without pauses nobody gets away";
  Hold(SDL_SCANCODE_LEFT, false);

  ASSERT_TRUE(FlyUntil([] { return StageTargetQuery() == kNoPursuer; }));
  EXPECT_NEAR(Pursuer()->pursuer.age, 10, 0.5f);
  // Stops on either outcome, so that a pursuer that is gone too early fails the next check instead
  // of being read through null.
  ASSERT_TRUE(FlyUntil([] { return !Pursuer() || FromPlayer().z > 40; }));
  EXPECT_TRUE(Pursuer()) << "it vanished before his eyes";
  ASSERT_TRUE(FlyUntil([this] { return !StageWorldFind(id_); }));
}

TEST_F(PursuerTest, OvershootsWhenThePlayerBrakesAndComesAgain) {
  ASSERT_TRUE(FlyUntil([this] { return HasFired(); }));
  Hold(SDL_SCANCODE_A);
  // Taps left for 6 frames and right for 4, each key released before the next, while the brake
  // stays held.
  for (const auto& [key, frames] : {std::pair{SDL_SCANCODE_LEFT, 6}, {SDL_SCANCODE_RIGHT, 4}}) {
    Hold(key);
    RunFrames(frames);
    Hold(key, false);
  }
  RunFrames(10);
  EXPECT_EQ(StageTargetQuery(), kNoPursuer) << "he brakes in a roll";
  Hold(SDL_SCANCODE_A, false);
  ASSERT_TRUE(FlyUntil([] { return FromPlayer().z < -20; }));
  // Clears the shots already in the air; otherwise the one that ended the first wait could still
  // be found after the 60 frames.
  Task22RemoveAll();
  RunFrames(60);
  EXPECT_FALSE(HasFired()) << "it can't hit him from there";

  // While this delay runs the pursuer is away: one frame later both its mark and its actor must be
  // invisible.
  ASSERT_TRUE(FlyUntil([] { return Pursuer()->pursuer.entryDelay > 0; }));
  RunFrame();
  EXPECT_EQ(SpriteAnimGetAlpha(Pursuer()->spriteC), 0);
  EXPECT_EQ(Pursuer()->actor->opacity, 0);
  ASSERT_TRUE(FlyUntil([] { return !Pursuer() || Pursuer()->pursuer.flags & kPursuerPlacedAgain; }));
  ASSERT_TRUE(Pursuer());
  EXPECT_GT(FromPlayer().z, 10);
  EXPECT_EQ(Pursuer()->actor->opacity, 1);
}

TEST_F(PursuerTest, GivesUpWhenThePlayerHoldsFullThrottle) {
  ASSERT_TRUE(FlyUntil([this] { return HasFired(); }));
  Hold(SDL_SCANCODE_S);
  ASSERT_TRUE(FlyUntil([] { return !Pursuer() || Pursuer()->pursuer.flags & kPursuerGivesUp; }));
  ASSERT_TRUE(Pursuer());
  // The first test sees it leave by itself at an age of about 10, so below 8 shows that the
  // throttle was the cause.
  EXPECT_LT(Pursuer()->pursuer.age, 8) << "earlier than by itself";
}

TEST_F(PursuerTest, TheSecondKindRamsThePlayerWhenHeBrakes) {
  Pursuer()->kind = 30;
  // Empties the state that the first kind has built up, so that the new kind starts from zeros.
  Pursuer()->pursuer = {};
  RunFrames(60);
  EXPECT_EQ(StageTargetQuery(), kSecondPursuer);
  Hold(SDL_SCANCODE_A);
  float nearest = 100;
  const int32_t shield = PlayerCurrent().shield;
  // RunUntil and not FlyUntil, which would refill the shield and hide the damage that the last
  // check looks for.
  ASSERT_TRUE(RunUntil([&] {
    EXPECT_FALSE(HasFired());
    if (Pursuer()) nearest = FromPlayer().z;
    return !StageWorldFind(id_);
  }));
  EXPECT_LT(nearest, 10);
  EXPECT_LT(PlayerCurrent().shield, shield);
}

TEST_F(PursuerTest, ItsMarkStandsOverItOrAtTheEdge) {
  RunFrames(10);
  StageWorldEntry& entry = *Pursuer();
  const auto place = [&](const Vec3& camera) {
    // Takes a point as the camera sees it, z below 0 being ahead, and puts the entry there in the
    // world.
    entry.position = ViewGetCameraMatrix().TransformPoint(camera);
    PursuerIndicatorUpdate(entry);
    return SpriteAnimSaveState(entry.spriteD);
  };
  constexpr float kMargin = 40;

  const SpriteState ahead = place({0, 0, -300});
  EXPECT_NEAR(ahead.position.x, kScreenWidth / 2, 1);
  EXPECT_NEAR(ahead.position.y, kScreenHeight / 2 - 30, 1);
  EXPECT_EQ(ahead.rotation.z, 0);

  const SpriteState right = place({2000, 0, -300}), left = place({-2000, 0, -300});
  EXPECT_NEAR(right.position.x, kScreenWidth - kMargin, 1);
  // The arrow points down at rotation 0, so the right edge needs about a quarter turn one way and
  // the left edge the same the other way.
  EXPECT_NEAR(right.rotation.z, -1.5f, 0.15f);
  EXPECT_NEAR(left.position.x, kMargin, 1);
  EXPECT_NEAR(left.rotation.z, 1.5f, 0.15f);

  const SpriteState below = place({0, -5, -10});
  EXPECT_NEAR(below.position.y, kScreenHeight - kMargin, 1);
  EXPECT_NEAR(below.rotation.z, 0, 0.1f);
  // Dividing by a depth behind the camera would swap the sides; a pursuer to the right must still
  // be shown at the right.
  EXPECT_NEAR(place({100, 0, 20}).position.x, kScreenWidth - kMargin, 1) << "behind the camera";
}

}  // namespace
}  // namespace title
