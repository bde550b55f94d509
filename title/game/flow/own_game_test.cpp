// A player's own game differs from the sample in what nobody could know when the sample was made.
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstring>

#include <gmock/gmock.h>

#include "runtime/app/log.h"
#include "title/engine/effects/attached.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/effects/effect_table.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/found/title_data.h"
#include "title/engine/lighting/environment_tables.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound_tables.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/flight_params.h"
#include "title/game/player/player.h"
#include "title/game/player/player_tables.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

/// Its environments have their lights only.
class OwnGame : public SampleTitle {
  void SetUp() override {
    for (EnvironmentPreset& preset : environmentPresets) {
      Environment lights{};
      std::ranges::copy(preset.environment.lights, lights.lights);
      preset.environment = lights;
    }
    SampleTitle::SetUp();
  }
};

TEST_F(OwnGame, HasLitStages) {
  ASSERT_TRUE(ReachFlight());
  const auto isLit = [](int red, int green, int blue) { return red + green + blue > 120; };
  EXPECT_GT(Look().Count(0, 0, kScreenWidth, kScreenHeight, isLit), kScreenWidth * kScreenHeight / 2);
}

/// Its data are full of other tables, drawn at random.
class CrowdedGame : public SampleTitle, public testing::WithParamInterface<uint32_t> {
 protected:
  CrowdedGame() {
    RandSeed(GetParam());
    for (const AddressRange& range : kDataSections) {
      for (const std::span<const uint8_t> gap : guest::UnknownData(range.first, range.last)) {
        // Tables may end with zeros.
        constexpr ptrdiff_t kZeros = 24;
        const auto isFilled = [](uint8_t byte) { return byte != 0; };
        const auto begin = std::find_if(gap.rbegin(), gap.rend(), isFilled).base();
        const ptrdiff_t used = begin == gap.begin() ? 0 : begin - gap.begin() + kZeros;
        if (std::ssize(gap) < used + 2 * ptrdiff_t(sizeof(u32))) continue;
        const uint32_t firstWord = (GuestAddress(gap.data() + used) + 3) & ~3u;
        Fill({static_cast<u32*>(HostPointer(firstWord)), (gap.size() - size_t(used)) / sizeof(u32) - 1});
      }
    }
  }

 private:
  static void Fill(std::span<u32> gap) {
    while (!gap.empty()) {
      std::array<int, 12> columns;
      for (int& kind : columns) kind = RandIntRange(0, 6);
      const auto width = size_t(RandIntRange(1, int(columns.size())));
      const size_t count = std::min(gap.size(), width * size_t(RandIntRange(4, 40)));
      for (size_t i = 0; i < count; ++i) gap[i] = MakeWord(columns[i % width]);
      gap = gap.subspan(count);
    }
  }
  static uint32_t MakeWord(int kind) {
    const uint32_t place = 4 * uint32_t(RandIntRange(0, 0x7FFF));
    switch (kind) {
      case 0:
        return kImageInfo.codeBase + place;
      case 1:
        return kDataSections[0].first + 8 * place;
      case 2:
        return std::bit_cast<uint32_t>(RandFloatRange(-100, 100));
      case 3:
        return uint32_t(RandIntRange(-1, 100));
      case 4:
        return 0x61626300 + uint32_t(RandIntRange(0, 25));  // texts
      default:
        return RandSign() > 0 ? std::bit_cast<uint32_t>(float(RandIntRange(0, 20)) / 2) : 0;  // records
    }
  }
};

INSTANTIATE_TEST_SUITE_P(Seeds, CrowdedGame, testing::Values(1, 2, 3));

TEST_P(CrowdedGame, FindsAllItsTables) {
  ASSERT_TRUE(ReachFlight());
  EffectBundleCreate(kBundleOnMetal, {});
  Ptr<DisplayObject> ring;
  AttachCreateInto(0, kNoObjectList, {}, ring);
  ShotModelOf({});
  StageObjStartSet(3);  // its cells have no address
  EXPECT_THAT(rex::RecentLogLines(), testing::Not(testing::Contains(testing::HasSubstr("not found"))));
  for (int kind = 0; kind < kEffectKinds; ++kind) EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
  const ShotModelEntry& shot = ShotModelStandIns()[0];
  EXPECT_EQ(std::memcmp(&ShotModelOf({}), &shot, sizeof shot), 0);
  EXPECT_EQ(SoundTablesGet().musicFiles[1], "streams/archipelago.snd");
  EXPECT_EQ(SoundTablesGet().bankFiles[1], "streams/game.bank");
}

