// What the player sees of something that bursts.
#include "title/engine/effects/attached.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

class DestroyedTargetTest : public SampleTitle {
 protected:
  static StageWorldEntry* Enemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      // Takes the first entry that has a matrix and is nearer than 250, since z is negative in
      // front of the camera.
      if (entry.flags & kEntryHasMatrix && entry.projected.z > -250) return &entry;
    }
    return nullptr;
  }
};

TEST_F(DestroyedTargetTest, Bursts) {
  ASSERT_TRUE(ReachFlight());
  ASSERT_TRUE(RunUntil([] { return Enemy() != nullptr; }));
  const Vec3 place = Enemy()->projected;
  // The projected place is measured from the centre with y upwards, but rows of the picture count
  // downwards, so y is subtracted.
  const int x = kScreenWidth / 2 + ToInt(place.x), y = kScreenHeight / 2 - ToInt(place.y);
  const auto countBright = [=](const Picture& picture) {
    // Gives a square of 16 by 16, the 256 pixels named below. Fewer than a quarter may be bright
    // before the burst, and more than half must be after it.
    constexpr int kReach = 8;
    return picture.Count(x - kReach, y - kReach, x + kReach, y + kReach, IsBright);
  };
  EXPECT_LT(countBright(Look()), 64);
  // StageEntryDamage destroys an entry with nothing remaining even if no hit came in that frame.
  Enemy()->remaining = 0;
  RunFrames(18);
  EXPECT_GT(countBright(Look()), 128) << "of 256";
}

class BentPicture : public SampleTitle {};

TEST_F(BentPicture, AWaveBendsWhatIsBehindItAndNothingElse) {
  ASSERT_TRUE(ReachFlight());
  const Static<Ptr<DisplayObject>> wave;
  AttachCreateInto(0, kNoObjectList, {.position = PlayerGetDrawPosition() + Vec3{0, 6, -80}}, *wave);
  RunFrames(8);
  const Picture with = Look();
  AttachRelease(*wave);
  GameApplication::Update();
  const Picture without{Pixels(0, 0, kScreenWidth, kScreenHeight)};
  GfxPresentFrame();

  // Counts the pixels that differ between the two pictures within one rectangle.
  const auto countChanges = [&](int left, int top, int right, int bottom) {
    const auto before = with.Cut(left, top, right, bottom), after = without.Cut(left, top, right, bottom);
    int changes = 0;
    for (size_t i = 0; i < before.size(); ++i) changes += before[i] != after[i];
    return changes;
  };
  // This rectangle has 280 * 230 = 64400 pixels around the wave. The two below lie to its left and
  // right, and there not one pixel may differ.
  EXPECT_GT(countChanges(500, 170, 780, 400), 10000);
  EXPECT_EQ(countChanges(100, 400, 400, 560), 0);
  EXPECT_EQ(countChanges(880, 400, 1180, 560), 0);
}

}  // namespace
}  // namespace title
