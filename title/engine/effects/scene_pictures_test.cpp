/*
 * Tests how pictures share headers and where they appear on the screen, with a bank of one small
 * texture that SetUp writes to a file and loads. Loading goes on in ticks of the file loader until
 * the bank's state is zero. TearDown destroys the tasks first, before the blocks and the bank go.
 */
#include "title/engine/effects/scene_pictures.h"

#include "sample/writers/image_bank_writer.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

/// An image bank with one texture, red at the top and green at the bottom: a picture for each half, and the whole.
class ScenePicturesTest : public SceneTest {
 protected:
  static constexpr int kBank = 5;
  // The bank stands in the upper half of a picture's number and its index in the lower: 0x50000,
  // 0x50001 and 0x50002.
  enum : int32_t { kRedPicture = kBank << 16, kGreenPicture, kWholePicture };

  void SetUp() override {
    SceneTest::SetUp();
    // Each string is one texel of four bytes, repeated 32 times for four rows of eight. The length
    // is passed to append because a zero byte would otherwise end the text.
    std::string texels;
    for (const char* row : {"\x00\xFF\x00\xFF", "\xFF\x00\x00\xFF"}) {
      for (int i = 0; i < 4 * 8; ++i) texels.append(row, 4);
    }
    files_.Write("data/halves.bin",
                 sample::MakeImageBank({{{{8, 8, texels}}}}, {{0, 0, 0, 8, 4}, {0, 0, 4, 8, 4}, {0, 0, 0, 8, 8}}));
    std::strcpy(name_, "halves");
    imageBankNames[kBank] = &name_[0];
    ImageBankLoad(kBank);
    while (ImageBankGetState(kBank)) FileLoaderTick();
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
  }
  void TearDown() override {
    TaskDestroyAll();
    GeomStreamBlocksFree();
    ImageBankRelease(kBank);
    SceneTest::TearDown();
  }

  const GameFiles files_;
  static inline const Static<char[16]> name_;
};

TEST_F(ScenePicturesTest, ShareTheirHeaders) {
  EXPECT_EQ(DrawKeyIntern(0, kRedPicture), nullptr) << "there is no scene";
  ObjectManagerCreateTask(0);
  const GeomStreamHeader* const red = DrawKeyIntern(kGeomStreamAdds, kRedPicture);
  EXPECT_EQ(red->textures[0], ImageGetTexture(kRedPicture));
  EXPECT_EQ(DrawKeyIntern(kGeomStreamAdds, kGreenPicture), red) << "they have one texture";
  EXPECT_NE(DrawKeyIntern(0, kRedPicture), red);
  const GeomStreamHeader* const both = DrawKeyIntern(kGeomStreamAdds, kRedPicture, kGreenPicture);
  EXPECT_NE(both, red);
  // A hundred other keys must neither replace nor move the first header, which is looked up again
  // afterwards.
  for (uint32_t other = 1; other <= 100; ++other) EXPECT_EQ(DrawKeyIntern(other)->flags, other);
  EXPECT_EQ(DrawKeyIntern(kGeomStreamAdds, kRedPicture), red);
  EXPECT_EQ(both->textures[1], ImageGetTexture(kRedPicture));
}

TEST_F(ScenePicturesTest, AreShownWhereTheyShine) {
  scenePictures[1] = {0, kWholePicture, kNoImage};
  scenePictures[7] = {0, kGreenPicture, kNoImage};
  // Comes before there is a scene, and must simply do nothing.
  ObjectManagerUseSlot(1, {.center = {0, 0, -10}, .size = {4, 4}, .color = {1, 1, 1, 1}}, 0);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  TaskRunFrame();
  DrawFrame([] {
    ObjectManagerUseSlot(1, {.center = {0, 0, -10}, .size = {4, 4}, .color = {1, 1, 1, 1}}, 0);
    ObjectManagerUseSlotBeam(7, {{5, -4, -10}, {5, 4, -10}, 1, {1, 1, 1, 1}}, 0);
  });
  // The picture's height shows 20 units at that distance.
  const auto pixelAt = [this](float x, float y) {
    // A unit is a twentieth of the height, so y = 1.5 lies 0.075 of the height above the middle.
    // The quad of size 4 ends at 2, between the samples at 1.5 and 2.5.
    constexpr float kUnit = kScreenHeight / 20.f;
    // Rows count downwards, hence the minus. Setting the top byte keeps the picture's alpha out of
    // the comparison.
    return Pixel(int(kScreenWidth / 2 + x * kUnit), int(kScreenHeight / 2 - y * kUnit)) | 0xFF000000;
  };
  EXPECT_EQ(pixelAt(0, 1.5f), kRed);
  EXPECT_EQ(pixelAt(0, -1.5f), kGreen);
  EXPECT_EQ(pixelAt(0, 2.5f), kBlack);
  EXPECT_EQ(pixelAt(5, 3), kGreen);
  EXPECT_EQ(pixelAt(6.5f, 0), kBlack);
}

}  // namespace
}  // namespace title
