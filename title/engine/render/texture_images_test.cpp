/*
 * Fills textures and checks the result in two ways: by drawing a white quad and looking at a
 * pixel, and by reading the level back. The fixture binds a fresh texture before each test, and
 * the calls that fill or read find it through its target. The later tests put the image in a
 * buffer's memory, or fill it by copying colors or depth that were drawn.
 */
#include "title/engine/render/texture_images.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using Bytes = std::vector<uint8_t>;

/// A new texture is bound.
class TextureImagesTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    GfxEnable(kGfxTexture2D);
    BindNewTexture();
  }
  static void BindNewTexture(uint32_t target = kGfxTexture2D) {
    u32 id;
    GfxGenTextures(1, &id);
    GfxBindTexture(target, id);
  }
  // The quad is white, so the pixel shows what the texture yields by itself, as 0xAARRGGBB.
  uint32_t PixelOfQuad() {
    GfxClear(kGfxColor);
    DrawQuad({1, 1, 1, 1});
    return Pixel();
  }
  // The bytes start as zeros, so a read that is refused returns zeros; IgnoreWhatDoesNotFit relies
  // on that.
  static Bytes Read(size_t size, uint32_t target = kGfxTexture2D, uint32_t level = 0) {
    Bytes texels(size);
    GfxGetTexImage(target, level, texels);
    return texels;
  }
};

TEST_F(TextureImagesTest, ComeInEveryFormat) {
  // The first color is 0xF800 with its low byte first, which is pure red in 5, 6 and 5 bits. The
  // last four bytes pick a color for each texel, and 0 picks the first.
  const Bytes red = {0x00, 0xF8, 0, 0, 0, 0, 0, 0};  // a block of DXT1
  // Blocks of DXT3 and DXT5 have 16 bytes: 8 for alpha, then 8 for color.
  const auto withAlpha = [&](Bytes alpha) {
    alpha.insert(alpha.end(), red.begin(), red.end());
    return alpha;
  };
  // Small channels are widened to the full range: in "4 bits", red 0xF becomes 0xFF and alpha 8
  // becomes 0x88. Channels that a format lacks are filled in: "alpha" comes with black, and "one
  // float" of 0.5 gives red 0x80 with the others at 0xFF.
  const struct {
    const char* name;
    uint32_t format;
    Bytes texel;
    uint32_t color;
  } cases[] = {
      {"alpha", kGfxAlpha8, {0x80}, 0x80000000},
      {"luminance", kGfxLuminance8, {0x40}, 0xFF404040},
      {"5 bits", kGfxRgb5, {0x1F, 0x00}, 0xFFFF0000},
      {"5 bits and alpha", kGfxRgb5A1, {0xE0, 0x03}, 0x0000FF00},
      {"4 bits", kGfxRgba4, {0x0F, 0x80}, 0x88FF0000},
      {"three bytes", kGfxRgb8, {0xFF, 0x80, 0x00}, 0xFFFF8000},
      {"four bytes", kGfxRgba8, {0xFF, 0x80, 0x00, 0x40}, 0x40FF8000},
      {"a word", kGfxArgb8, {0x40, 0xFF, 0x80, 0x00}, 0x40FF8000},
      {"two channels", kGfxTwoChannels8, {0x40, 0x80}, 0xFF8040FF},
      {"DXT1", kGfxDxt1, red, kRed},
      {"DXT1 with alpha", kGfxDxt1Alpha, {0, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF}, 0},
      {"DXT3", kGfxDxt3, withAlpha(Bytes(8, 0x88)), 0x88FF0000},
      {"DXT5", kGfxDxt5, withAlpha({0x40, 0x40, 0, 0, 0, 0, 0, 0}), 0x40FF0000},
      {"halves", kGfxRgba16Float, {0x3C, 0, 0x38, 0, 0, 0, 0x3C, 0}, 0xFFFF8000},
      {"floats", kGfxRgba32Float, {0x3F, 0x80, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0x3F, 0, 0, 0}, 0x80FF0000},
      {"one float", kGfxLuminance32Float, {0x3F, 0, 0, 0}, 0xFF80FFFF},
      {"two halves", kGfxLuminanceAlpha16Float, {0x38, 0, 0x3C, 0}, 0xFF808080},
  };
  for (const auto& [name, format, texel, color] : cases) {
    SCOPED_TRACE(name);
    BindNewTexture();
    // The type stays the same even for the float formats, since the texels are already laid out as
    // the format holds them. TurnFloatsIntoHalves covers the type that asks for a conversion.
    GfxTexImage2D(kGfxTexture2D, 0, format, 1, 1, kGfxUnsignedByte, texel);
    EXPECT_EQ(PixelOfQuad(), color);
    // A level is read as the texture holds it, so three-byte texels aren't expected back as they
    // were given.
    if (format != kGfxRgb8) {
      EXPECT_EQ(Read(texel.size()), texel);
    }
  }
}