TEST(OwnGameEffects, ComeFromTheTitlesData) {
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
    kinds.push_back(reinterpret_cast<EffectKindRecord*>(next - offsetof(EffectKindRecord, others)));
    next += bytes.size();
  }
  return kinds;
}

TEST(OwnGameEffects, HaveTheirStylesByTheirNumbers) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  // Numbers that nobody expects.
  records[kEffectExhaust]->emissionTime = 1e9f;
  records[kEffectHaze]->pictureCount = 1;
  constexpr int kQuads = 3000;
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

TEST(OwnGameEffects, MayFollowOtherRecords) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  const std::span table(static_cast<Ptr<EffectKindRecord>*>(HostPointer(kEffectTables.first)), kEffectKinds);
  ASSERT_EQ(table[0], records[0]);
  std::ranges::fill(table, nullptr);
  auto* const elsewhere = static_cast<Ptr<EffectKindRecord>*>(HostPointer(kEffectTables.last - 0x400));
  elsewhere[0] = records[kEffectExhaust];
  std::ranges::copy(records, elsewhere + 1);
  for (int kind = 0; kind < kEffectKinds; ++kind) EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
}

TEST(OwnGameEffects, MayBeOpaqueAtAHundred) {
  LoadSampleGame();
  const std::vector<EffectKindRecord*> records = EffectKindsInData();
  ASSERT_EQ(records.size(), size_t{kEffectKinds});
  for (int i = 0; i < kEffectKinds; ++i) {
    EffectKindParams kind = EffectStandIn(i);
    kind.growth.alpha = std::round(kind.growth.alpha * 100 / 255);
    EffectKindRecord scaled;
    EffectKindWrite(kind, scaled);
    std::ranges::copy(scaled.others, records[size_t(i)]->others);
  }
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    EXPECT_NEAR(EffectGetKind(kind).growth.alpha, EffectStandIn(kind).growth.alpha, 2) << kind;
  }
}

TEST(OwnGameShots, ComeFromTheTitlesData) {
  LoadSampleGame();
  // A player's game numbers its kinds differently.
  for (ShotKindRecord& kind : shotKindTable) {
    kind.damage *= 2;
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

TEST(OwnGameShots, ArentTakenForOtherModels) {
  LoadSampleGame();
  auto* const others = static_cast<ShotModelEntry*>(HostPointer(0x82010000));
  std::ranges::copy(ShotModelStandIns(), others);
  for (int i = 0; i < std::ssize(ShotModelStandIns()); ++i) others[i].models[0] = (2 + i) << 16;
  EXPECT_EQ(std::memcmp(&ShotModelOf({}), &ShotModelStandIns()[0], sizeof(ShotModelEntry)), 0);
}

/// The first words of the aircraft are the scales of their models.
TEST(OwnGameAircraft, MayHaveUnknownKinds) {
  LoadSampleGame();
  const std::array kinds{PlayerAircraftParamOf(0), PlayerAircraftParamOf(1), PlayerAircraftParamOf(2)};
  for (AircraftEntry& aircraft : aircraftTable) aircraft.actorKind = std::bit_cast<int32_t>(1.5f);
  EXPECT_EQ(kinds, (std::array{PlayerAircraftParamOf(0), PlayerAircraftParamOf(1), PlayerAircraftParamOf(2)}));
}

TEST(OwnGameAircraft, HaveTheShieldsOfTheTitle) {
  LoadSampleGame();
  EXPECT_LT(AircraftShieldOf(0), AircraftShieldOf(1));
  EXPECT_LT(AircraftShieldOf(1), AircraftShieldOf(2));
}

}  // namespace
}  // namespace title
