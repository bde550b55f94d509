/*
 * Checks that a loaded game's data decides what shots are like, and that their models are not
 * mixed up with a similar table. Both tests write into the sample game's memory first and only
 * then ask ShotKindOf or ShotModelOf.
 */
#include "title/game/weapons/shot_kinds.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <cstring>

#include "title/engine/files/sample_game_test_util.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

TEST(ShotKinds, ComeFromTheTitlesData) {
  LoadSampleGame();
  // A player's game numbers its kinds differently.
  for (ShotKindRecord& kind : shotKindTable) {
    // Has to come before the first ShotKindOf, since the kinds are read only once.
    kind.damage *= 2;
    // The word holds the bits of a float, so doubling it as an integer would not double the size.
    kind.words[0] = std::bit_cast<uint32_t>(2 * std::bit_cast<float>(+kind.words[0]));
  }
  shotKindTable[kShotGun].words[4] = 0;  // a bullet that is never faster than at first needs no top speed
  for (int kind = 0; kind < kShotKindCount; ++kind) {
    Task22Record shot{};
    shot.kind = kind;
    const ShotKindRecord wanted = ShotKindStandIn(kind);
    const ShotKindEntry& found = ShotKindOf(shot);
    EXPECT_EQ(found.damage, 2 * wanted.damage) << kind;
    EXPECT_EQ(found.size, 2 * std::bit_cast<float>(+wanted.words[0])) << kind;
    EXPECT_EQ(found.flags, +wanted.flags) << kind;
    for (shot.modelRow = 0; shot.modelRow < 3; ++shot.modelRow) {
      const ShotModelEntry& model = ShotModelStandIns()[size_t(shot.modelRow * kShotKindCount + kind)];
      EXPECT_EQ(std::memcmp(&ShotModelOf(shot), &model, sizeof model), 0) << kind;
    }
  }
}

TEST(ShotKinds, ArentTakenForOtherModels) {
  LoadSampleGame();
  auto* const others = static_cast<ShotModelEntry*>(HostPointer(0x82010000));
  std::ranges::copy(ShotModelStandIns(), others);
  // Each row gets a bank of its own. The rows still look like entries, and only the number of
  // banks gives them away.
  for (int i = 0; i < std::ssize(ShotModelStandIns()); ++i) others[i].models[0] = (2 + i) << 16;
  EXPECT_EQ(std::memcmp(&ShotModelOf({}), &ShotModelStandIns()[0], sizeof(ShotModelEntry)), 0);
}

}  // namespace
}  // namespace title
