// A player's own game differs from the sample in what nobody could know when the sample was made.
#include <gtest/gtest.h>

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

}  // namespace
}  // namespace title
