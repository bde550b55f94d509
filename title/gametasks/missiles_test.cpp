/*
 * Fires single missiles during a running flight and checks what they hit. The fixture brings the
 * game to the flight, and HitsOf spawns a shot, runs frames until it is over and returns its hit
 * bits. Both tests fire twice with the same parameters except for one field, so the second shot
 * shows that the first hit came from steering within its limits.
 */
#include "title/gametasks/shots.h"
#include "title/stage/stage_task_work.h"
#include "title/stage/world_entry.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

class MissilesTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
  }

  /// Hits of its last update, once it is over.
  uint32_t HitsOf(const Task22SpawnParams& params) {
    const Task22Record* const missile = Task22Spawn(params);
    uint32_t hits = 0;
    // Bits are gathered over up to 300 frames. They are read once more after the loop, because the
    // last RunFrame can set them and end the shot together.
    for (int frame = 0; frame < 300 && missile->state & kShotInUse && !(missile->state & kShotIsHeld); ++frame) {
      hits |= missile->hits;
      RunFrame();
    }
    return hits | missile->hits;
  }
};

TEST_F(MissilesTest, OfThePlayerFollowTheirTarget) {
  const StageWorldEntry* target = nullptr;
  ASSERT_TRUE(RunUntil([&] {
    for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
      if (entry.flags & kEntryHasActor && entry.projected.z < -150) target = &entry;
    }
    return target != nullptr;
  }));
  // Leans away from the target's side: for a target at x above 0 it is (-1, 0.3, -1) before
  // normalising, so the missile has to turn to hit.
  const Vec3 place = PlayerGetPosition(), aside = Vec3Normalize({target->position.x > 0 ? -1.f : 1.f, 0.3f, -1});
  Task22SpawnParams params{.frame = int32_t(ShotFrame::PlayerLoosely),
                           .kind = kShotMissile,
                           .classes = kFirstPlayerShot | kMissileShot,
                           .position = place,
                           .direction = aside,
                           .target = target->id,
                           .targetSnap = 1};
  const int32_t durability = target->remaining;
  EXPECT_EQ(HitsOf(params), kHitEntry);
  EXPECT_LT(target->remaining, durability);
  params.target = kNoTarget;
  EXPECT_FALSE(HitsOf(params) & kHitEntry) << "one without a target goes its own way";
}

TEST_F(MissilesTest, OfEnemiesComeRoundToThePlayer) {
  const Vec3 place = PlayerGetPosition();
  Task22SpawnParams params{.frame = int32_t(ShotFrame::PlayerLoosely),
                           .kind = kShotEnemyMissile,
                           .classes = kEnemyShot | kMissileShot,
                           .position = place + Vec3{60, 40, -280},
                           .direction = Vec3Normalize({0.5f, 0.5f, 1}),
                           .target = kPlayerTarget,
                           .targetSnap = 0.5f,
                           .depthSlack = 50};
  EXPECT_EQ(HitsOf(params), kHitPlayer);
  // The missile starts 280 before the player in negative z, so this heading leads directly away
  // from the player.
  params.direction = {0, 0, -1};
  EXPECT_FALSE(HitsOf(params) & kHitPlayer) << "they never turn round";
}

}  // namespace
}  // namespace title