TEST_F(TextureImagesTest, AreFilledToTheirEdgesWithBlocks) {
  // This must come before the first level, which fixes how many levels the image has.
  GfxTexParameter(kGfxTexture2D, kGfxTextureMaxLevel, 9);
  // The sides are 12, 6, 3 and 1. Each level has its own byte value, so one that was written over
  // another would show.
  for (uint32_t level = 0, side = 12; side > 0; ++level, side /= 2) {
    // Rounded up, since a partly covered block is stored whole: 12, 6, 3 and 1 texels take 3, 2, 1
    // and 1 blocks a side, or 72, 32, 8 and 8 bytes in all.
    const size_t blocks = (side + 3) / 4;
    const Bytes texels(8 * blocks * blocks, uint8_t(level + 1));
    GfxTexImage2D(kGfxTexture2D, level, kGfxDxt1, side, side, kGfxUnsignedByte, texels);
    EXPECT_EQ(Read(texels.size(), kGfxTexture2D, level), texels) << side;
  }
}

// 65504 is the largest half, 0x7BFF, and 1e6 is clamped to it instead of becoming infinite. Tiny
// values are cut off, not rounded: 3e-8 is slightly more than half of the smallest step, 2 to the
// power of -24, and still gives 0.
TEST_F(TextureImagesTest, TurnFloatsIntoHalves) {
  const std::vector<f32> floats = {0.5f, -2, 65504, 1e6f, 6.1e-5f, 3e-8f};
  GfxTexImage2D(kGfxTexture2D, 0, kGfxLuminanceAlpha16Float, 3, 1, kGfxFloat,
                {reinterpret_cast<const uint8_t*>(floats.data()), 4 * floats.size()});
  EXPECT_EQ(Read(12), (Bytes{0x38, 0x00, 0xC0, 0x00, 0x7B, 0xFF, 0x7B, 0xFF, 0x03, 0xFF, 0, 0}));
}

// The calls after the first fail for one reason each: too large, a level that the image lacks,
// another format, a byte too few, a level beyond the 13 that a TextureObject has, and an unknown
// format. Otherwise they have texels enough, so that nothing else can be the cause.
TEST_F(TextureImagesTest, IgnoreWhatDoesNotFit) {
  const Bytes first(16, 1), texels(64, 2);
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 2, 2, kGfxUnsignedByte, first);
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 4, 4, kGfxUnsignedByte, texels);
  GfxTexImage2D(kGfxTexture2D, 1, kGfxRgba8, 1, 1, kGfxUnsignedByte, texels);
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba32Float, 2, 2, kGfxUnsignedByte, texels);
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 2, 2, kGfxUnsignedByte, std::span(texels).first(15));
  GfxTexImage2D(kGfxTexture2D, 13, kGfxRgba8, 2, 2, kGfxUnsignedByte, texels);
  GfxTexImage2D(kGfxTexture2D, 0, 0x1908, 2, 2, kGfxUnsignedByte, texels);
  EXPECT_EQ(Read(16), first);
  EXPECT_EQ(Read(15), Bytes(15)) << "there isn't room for all";

  // A smaller size does fit. It fills the left column and leaves the right one, so old and new
  // texels alternate.
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 2, kGfxUnsignedByte, texels);
  EXPECT_EQ(Read(16), (Bytes{2, 2, 2, 2, 1, 1, 1, 1, 2, 2, 2, 2, 1, 1, 1, 1}));
}

