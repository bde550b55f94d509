/*
 * Checks brightness at three depths: the luminance measured from a drawn scene, the global color
 * that the exposure task sets, and the factor of flashing points alone. The adaptive test closes
 * the loop itself: it draws gray at the last brightness, measures it, and runs the tasks for the
 * next brightness. Each such run, and each update of the points, counts as a frame of time, so
 * expected values depend on how many calls came before.
 */
#include "title/engine/screen_effects/exposure.h"

#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/render/global_color.h"
#include "title/engine/screen_effects/flash.h"
#include "title/engine/screen_effects/luminance.h"

namespace title {
namespace {

/// As television weighs them.
double Luminance(const Vec4& color) { return 0.299 * color.x + 0.587 * color.y + 0.114 * color.z; }

void Fill(const Vec4& color) {
  RenderBindTargetRecord(RenderPassGet(kSceneRecord));
  GfxClearColor(color.x, color.y, color.z, 0);
  GfxClear(kGfxColor);
  RenderBindTargetRecord(nullptr);
}

using LuminanceTest = SceneTest;

TEST_F(LuminanceTest, WeighsTheMiddleOfTheScene) {
  const Vec4 left{1, 0.2f, 0.6f, 1}, right{0, 0.4f, 0.2f, 1};
  Fill(right);
  RenderBindTargetRecord(RenderPassGet(kSceneRecord));
  GfxViewport(0, 0, 480, kScreenHeight);  // covers a quarter of the middle
  DrawQuad(left);
  RenderBindTargetRecord(nullptr);

  // The luminances are 0.4848 and 0.2576, so the extremes give 0.3712 and the average 0.3144; a
  // weight of 0.3 lies between them, at 0.354.
  const double extremes = (Luminance(left) + Luminance(right)) / 2;
  const double average = 0.25 * Luminance(left) + 0.75 * Luminance(right);
  for (const float weight : {0.f, 0.3f, 1.f}) {
    float measured = 0;
    // The measure lags by two calls, so the third is the first to return this scene.
    for (int frame = 0; frame < 3; ++frame) measured = ExposureMeasure(weight);
    EXPECT_NEAR(measured, extremes * (1 - weight) + average * weight, 0.003) << weight;
  }
}

class ExposureTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    tone_ = {.targetLuminance = 0.4f, .measureWeight = 1, .lowestLevel = 0.2f, .highestLevel = 3, .fixedLevel = 1};
    ExposureTaskCreate();
  }
  float Brightness() {
    Task55Reset();
    TaskRunFrame();
    return RenderGetGlobalColor().x;
  }

  SceneTone& tone_ = OnlyEnvironment().tone;
};

// The brightness needed is 0.4 / scene: 1.6 for 0.25 and 0.44 for 0.9. For 0.1 it would be 4, but
// the highest level of 3 stops it, which leaves 0.3.
TEST_F(ExposureTest, BringsTheSceneToItsLuminance) {
  tone_.isAdaptive = true;
  const struct {
    float scene;     ///< as bright as it would be with a brightness of 1
    float expected;  ///< the luminance that it gets
  } cases[] = {{0.25f, 0.4f}, {0.9f, 0.4f}, {0.1f, 0.3f}};
  for (const auto& [scene, expected] : cases) {
    float brightness = Brightness();
    for (int frame = 0; frame < 400; ++frame) {
      const float gray = std::min(scene * brightness, 1.f);
      Fill({gray, gray, gray, 1});
      ExposureMeasureDraw();
      const float next = Brightness();
      // In one frame the brightness may fall by 0.05 but rise by only 0.03; the rest is tolerance.
      ASSERT_GE(next - brightness, -0.0501f);
      ASSERT_LE(next - brightness, 0.0301f);
      brightness = next;
    }
    EXPECT_NEAR(scene * brightness, expected, 0.01f);
  }
}

