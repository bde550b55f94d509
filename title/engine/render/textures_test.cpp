/*
 * Checks how ids are given out, which unit a texture is drawn on and when its image appears.
 * MakeTexture leaves its texture bound to kGfxTexture2D and to the active unit, so tests choose
 * the unit before they call it.
 */
#include "title/engine/render/textures.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using testing::ElementsAre;

class TexturesTest : public RenderTest {
 protected:
  /// Bound now, and white without texels.
  static uint32_t MakeTexture(const std::vector<uint8_t>& rgba = {255, 255, 255, 255}, uint32_t size = 1) {
    u32 id;
    GfxGenTextures(1, &id);
    GfxBindTexture(kGfxTexture2D, id);
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, size, size, kGfxUnsignedByte, rgba);
    return id;
  }
};

TEST_F(TexturesTest, HaveTheLowestFreeIds) {
  u32 ids[3];
  GfxGenTextures(3, ids);
  EXPECT_THAT(ids, ElementsAre(1, 2, 3));
  GfxDeleteTextures(1, &ids[1]);
  EXPECT_FALSE(GfxIsTexture(2));
  EXPECT_TRUE(GfxIsTexture(3));

  // Ids 1 and 3 are taken, so 1198 are free. Asking for 1199 fills the array with zeros and uses
  // up none, as the next request shows: it gets 2, then 4 to 1200. The 7s prove that the zeros
  // were written.
  std::vector<u32> many(1199, 7);
  GfxGenTextures(1199, many.data());
  EXPECT_THAT(many, testing::Each(0));
  GfxGenTextures(1198, many.data());
  EXPECT_EQ(many[0], 2);
  EXPECT_EQ(many[1197], 1200);
}

TEST_F(TexturesTest, DrawOnTheUnitThatIsActiveWhenTheyAreBound) {
  GfxActiveTexture(kGfxTexture0 + 1);
  GfxEnable(kGfxTexture2D);
  u32 green = MakeTexture({0, 255, 0, 255});
  GfxActiveTexture(kGfxTexture0);
  GfxEnable(kGfxTexture2D);
  const uint32_t yellow = MakeTexture({255, 255, 0, 255});
  DrawQuad({1, 1, 1, 1});
  // Yellow (1, 1, 0) times green (0, 1, 0) is (0, 1, 0).
  EXPECT_EQ(Pixel(), kGreen) << "both textures multiply";

  GfxDeleteTextures(1, &green);
  GfxActiveTexture(kGfxTexture0 + 1);
  GfxDisable(kGfxTexture2D);
  DrawQuad({1, 1, 1, 1});
  EXPECT_EQ(Pixel(), 0xFFFFFF00);

  // Unit 1 is still active and empty since its texture was deleted, so it would show if the bind
  // had an effect.
  GfxActiveTexture(kGfxTexture0 + 16);  // there are no more units
  GfxBindTexture(0x9123, yellow);       // nor such a target
  EXPECT_EQ(device->GetTexture(1), nullptr);
}

TEST_F(TexturesTest, AreShownAsSoonAsTheyHaveAnImage) {
  GfxEnable(kGfxTexture2D);
  u32 id;
  GfxGenTextures(1, &id);
  GfxBindTexture(kGfxTexture2D, id);
  // Unit 0 got the texture before there was an image, so the upload itself has to show it there.
  GfxActiveTexture(kGfxTexture0 + 1);  // images belong to the target, whatever unit is active
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, std::to_array<uint8_t>({255, 0, 0, 255}));
  DrawQuad({1, 1, 1, 1});
  EXPECT_EQ(Pixel(), kRed);
}

}  // namespace
}  // namespace title
