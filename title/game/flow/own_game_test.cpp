// A player's own game differs from the sample in what nobody could know when the sample was made.
#include <array>
#include <bit>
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
#include "title/game/scenery/stage_objects.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

/// Its environments have their lights only.
class OwnGame : public SampleTitle {
  void SetUp() override {
    // Each preset is replaced by a default environment that keeps just its lights. This happens
    // before the base class sets up, so the title meets no full preset.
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
  // Grey of 40 in each channel adds up to 120 and still counts as dark.
  const auto isLit = [](int red, int green, int blue) { return red + green + blue > 120; };
  EXPECT_GT(Look().Count(0, 0, kScreenWidth, kScreenHeight, isLit), kScreenWidth * kScreenHeight / 2);
}

/// Its data are full of other tables, drawn at random.
class CrowdedGame : public SampleTitle, public testing::WithParamInterface<uint32_t> {
 protected:
  // Fills the gaps between known data with made-up tables, so that whoever looks for a table by
  // its form meets many that resemble it. The seed is the test's parameter, so each crowd can be
  // had again.
  CrowdedGame() {
    RandSeed(GetParam());
    for (const AddressRange& range : kDataSections) {
      for (const std::span<const uint8_t> gap : guest::UnknownData(range.first, range.last)) {
        // Tables may end with zeros.
        constexpr ptrdiff_t kZeros = 24;
        const auto isFilled = [](uint8_t byte) { return byte != 0; };
        const auto begin = std::find_if(gap.rbegin(), gap.rend(), isFilled).base();
        // The gap's last filled byte and 24 zeros after it stay as they are, and a gap of zeros
        // alone is free from its start. With 100 bytes, the last filled one at index 39, 64 are
        // used and 36 are free.
        const ptrdiff_t used = begin == gap.begin() ? 0 : begin - gap.begin() + kZeros;
        if (std::ssize(gap) < used + 2 * ptrdiff_t(sizeof(u32))) continue;
        const uint32_t firstWord = (GuestAddress(gap.data() + used) + 3) & ~3u;
        // Rounding up to a whole word may cost three bytes, hence one word less: 36 free bytes
        // give 8 words. The check above asks for 8 bytes, so at least one word is left to fill.
        Fill({static_cast<u32*>(HostPointer(firstWord)), (gap.size() - size_t(used)) / sizeof(u32) - 1});
      }
    }
  }

 private:
  // Writes table after table until the gap is full. A column keeps its kind in all rows, as in a
  // real table: with a width of 3, word 7 is in column 1. The last table may be cut off anywhere.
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
    // A multiple of 4, so that the addresses made from it stay aligned.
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
  // The calls above make the title look its tables up, and a search that fails leaves this text in
  // the log.
  EXPECT_THAT(rex::RecentLogLines(), testing::Not(testing::Contains(testing::HasSubstr("not found"))));
  for (int kind = 0; kind < kEffectKinds; ++kind) EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
  const ShotModelEntry& shot = ShotModelStandIns()[0];
  EXPECT_EQ(std::memcmp(&ShotModelOf({}), &shot, sizeof shot), 0);
  EXPECT_EQ(SoundTablesGet().musicFiles[1], "streams/archipelago.snd");
  EXPECT_EQ(SoundTablesGet().bankFiles[1], "streams/game.bank");
}

}  // namespace
}  // namespace title