TEST_F(ExposureTest, TheSunDazzlesUntilTheEyeGetsUsedToIt) {
  tone_.fixedLevel = 0.5f;
  EXPECT_FLOAT_EQ(Brightness(), 0.5f);
  tone_.glare = {.isOn = 1, .innerAngle = 10, .outerAngle = 50, .glareLevel = 3, .adaptedLevel = 1.4f, .time = 0.5f};
  // An angle of 0 puts the sun straight ahead, along -z.
  const auto turnSun = [](float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    LightGetParams(0).direction = {std::sin(angle), 0, -std::cos(angle)};
  };
  turnSun(60);
  EXPECT_FLOAT_EQ(Brightness(), 0.5f);
  turnSun(30);
  // 30 degrees is halfway between the outer and the inner angle, so the factor is halfway from 1
  // to 3.
  EXPECT_NEAR(Brightness(), 0.5f * 2, 1e-4f);
  turnSun(5);
  EXPECT_NEAR(Brightness(), 0.5f * 3, 1e-4f);
  for (int frame = 0; frame < 30; ++frame) Brightness();
  // This is the 31st frame after the first one in full glare.
  EXPECT_NEAR(Brightness(), 0.5f * (1.4f + 1.6f * std::exp(-31 / 60.f / 0.5f)), 1e-3f);
  turnSun(60);
  EXPECT_FLOAT_EQ(Brightness(), 0.5f);
}

class FlashTest : public SceneTest {
 protected:
  /// Looks from 10 metres away at a sphere whose square covers so much of the picture.
  static Sphere Covering(float part) {
    // The square's side is twice the radius, hence the half: for 0.3 the side is 14.6 and the
    // radius 7.3. Parts above 0.5625 would be higher than the picture and be cut.
    const float height = 20, width = height * 16 / 9;  // of the picture, there
    return {{0, 0, -10}, std::sqrt(part * width * height) / 2};
  }
  float After(int frames) {
    float factor = 0;
    while (frames--) factor = points_.Update(params_);
    return factor;
  }

  /// Counts what covers from a tenth of the picture to a half.
  FlashParams params_{.isOn = 1,
                      .upperCoverage = 50000,
                      .lowerCoverage = 10000,
                      .flashLevel = 5,
                      .afterLevel = 1,
                      .fadeStart = 100,
                      .rampStart = 0.5f,
                      .rampEnd = 1,
                      .fadeTime = 0.1f};
  FlashingPoints points_;
};

TEST_F(FlashTest, IsAsStrongAsItIsLarge) {
  const struct {
    float part, factor;
  } cases[] = {{0.05f, 1}, {0.1001f, 1}, {0.2f, 2}, {0.3f, 3}, {0.5f, 5}, {0.55f, 5}};
  // A part of 0.2 scores (0.2 - 0.1) / (0.5 - 0.1) = 0.25, which gives 1 + 0.25 * 4 = 2.
  for (const auto& [part, factor] : cases) {
    points_ = {};
    points_.Add(Covering(part), 2);
    EXPECT_NEAR(After(1), factor, 0.01f) << part;
  }
}

TEST_F(FlashTest, TakesItsCourse) {
  points_.Add(Covering(0.3f), 2);
  // The flash is 29/60 of a second old, just before the ramp starts at 0.5.
  EXPECT_NEAR(After(29), 3, 0.01f);
  EXPECT_NEAR(After(16), 2, 0.01f);  // after three quarters of a second
  EXPECT_NEAR(After(16), 1, 0.01f);

  params_.fadeStart = 0.25f;
  points_.Add(Covering(0.3f), 2);
  EXPECT_NEAR(After(15), 3, 0.01f);
  EXPECT_NEAR(After(6), 1 + 2 * std::exp(-1.f), 0.02f) << "the eye gets used to it";
}

TEST_F(FlashTest, TheLargestCounts) {
  points_.Add(Covering(0.2f), 2);
  points_.Add(Covering(0.4f), 2);
  points_.Add({{0, 0, 10}, 5}, 2);  // behind the viewer
  points_.Add(Covering(0.3f), 2);
  EXPECT_NEAR(After(1), 4, 0.01f);
  // It scores 0.5 against the running flash's 0.75, which is still bright, so nothing changes.
  points_.Add(Covering(0.3f), 2);
  EXPECT_NEAR(After(1), 4, 0.01f);
  points_.Add(Covering(0.5f), 2);
  EXPECT_NEAR(After(1), 5, 0.01f);
  params_.isOn = 0;
  EXPECT_EQ(After(1), 1);
}

}  // namespace
}  // namespace title
