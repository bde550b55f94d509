/*
 * Draws into small framebuffers and reads their textures back to see when the copy happens.
 * MakeTarget builds a framebuffer with color and depth, Fill binds it and draws one color, and
 * Texel reads the texture. A texture is expected to change only once another framebuffer has been
 * bound, so the tests bind something else between Fill and Texel.
 */
#include "title/engine/render/framebuffers.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

constexpr int kSize = 32;

class FramebufferTest : public RenderTest {
 protected:
  struct Target {
    u32 framebuffer, texture, depth;
  };

  /// Goes back to the screen's picture.
  static Target MakeTarget() {
    Target target;
    GfxGenFramebuffers(1, &target.framebuffer);
    GfxBindFramebuffer(target.framebuffer);
    target.texture = Attach(kGfxColorAttachment, kGfxArgb8);
    target.depth = Attach(kGfxDepthAttachment, kGfxDepth24Texels);
    // Nothing was attached at the first bind, so leaving copies nothing, and the framebuffer can
    // be configured afterwards.
    GfxBindFramebuffer(0);
    return target;
  }

  static void Fill(const Target& target, const Vec4& color) {
    GfxBindFramebuffer(target.framebuffer);
    // Stays set after the test goes back to the screen, which therefore needs its own viewport
    // again.
    GfxViewport(0, 0, kSize, kSize);
    GfxClear(kGfxColor | kGfxDepth);
    DrawQuad(color);
  }

  static uint32_t Texel(const Target& target) {
    u32 texels[kSize * kSize];
    GfxBindTexture(kGfxTexture2D, target.texture);
    GfxGetTexImage(kGfxTexture2D, 0, {reinterpret_cast<uint8_t*>(texels), sizeof texels});
    return texels[0];
  }

 private:
  static uint32_t Attach(uint32_t attachment, uint32_t format) {
    u32 texture;
    GfxGenTextures(1, &texture);
    GfxBindTexture(kGfxTexture2D, texture);
    // The vector holds zeros, so a texel reads 0 until something is copied to the texture.
    GfxTexImage2D(kGfxTexture2D, 0, format, kSize, kSize, kGfxUnsignedByte, std::vector<uint8_t>(4 * kSize * kSize));
    GfxFramebufferTexture2D(attachment, kGfxTexture2D, texture, 0);
    return texture;
  }
};

TEST_F(FramebufferTest, IsDrawnWithOnTheScreen) {
  const Target red = MakeTarget(), green = MakeTarget();
  Fill(red, {1, 0, 0, 1});
  EXPECT_EQ(Texel(red), 0u);  // not before another one is bound
  Fill(green, {0, 1, 0, 1});
  EXPECT_EQ(Texel(red), kRed);
  GfxBindFramebuffer(0);
  EXPECT_EQ(Texel(green), kGreen);

  GfxViewport(0, 0, kScreenWidth, kScreenHeight);
  GfxBindTexture(kGfxTexture2D, red.texture);
  GfxEnable(kGfxTexture2D);
  EXPECT_EQ(Pixel(), kBlack);
  // White leaves the texture's color unchanged, so red can only come from the texture.
  DrawQuad({1, 1, 1, 1});
  EXPECT_EQ(Pixel(), kRed);
}

TEST_F(FramebufferTest, KeepsItsTextureWhenItIsToldToDropTheColor) {
  const Target target = MakeTarget();
  GfxFramebufferConfigure(target.framebuffer, 0, 0, kGfxDropColor | kGfxDropDepth | kGfxFourSamples);
  Fill(target, {1, 0, 0, 1});
  // Reads the surface while it is still bound: the drawing worked, and only the copy is left out.
  EXPECT_EQ(Pixel(), kRed);
  GfxBindFramebuffer(0);
  EXPECT_EQ(Texel(target), 0u);
  // Options that aren't named persist: depth is still dropped and there are still four samples.
  GfxFramebufferConfigure(target.framebuffer, 0, 0, kGfxKeepColor);
  Fill(target, {1, 0, 0, 1});
  GfxBindFramebuffer(0);
  EXPECT_EQ(Texel(target), kRed);
}

TEST_F(FramebufferTest, IgnoresLevelsThatTheTextureDoesntHave) {
  const Target red = MakeTarget(), green = MakeTarget();
  GfxBindFramebuffer(red.framebuffer);
  // Only level 0 was made, so this is refused and the earlier attachment stays.
  GfxFramebufferTexture2D(kGfxColorAttachment, kGfxTexture2D, red.texture, 1);
  Fill(green, {0, 1, 0, 1});
  Fill(red, {1, 0, 0, 1});
  GfxBindFramebuffer(0);
  EXPECT_EQ(Texel(green), kGreen);
  EXPECT_EQ(Texel(red), kRed);
}

TEST_F(FramebufferTest, GivesAllIdsOrNone) {
  u32 ids[65];
  for (uint32_t i = 0; i < 64; ++i) ids[i] = i + 1;
  // The table outlives each test, so ids that others left in use are freed first.
  GfxDeleteFramebuffers(64, ids);
  GfxGenFramebuffers(65, ids);
  EXPECT_EQ(ids[0], 0u);
  GfxGenFramebuffers(64, ids);
  EXPECT_EQ(ids[63], 64u);
  GfxDeleteFramebuffers(1, &ids[2]);
  GfxGenFramebuffers(1, &ids[64]);
  // The lowest free id is given, here the 3 that was in `ids[2]`.
  EXPECT_EQ(ids[64], 3u);
}

}  // namespace
}  // namespace title
