// A player's own game differs from the sample in what nobody could know when the sample was made.
#include <gtest/gtest.h>

#include "title/engine/effects/effect_table.h"
#include "title/engine/lighting/environment_tables.h"
#include "title/game/flow/sample_title_test_util.h"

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

TEST(OwnGameEffects, ComeFromTheImage) {
  LoadSampleGame();
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    EXPECT_TRUE(EffectGetKind(kind) == EffectStandIn(kind)) << kind;
    EXPECT_FALSE(&EffectGetKind(kind) == &EffectStandIn(kind));
  }
}

TEST(OwnGameEffects, HaveTheirStylesByTheirNumbers) {
  LoadSampleGame();
  // The title's own kinds don't say what their routines do.
  const char mark[] = {'t', 'r', 'i', 't'};
  char* const code = static_cast<char*>(HostPointer(kImageInfo.codeBase));
  char* const end = code + kImageInfo.codeSize;
  for (char* next = code; (next = std::search(next, end, mark, std::end(mark))) != end;) std::fill_n(next, 4, '\0');
  for (int kind = 0; kind < kEffectKinds; ++kind) {
    const EffectKindParams &found = EffectGetKind(kind), &wanted = EffectStandIn(kind);
    EXPECT_EQ(found.style.index(), wanted.style.index()) << kind;
    EXPECT_TRUE(found.growth == wanted.growth && found.pictures == wanted.pictures) << kind;
  }
}

}  // namespace
}  // namespace title
