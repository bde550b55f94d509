// What the environment gives to programs.
#include "title/engine/lighting/fog.h"

#include "title/engine/lighting/constants_test_util.h"
#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

// A test changes the environment through environment_, calls Apply and reads back the constants
// that programs would get.
class FogTest : public ConstantsTest {
 protected:
  void SetUp() override {
    ConstantsTest::SetUp();
    // The tone is computed from the global color, so each test starts from white.
    GfxSetGlobalColor({1, 1, 1, 1});
  }
  static void Apply() {
    // What a test changed in the preset takes hold with the reset.
    Task55Reset();
    RenderApplyFog();
  }

  // Making this reference also installs the rule that gives this preset to each mode and stage.
  Environment& environment_ = OnlyEnvironment();
};

TEST_F(FogTest, IsOnOrOff) {
  // Set while fog is still off, to show that it isn't passed on then.
  environment_.fogColor = {0.1f, 0.2f, 0.3f, 0.4f};
  Apply();
  EXPECT_THAT(FragmentConstant(9), IsColor(1, 1, 1, 0));
  EXPECT_FALSE(GfxIsEnabled(kGfxFog));
  environment_.hasFog = 1;
  Apply();
  EXPECT_THAT(FragmentConstant(9), IsColor(0.1f, 0.2f, 0.3f, 0.4f));
  EXPECT_TRUE(GfxIsEnabled(kGfxFog));
  environment_.hasFog = 0;
  Apply();
  EXPECT_FALSE(GfxIsEnabled(kGfxFog));
}

TEST_F(FogTest, ProgramsGetTheNumbersOfTheirScene) {
  constexpr int kRows = 5, kNumbers = 16, kFirst = 48;  // the first of a row isn't used
  // The same address as the table in fog.cpp, which can't be named here because it is in an
  // unnamed namespace.
  auto* const rows = static_cast<Vec4*>(TitleData(DataAddress(0x82536A70), kRows * kNumbers * sizeof(Vec4)));
  for (int i = 0; i < kRows * kNumbers; ++i) rows[i] = {float(i), 1, 2, 3};
  // The numbers run on from row to row, so row 4 ends with 4 * 16 + 15 = 79. Rows 5 and -1 don't
  // exist and give the numbers of row 0.
  for (const auto& [row, used] : {std::pair(0, 0), {4, 4}, {5, 0}, {-1, 0}}) {
    environment_.constantsRow = row;
    Apply();
    for (const int number : {1, 15}) {
      EXPECT_THAT(VertexConstant(kFirst + number), IsColor(float(used * kNumbers + number), 1, 2, 3)) << row;
    }
  }
  environment_.colorParams[0] = 5;
  environment_.colorParams[1] = 0.25f;
  environment_.colorParams[2] = 7;
  Apply();
  EXPECT_THAT(FragmentConstant(7), IsColor(5, 0.75f, 7, 1));
}

TEST_F(FogTest, ToneFollowsTheGlobalColor) {
  environment_.tone.luminanceScale = 0.5f;
  std::ranges::copy(std::array{1.f, 2.f, 3.f, 4.f, 5.f}, environment_.tone.targets);
  // Green has 0.587 of the luminance, which times 0.5 is 0.2935. The last two colors give 4.5 and
  // -0.5 and are cut to the limits.
  struct {
    Vec4 color;
    float level;
  } const cases[] = {{{1, 1, 1, 1}, 0.5f}, {{0, 1, 0, 1}, 0.2935f}, {{9, 9, 9, 1}, 1}, {{-1, -1, -1, 1}, 0}};
  for (const auto& [color, level] : cases) {
    GfxSetGlobalColor(color);
    Apply();
    EXPECT_THAT(FragmentConstant(4), IsColor(1 - level, 3 - level, 2 - level, level));
    EXPECT_THAT(FragmentConstant(5), IsColor(4 - level, 3 - level, 0, level));
    EXPECT_THAT(FragmentConstant(6), IsColor(5 - level, 3 - level, 2 - level, level));
  }
}

TEST_F(FogTest, SunIsRedNearTheHorizon) {
  const auto sunFrom = [this](const Vec3& direction) {
    LightGetParams(0).direction = direction;
    Apply();
    return VertexConstant(17);
  };
  // Computed with another program, from the optical depths of clear air with a little haze.
  EXPECT_THAT(sunFrom({0, 1, 0}), IsColor(0.8766452f, 0.8330795f, 0.7379731f, 1));
  // About 3 degrees above the horizon: blue loses nearly everything, red about seven eighths.
  EXPECT_THAT(sunFrom({0, 0.05f, 1}), IsColor(0.1262661f, 0.0566661f, 0.0084298f, 1));
}

TEST_F(FogTest, AirAndHazeScatterTheSunlight) {
  environment_.sky = {.distanceFactor = 3, .rayleigh = 2, .asymmetry = 0.5f, .mie = 0, .distance = 7};
  Apply();
  EXPECT_THAT(VertexConstant(19), IsColor(2 * 6.953e-06f, 2 * 1.176e-05f, 2 * 2.438e-05f, 0));
  // One is the reciprocal of the other, so the product is 1 in each color.
  EXPECT_THAT(Run("c[19] * c[22]"), IsColor(1, 1, 1, 0));
  EXPECT_THAT(VertexConstant(14), IsColor(0.75f, 1.5f, 1, 0));
  EXPECT_THAT(VertexConstant(16), IsColor(1, 21, 0, 0));
  // Now nothing scatters, and the reciprocal must be 0 rather than infinite.
  environment_.sky.rayleigh = 0;
  Apply();
  EXPECT_THAT(VertexConstant(22), IsColor(0, 0, 0, 0));
}

TEST_F(FogTest, GlobalColorTints) {
  const Vec4 saved = RenderGetGlobalColor();
  RenderApplyColorMul({0.5f, 0.25f, 1, 1});
  RenderApplyColorMul({0.5f, 0.25f, 1, 1});
  EXPECT_THAT(FragmentConstant(0), IsColor(0.25f, 0.0625f, 1, 1));
  // Only the alpha changes for a while; the tint must come through untouched.
  RenderPreDrawAlpha(0.125f);
  EXPECT_THAT(FragmentConstant(0), IsColor(0.25f, 0.0625f, 1, 0.125f));
  RenderPostDrawAlpha();
  EXPECT_THAT(FragmentConstant(0), IsColor(0.25f, 0.0625f, 1, 1));
  GfxSetGlobalColor(saved);
  EXPECT_THAT(FragmentConstant(0), IsColor(1, 1, 1, 1));
}

}  // namespace
}  // namespace title
