/*
 * Sets filters, wrapping, levels and biases on one texture and reads the effect back from drawn
 * pixels. SetUp makes the texture and leaves it bound, so the tests fill it with GiveLevel, change
 * a parameter and look at a quad through PixelOfQuad. Parameters last from one step to the next,
 * so the order within a test matters. Getters are checked for what was set, which can differ from
 * what is drawn.
 */
#include "title/engine/render/texture_parameters.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

class TextureParametersTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    GfxEnable(kGfxTexture2D);
    u32 id;
    GfxGenTextures(1, &id);
    GfxBindTexture(kGfxTexture2D, id);
    texture_ = id;
  }

  // Texels are 32-bit numbers, handed over as bytes, hence four for each; there must be width x
  // height of them.
  static void GiveLevel(uint32_t level, uint32_t width, uint32_t height, const std::vector<u32>& texels) {
    GfxTexImage2D(kGfxTexture2D, level, kGfxArgb8, width, height, kGfxUnsignedByte,
                  {reinterpret_cast<const uint8_t*>(texels.data()), 4 * texels.size()});
  }
  uint32_t PixelOfQuad(int x = 640) {
    DrawQuad({1, 1, 1, 1});
    return Pixel(x, 360);
  }

  uint32_t texture_;
};

TEST_F(TextureParametersTest, FilterAndRepeat) {
  GiveLevel(0, 2, 1, {kBlack, kRed});
  GfxMatrixMode(kGfxTexture);
  // At 1280 pixels across, x = 320 is 0.25 of the quad and 0.5 in the texture, right between black
  // and red, so linear filtering gives half red. x = 800 is 1.25: clamped it stays red, repeated
  // it is 0.25 and black, mirrored it is 0.75 and red.
  GfxScale({2, 1, 1});  // the right half of the picture shows what is beyond the texture
  const struct {
    uint32_t parameter, value;
    int x;
    uint32_t color;
  } cases[] = {
      {kGfxTextureMagFilter, kGfxLinear, 320, 0xFF800000}, {kGfxTextureMagFilter, kGfxNearest, 300, kBlack},
      {kGfxTextureWrapS, kGfxClampToEdge, 800, kRed},      {kGfxTextureWrapS, kGfxRepeat, 800, kBlack},
      {kGfxTextureWrapS, kGfxMirroredRepeat, 800, kRed},   {kGfxTextureWrapS, kGfxMirroredRepeat, 1200, kBlack},
      {kGfxTextureWrapS, kGfxClampToBorder, 800, 0},       {kGfxTextureWrapS, 0x812E, 800, 0},  // is none
  };
  // Each case keeps what the earlier ones set. The last value is unknown and ignored, so the
  // border of the case before it still shows.
  for (const auto& [parameter, value, x, color] : cases) {
    GfxTexParameter(kGfxTexture2D, parameter, value);
    EXPECT_EQ(PixelOfQuad(x), color) << std::hex << value;
  }
  GfxTexParameterv(kGfxTexture2D, kGfxTextureBorderColor, {0.5f, 0, 0, 1});
  EXPECT_EQ(PixelOfQuad(800), 0xFFFFFFFF);

  int32_t wrap = 0;
  GfxGetTexLevelParameter(kGfxTexture2D, 0, kGfxTextureWrapS, &wrap);
  EXPECT_EQ(wrap, kGfxClampToBorder);
  Vec4 border;
  // The border is drawn white because one float isn't 0, but the getter returns the four floats as
  // given.
  GfxGetTexLevelParameter(kGfxTexture2D, 0, kGfxTextureBorderColor, &border);
  EXPECT_EQ(border, (Vec4{0.5f, 0, 0, 1}));
}

TEST_F(TextureParametersTest, ChooseLevels) {
  // Comes before the first level, since the image is made with the levels up to this one.
  GfxTexParameter(kGfxTexture2D, kGfxTextureMaxLevel, 2);
  GiveLevel(0, 4, 4, std::vector<u32>(16, kRed));
  GiveLevel(1, 2, 2, std::vector<u32>(4, kGreen));
  GiveLevel(2, 1, 1, {kBlue});
  GfxMatrixMode(kGfxTexture);
  // 4 texels x 640 over 1280 pixels are 2 for each pixel, and log2(2) chooses level 1, the green
  // one. A bias of 1 then leads to level 2, and one of -1 to level 0.
  GfxScale({640, 360, 1});  // two texels for each pixel

  EXPECT_EQ(PixelOfQuad(), kRed) << "without a filter for levels the first is used";
  GfxTexParameterf(kGfxTexture2D, kGfxTextureMinFilter, kGfxLinearMipmapNearest);
  EXPECT_EQ(PixelOfQuad(), kGreen);
  GfxTexParameter(kGfxTexture2D, kGfxTextureBaseLevel, 2);
  EXPECT_EQ(PixelOfQuad(), kBlue);
  GfxTexParameter(kGfxTexture2D, kGfxTextureBaseLevel, 0);

  GfxTexEnv(kGfxTextureFilterControl, kGfxTextureLodBias, 1);
  EXPECT_EQ(PixelOfQuad(), kBlue);
  GfxBindTexture(kGfxTexture2D, texture_);
  EXPECT_EQ(PixelOfQuad(), kGreen) << "the unit's bias lasts until the next texture";
  GfxTexParameterf(kGfxTexture2D, kGfxTextureLodBias, -1);
  GfxBindTexture(kGfxTexture2D, texture_);
  EXPECT_EQ(PixelOfQuad(), kRed) << "the texture's bias lasts";
}

TEST_F(TextureParametersTest, TellSizesThatWereGiven) {
  GfxTexParameter(kGfxTexture2D, kGfxTextureMaxLevel, 1);
  // Half of 6 x 3 would be 3 x 1, so the 1 x 1 expected for level 1 can't come from halving.
  GiveLevel(0, 6, 3, std::vector<u32>(18));
  int32_t width = 0, height = 0;
  const auto ask = [&](uint32_t target, uint32_t level) {
    // A size that the getter doesn't write stays -1, which tells it from a real answer.
    width = height = -1;
    GfxGetTexLevelParameter(target, level, kGfxTextureWidth, &width);
    GfxGetTexLevelParameter(target, level, kGfxTextureHeight, &height);
    return std::pair(width, height);
  };
  EXPECT_EQ(ask(kGfxTexture2D, 0), std::pair(6, 3));
  EXPECT_EQ(ask(kGfxTexture2D, 1), std::pair(1, 1));
  EXPECT_EQ(ask(kGfxTextureCube, 0), std::pair(-1, -1)) << "none is bound";
}

}  // namespace
}  // namespace title
