// Enemies as the player meets them in the sample game.
#include "sample/stages/encounters.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

class EnemiesTest : public SampleTitle {
 protected:
  /// The first drone that flies; null while there is none.
  static StageWorldEntry* Enemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      if (entry.kind == sample::kDrone && entry.flags & kEntryHasMatrix) return &entry;
    }
    return nullptr;
  }
};

TEST_F(EnemiesTest, ComeTowardsThePlayerAreSeenAndGo) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  const auto isThere = [] { return Enemy() != nullptr; };
  ASSERT_TRUE(RunUntil(isThere));
  // The id is kept instead of a pointer, because the entry is taken out of the list before the
  // test ends.
  const int32_t id = Enemy()->id;
  const float farAway = Enemy()->projected.z;
  EXPECT_LT(farAway, -200);
  ASSERT_TRUE(RunUntil([] { return Enemy()->projected.z > -120; }));

  // The picture differs around it when it isn't drawn.
  const Vec3 place = Enemy()->projected;
  const int x = kScreenWidth / 2 + ToInt(place.x), y = kScreenHeight / 2 - ToInt(place.y);
  const Picture with = Look();
  // Cleared for one update to get a picture without the drone, and set again afterwards so that it
  // flies on.
  Enemy()->flags &= ~kEntryActive;
  GameApplication::Update();
  const Picture without{Pixels(0, 0, kScreenWidth, kScreenHeight)};
  GfxPresentFrame();
  Enemy()->flags |= kEntryActive;
  // Keeps the square of 120 pixels inside the picture: for x = 1250 the left edge would be 1190
  // and becomes 1160, so the square ends at 1280.
  const int left = std::clamp(x - 60, 0, 1160), top = std::clamp(y - 60, 0, 600);
  const auto before = with.Cut(left, top, left + 120, top + 120), after = without.Cut(left, top, left + 120, top + 120);
  int changed = 0;
  for (size_t i = 0; i < before.size(); ++i) changed += before[i] != after[i];
  EXPECT_GT(changed, 200);
  // Picks an area on the other side of the picture, clear of the square around the drone, where
  // both pictures must be the same.
  const int elsewhere = x < 640 ? 900 : 200;
  EXPECT_EQ(with.Cut(elsewhere, 450, elsewhere + 100, 550), without.Cut(elsewhere, 450, elsewhere + 100, 550));

  // Waits until the id is no longer found, so that the drone seen next is a different one.
  ASSERT_TRUE(RunUntil([=] { return !StageWorldFind(id); }));
  ASSERT_TRUE(RunUntil(isThere)) << "no others come";
}

}  // namespace
}  // namespace title
