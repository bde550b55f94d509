// An enemy as the player meets it.
#include <numbers>

#include "sample/encounters.h"
#include "title/stagestate/placed_entries_test_util.h"

namespace title {
namespace {

using EnemiesTest = PlacedEntries;

// Follows one placed enemy from far away until its entry is gone. In front of the camera z is
// negative, so it grows as the enemy comes closer.
TEST_F(EnemiesTest, ComeTowardsThePlayerAreSeenAndGo) {
  ASSERT_TRUE(Place({.flags = kPlacedByScreen | kPlacementFixedPath,
                     .position = {-120, 60, -420},
                     .yaw = std::numbers::pi_v<float>,
                     .motionRate = 1,
                     .motionScale = 1,
                     .motion = sample::kPastOnLeft,
                     .kind = sample::kDrone}));
  ASSERT_TRUE(RunUntil([this] { return Find()->flags & kEntryHasMatrix; }));
  EXPECT_LT(Find()->projected.z, -200);
  ASSERT_TRUE(RunUntil([this] { return Find()->projected.z > -120; }));

  // The picture differs around it when it isn't drawn.
  const Vec3 place = Find()->projected;
  const int x = kScreenWidth / 2 + ToInt(place.x), y = kScreenHeight / 2 - ToInt(place.y);
  const Picture with = Look();
  // Inactive for a single update, the enemy is missing from the second picture. The pixels are
  // read before the frame is presented, and the flag is set back so that the flight goes on.
  Find()->flags &= ~kEntryActive;
  GameApplication::Update();
  const Picture without{Pixels(0, 0, kScreenWidth, kScreenHeight)};
  GfxPresentFrame();
  Find()->flags |= kEntryActive;
  // Keeps the square of 120 pixels within the picture: for x = 1250, left is 1160 and not 1190.
  const int left = std::clamp(x - 60, 0, 1160), top = std::clamp(y - 60, 0, 600);
  const auto before = with.Cut(left, top, left + 120, top + 120), after = without.Cut(left, top, left + 120, top + 120);
  int changed = 0;
  for (size_t i = 0; i < before.size(); ++i) changed += before[i] != after[i];
  EXPECT_GT(changed, 200);
  // A patch in the other half must be the same in both pictures. This shows that the difference
  // comes from the enemy and not from a scene that moved on.
  const int elsewhere = x < 640 ? 900 : 200;
  EXPECT_EQ(with.Cut(elsewhere, 450, elsewhere + 100, 550), without.Cut(elsewhere, 450, elsewhere + 100, 550));

  EXPECT_TRUE(RunUntil([this] { return !Find(); }));
}

}  // namespace
}  // namespace title
