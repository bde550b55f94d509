/*
 * Checks the stack by changing state between push and pop and reading it back, often through the
 * blend source, which belongs to the color buffer group.
 */
#include "title/engine/render/attrib_stack.h"

#include <gmock/gmock.h>

#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

class AttribStackTest : public testing::Test {
 protected:
  void SetUp() override {
    // On only while the device is made, so that later code finds the switch off.
    graphics::UseNoRasterizer();
    InitVideoDevice();
    graphics::UseNoRasterizer(false);
  }

  static int32_t BlendSource() {
    int32_t source;
    GfxGetIntegers(kGfxBlendSource, &source);
    return source;
  }
};

TEST_F(AttribStackTest, RestoresTheGroupsThatWereSaved) {
  GfxPushAttrib(kGfxEnableGroup);
  GfxEnable(kGfxBlend);
  GfxEnable(kGfxNormalize);
  GfxEnable(kGfxLight0 + 7);
  GfxDisable(kGfxDither);
  GfxEnable(kGfxTexture2D);
  GfxEnable(kGfxVertexProgram);
  // Not part of the enable group, so it outlives the pop.
  GfxBlendFunc(kGfxSourceAlpha, kGfxOne);
  GfxPopAttrib();
  // The plus signs turn the enumerators into integers, so that the list has one type.
  for (const uint32_t restored : {+kGfxBlend, +kGfxNormalize, kGfxLight0 + 7}) EXPECT_FALSE(GfxIsEnabled(restored));
  EXPECT_TRUE(GfxIsEnabled(kGfxDither));
  EXPECT_TRUE(GfxIsEnabled(kGfxTexture2D) && GfxIsEnabled(kGfxVertexProgram));  // never saved
  EXPECT_EQ(BlendSource(), kGfxSourceAlpha);

  // What an inner level didn't save is still the outer level's to restore.
  GfxPushAttrib(kGfxColorBufferGroup);
  // Saves depth only, so its pop leaves the blend source at kGfxZero.
  GfxPushAttrib(kGfxDepthGroup);
  GfxBlendFunc(kGfxZero, kGfxOne);
  GfxPopAttrib();
  EXPECT_EQ(BlendSource(), kGfxZero);
  GfxPopAttrib();
  EXPECT_EQ(BlendSource(), kGfxSourceAlpha);
}

TEST_F(AttribStackTest, HoldsSixteenLevels) {
  for (int level = 0; level < 17; ++level) {
    // The level number serves as the blend source, to tell the levels apart. The push at level 16
    // is the seventeenth and is ignored, so the first pop gives 15.
    GfxBlendFunc(level, kGfxZero);
    GfxPushAttrib(kGfxColorBufferGroup);
  }
  for (int level = 15; level >= 0; --level) {
    GfxPopAttrib();
    EXPECT_EQ(BlendSource(), level);
  }
  GfxBlendFunc(kGfxOne, kGfxZero);
  // The stack is empty by now, so the blend source must stay as it was just set.
  GfxPopAttrib();
  EXPECT_EQ(BlendSource(), kGfxOne);
}

}  // namespace
}  // namespace title
