/*
 * Checks what light, material and fog calls leave in attribState, without drawing anything. SetUp
 * makes a video device that has no rasterizer, and the tests then set values and read them back,
 * either from the state itself or through the getters. Besides plain values they cover what is
 * derived when a value is set, what a push and pop restore, and which codes must change nothing.
 */
#include "title/engine/render/lighting.h"

#include <gmock/gmock.h>

#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

class LightingTest : public testing::Test {
 protected:
  void SetUp() override {
    graphics::UseNoRasterizer();
    InitVideoDevice();
    // The switch is on only while the device is made, so that other tests in the process get a
    // rasterizer again.
    graphics::UseNoRasterizer(false);
  }

  const std::array<GfxLightRecord, 8>& lights = attribState.lighting.lights;
};

TEST_F(LightingTest, PlacesLightsInEyeSpaceAndKeepsThemThere) {
  GfxTranslate({5, 0, 0});
  GfxRotate(90, {0, 0, 1});  // x becomes y
  // The turn takes (2, 0, 1) to (0, 2, 1) and the offset then makes it (5, 2, 1).
  GfxLightfv(kGfxLight0, kGfxPosition, {2, 0, 1, 1});
  GfxLightfv(kGfxLight0, kGfxSpotDirection, {1, 0, 0});
  // Kept as a cosine: 60 degrees become 0.5.
  GfxLightfv(kGfxLight0, kGfxSpotCutoff, {60});
  GfxLightfv(kGfxLight0 + 1, kGfxPosition, {2, 0, 1, 0});
  const auto expectPlaced = [&] {
    EXPECT_LT(Length(Vec3{lights[0].position.x, lights[0].position.y, lights[0].position.z} - Vec3{5, 2, 1}), 1e-5f);
    EXPECT_LT(Length(lights[0].spotDirection - Vec3{0, 1, 0}), 1e-5f);
    EXPECT_NEAR(lights[0].spotCutoff, 0.5f, 1e-6f);
    EXPECT_EQ(lights[1].position, (Vec4{2, 0, 1, 0}));
  };
  expectPlaced();

  // The modelview matrix of the pop has nothing to do with lights that were placed before the push.
  GfxPushAttrib(kGfxLightingGroup);
  GfxLightfv(kGfxLight0, kGfxPosition, {9, 9, 9, 1});
  GfxLightfv(kGfxLight0, kGfxSpotCutoff, {10});
  // Clears the marks of the calls above, so that the mark found at the end can only come from the
  // pop.
  changedConstants = {};
  GfxPopAttrib();
  expectPlaced();
  EXPECT_TRUE(changedConstants.lights[0]);
}

TEST_F(LightingTest, IgnoresWhatItDoesntKnow) {
  const AttribState before = attribState;
  GfxLightfv(kGfxLight0 + 8, kGfxDiffuse, {1, 2, 3, 4});
  GfxLightfv(kGfxLight0 - 1, kGfxDiffuse, {1, 2, 3, 4});
  GfxMaterialfv(kGfxClockwise, kGfxDiffuse, {1, 2, 3, 4});
  GfxMaterialfv(kGfxFront, kGfxPosition, {1, 2, 3, 4});
  GfxFogf(0x0B67, 1);
  GfxEnable(kGfxLight0 + 8);
  GfxEnable(kGfxTexture1D);
  GfxEnable(0x0B90);
  EXPECT_EQ(before.lighting, attribState.lighting);
  EXPECT_EQ(before.fog, attribState.fog);
  EXPECT_EQ(before.texturing, attribState.texturing);
  EXPECT_FALSE(GfxIsEnabled(0x0B90));

  // Four different numbers, so that a write to one of them would show.
  Vec4 untouched{1, 2, 3, 4};
  GfxGetMaterialfv(kGfxFrontAndBack, kGfxDiffuse, &untouched);
  GfxGetFloats(0x0B70, &untouched.x);
  GfxGetFloats(kGfxModelViewMatrix, nullptr);
  EXPECT_EQ(untouched, (Vec4{1, 2, 3, 4}));
}

TEST_F(LightingTest, FogReachesFromStartToEnd) {
  // The scale is 1 / (end - start): 1 / 100 is 0.01 and 1 / -10 is -0.1. An empty range gives 0
  // instead of a division by zero.
  const struct { float start, end, scale; } cases[] = {{10, 110, 0.01f}, {10, 0, -0.1f}, {10, 10, 0}};
  for (const auto& test : cases) {
    GfxFogf(kGfxFogStart, test.start);
    GfxFogf(kGfxFogEnd, test.end);
    EXPECT_FLOAT_EQ(attribState.fog.scale, test.scale);
  }
}

TEST_F(LightingTest, MaterialsAreSetForOneFaceOrBoth) {
  GfxMaterialf(kGfxFrontAndBack, kGfxShininess, 32);
  GfxMaterialfv(kGfxBack, kGfxEmission, {1, 2, 3, 4});
  Vec4 value;
  for (const uint32_t face : {kGfxFront, kGfxBack}) {
    GfxGetMaterialfv(face, kGfxShininess, &value);
    // A single number is read back in all four parts.
    EXPECT_EQ(value, (Vec4{32, 32, 32, 32}));
    GfxGetMaterialfv(face, kGfxEmission, &value);
    EXPECT_EQ(value, face == kGfxBack ? (Vec4{1, 2, 3, 4}) : (Vec4{0, 0, 0, 1}));
  }
}

}  // namespace
}  // namespace title
