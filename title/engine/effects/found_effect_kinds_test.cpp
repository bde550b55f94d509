// Kinds of effects as a player's own game may have them.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <span>
#include <vector>

#include "title/engine/effects/effect_table.h"
#include "title/engine/files/sample_game_test_util.h"

namespace title {
namespace {

TEST(FoundEffectKinds, ComeFromTheTitlesData) {
  LoadSampleGame();
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
    EXPECT_FALSE(&EffectGetKind(kind) == &EffectStandIn(kind));
  }
}

/// The records of the sample, which lie in their order.
std::vector<EffectKindRecord*> EffectKindsInData() {
  char* next = static_cast<char*>(HostPointer(kImageInfo.imageBase));
  char* const end = next + kImageInfo.imageSize;
  std::vector<EffectKindRecord*> kinds;
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    EffectKindRecord record;
    EffectKindWrite(EffectStandIn(kind), record);
    const std::span bytes(reinterpret_cast<const char*>(record.others), sizeof record.others);
    next = std::search(next, end, bytes.begin(), bytes.end());
    if (next == end) break;
    // The match is at the field others, so this steps back to the start of the record.
    kinds.push_back(reinterpret_cast<EffectKindRecord*>(next - offsetof(EffectKindRecord, others)));
    next += bytes.size();
  }
  return kinds;
}

TEST(FoundEffectKinds, HaveTheirStylesByTheirNumbers) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  // Numbers that nobody expects.
  records[kEffectExhaust]->emissionTime = 1e9f;
  records[kEffectHaze]->pictureCount = 1;
  constexpr int kQuads = 3000;
  // Changes the raw number, which must come out as the limit below. 3000 is within the 4096 up to
  // which a limit counts as likely. The change has to come before the first EffectGetKind, which
  // keeps what it reads.
  records[kEffectMissileSmoke]->others[4] = kQuads;
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    const EffectKindParams &found = EffectGetKind(kind), &wanted = EffectStandIn(kind);
    ASSERT_EQ(found.style.index(), wanted.style.index()) << kind;
    if (const auto* const strip = std::get_if<StripParams>(&wanted.style)) {
      EXPECT_EQ(std::get<StripParams>(found.style).isRibbon, strip->isRibbon) << kind;
    }
    EXPECT_TRUE(found.growth == wanted.growth && found.pictures == wanted.pictures) << kind;
    EXPECT_EQ(found.isGated, wanted.isGated) << kind;
  }
  EXPECT_EQ(EffectGetKind(kEffectMissileSmoke).limit, kQuads) << "of a trail";
}

TEST(FoundEffectKinds, MayFollowOtherRecords) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  const std::span table(static_cast<Ptr<EffectKindRecord>*>(HostPointer(kEffectTables.first)), kEffectKinds);
  ASSERT_EQ(table[0], records[0]);
  // Empties the usual place, so the table can only be found at the other one.
  std::ranges::fill(table, nullptr);
  auto* const elsewhere = static_cast<Ptr<EffectKindRecord>*>(HostPointer(kEffectTables.last - 0x400));
  // A valid record's address right before the table: a table that starts one entry too early also
  // consists of records, and only the styles show that its kinds are shifted.
  elsewhere[0] = records[kEffectExhaust];
  std::ranges::copy(records, elsewhere + 1);
  for (int kind = 0; kind < kEffectKinds; ++kind) EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
}

TEST(FoundEffectKinds, MayBeOpaqueAtAHundred) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  for (int i = 0; i < kEffectKinds; ++i) {
    EffectKindParams kind = EffectStandIn(i);
    // 255 becomes 100, and 128 becomes 50, which is read back as 127.5. Rounding costs at most
    // half a percent, about 1.3 of 255, so a tolerance of 2 is enough. The rates stay unscaled,
    // which is why only the alpha is compared.
    kind.growth.alpha = std::round(kind.growth.alpha * 100 / 255);
    EffectKindRecord scaled;
    EffectKindWrite(kind, scaled);
    std::ranges::copy(scaled.others, records[size_t(i)]->others);
  }
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    EXPECT_NEAR(EffectGetKind(kind).growth.alpha, EffectStandIn(kind).growth.alpha, 2) << kind;
  }
}

}  // namespace
}  // namespace title