TEST_F(TextureImagesTest, OfCubesHaveSixFaces) {
  BindNewTexture(kGfxTextureCube);
  for (uint8_t face = 0; face < 6; ++face) {
    GfxTexImage2D(kGfxTextureCubeFace0 + face, 0, kGfxLuminance8, 1, 1, kGfxUnsignedByte, Bytes{face});
  }
  // Read in a loop of its own, after all faces are filled, so that a face that landed on another
  // is noticed.
  for (uint8_t face = 0; face < 6; ++face) EXPECT_EQ(Read(1, kGfxTextureCubeFace0 + face), Bytes{face});
}

TEST_F(TextureImagesTest, LieInABufferThatIsBound) {
  u32 buffer;
  GfxGenBuffers(1, &buffer);
  GfxBindBuffer(kGfxPixelUnpackBuffer, buffer);
  const Bytes pixels = {0, 0, 0, 0, 255, 0, 0, 255};
  GfxBufferData(kGfxPixelUnpackBuffer, uint32_t(pixels.size()), pixels.data());
  // The span is empty and its pointer carries the offset into the bound buffer. Its size therefore
  // says nothing about how many texels there are.
  const auto at = [](uint32_t offset) { return std::span(static_cast<const uint8_t*>(BufferOffset(offset)), 0); };
  // Offset 4 skips the first texel and begins at the red one.
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, at(4));
  EXPECT_EQ(PixelOfQuad(), kRed);

  // Byte 5 is the green of that texel. The image lies in the buffer, so red turns to yellow
  // without the level being given again.
  static_cast<uint8_t*>(GfxMapBuffer(kGfxPixelUnpackBuffer))[5] = 255;
  GfxUnmapBuffer(kGfxPixelUnpackBuffer);
  GfxBindTexture(kGfxTexture2D, 1);
  EXPECT_EQ(PixelOfQuad(), 0xFFFFFF00);

  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, at(8));
  EXPECT_EQ(PixelOfQuad(), kBlack) << "the buffer ends there";
}

TEST_F(TextureImagesTest, ReceiveWhatWasDrawn) {
  GfxTexImage2D(kGfxTexture2D, 0, kGfxArgb8, 4, 2, kGfxUnsignedByte, Bytes(32));
  // Without the texture, the quad is drawn in its own red.
  GfxDisable(kGfxTexture2D);
  GfxViewport(8, 6, 2, 1);
  DrawQuad({1, 0, 0, 1});
  GfxCopyTexSubImage2D(kGfxTexture2D, 0, 1, 0, 8, 6, 2, 1);
  GfxCopyTexSubImage2D(kGfxTexture2D, 1, 0, 0, 8, 6, 2, 1);  // no such level
  Bytes expected(32);
  // The bottom row of the 4 x 2 level holds texels 4 to 7, and an x offset of 1 leads to 5 and 6.
  // Each begins with alpha and red, which are both 0xFF here.
  for (int texel : {5, 6}) expected[4 * texel] = expected[4 * texel + 1] = 0xFF;
  EXPECT_EQ(Read(32), expected) << "offsets count from the bottom";
}

TEST_F(TextureImagesTest, ReceiveDepth) {
  u32 framebuffer, textures[3];
  GfxGenTextures(3, textures);
  // The first texture is for color, the others for depth. The last one stays bound and receives
  // the copy, while the second is drawn to.
  for (u32& texture : textures) {
    GfxBindTexture(kGfxTexture2D, texture);
    GfxTexImage2D(kGfxTexture2D, 0, &texture == textures ? kGfxRgba8 : kGfxDepth24Texels, 8, 8, 0, {});
  }
  GfxGenFramebuffers(1, &framebuffer);
  GfxBindFramebuffer(framebuffer);
  GfxFramebufferTexture2D(kGfxColorAttachment, kGfxTexture2D, textures[0], 0);
  GfxFramebufferTexture2D(kGfxDepthAttachment, kGfxTexture2D, textures[1], 0);
  GfxBindFramebuffer(framebuffer);
  GfxClearDepth(0.75f);
  GfxClear(kGfxDepth);
  GfxCopyTexSubImage2D(kGfxTexture2D, 0, 0, 0, 0, 0, 8, 8);
  const Bytes depths = Read(256);
  // The two high bytes of the first depth come first, so they are compared as a 16-bit number:
  // 0.75 * 65535 is about 49151.
  EXPECT_NEAR(depths[0] << 8 | depths[1], 0.75 * 0xFFFF, 1);
}

}  // namespace
}  // namespace title
