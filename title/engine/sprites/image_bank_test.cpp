/*
 * Checks the picture banks with a small file that is written for each test and loaded through the
 * real file loader. The tests follow a bank from its loading through its lookups to its release,
 * also when users come and go during the load, and read damaged copies of the file. The banks
 * outlive a test, so each test gives back what it has loaded.
 */
#include "title/engine/sprites/image_bank.h"

#include "sample/writers/image_bank_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

constexpr int kBank = 5;
const Static<char[16]> bankName;

std::string MakeBank() {
  // Four bytes for each texel: 2 * 2 * 4 = 16 and 8 * 4 * 4 = 128.
  const sample::TextureImage small{{{2, 2, std::string(16, 'a')}}}, large{{{8, 4, std::string(128, 'b')}}};
  // An entry gives the texture, then left, top, width and height. The first picture lies in the
  // second texture, so mixing up the two numbers is noticed.
  return sample::MakeImageBank({small, large}, {{1, 2, 1, 5, 3}, {0, 0, 0, 2, 2}});
}

class ImageBankTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    std::strcpy(bankName, "pictures");
    imageBankNames[kBank] = &bankName[0];
    files_.Write("data/pictures.bin", MakeBank());
  }
  static void Load() {
    ImageBankLoad(kBank);
    while (ImageBankGetState(kBank)) FileLoaderTick();
  }

  GameFiles files_;
};

TEST_F(ImageBankTest, HoldsPicturesAndTextures) {
  Load();
  const ImageEntry* picture = ImageGetEntry(0x00050000);
  ASSERT_NE(picture, nullptr);
  // From texels to fractions of the 8 by 4 texture: 2/8, 1/4, (2 + 5)/8 and (1 + 3)/4.
  EXPECT_EQ(picture->coordinates, (Rect{0.25f, 0.25f, 0.875f, 1}));
  EXPECT_EQ(ImageGetWidth(0x00050000), 5);
  EXPECT_EQ(ImageGetHeight(0x00050000), 3);

  const TextureRecord* large = ImageGetTexture(0x80050001);
  ASSERT_NE(large, nullptr);
  EXPECT_EQ(large->width, 8);
  EXPECT_EQ(ImageGetTexture(0x00050000), large);
  EXPECT_EQ(ImageGetTexture(0x00050001), ImageGetTexture(0x80050000));

  // In turn: a picture and a texture just past the last ones, a bank that isn't loaded, the first
  // number past the 13 banks, and the highest number that an id can hold.
  for (uint32_t missing : {0x00050002u, 0x80050002u, 0x00060000u, 0x000D0000u, 0x00FF0000u}) {
    EXPECT_EQ(ImageGetTexture(missing), nullptr) << missing;
    EXPECT_EQ(ImageGetWidth(missing), 0) << missing;
  }
  ImageBankRelease(kBank);
}

TEST_F(ImageBankTest, LivesAsLongAsItsUsers) {
  Load();
  // A second user, so it takes two releases to free the textures.
  ImageBankLoad(kBank);
  EXPECT_FALSE(ImageBankGetState(kBank)) << "it is there already";
  const uint32_t texture = ImageGetTexture(0x80050000)->id;
  ImageBankRelease(kBank);
  EXPECT_TRUE(GfxIsTexture(texture));
  ImageBankRelease(kBank);
  EXPECT_FALSE(GfxIsTexture(texture));
  EXPECT_EQ(ImageGetEntry(0x00050000), nullptr);
}

TEST_F(ImageBankTest, MayChangeItsUsersWhileItLoads) {
  ImageBankLoad(kBank);
  ImageBankRelease(kBank);
  // The first load still runs. This call only adds a user, and the bank is filled for him.
  Load();
  EXPECT_NE(ImageGetEntry(0x00050000), nullptr);
  ImageBankRelease(kBank);

  // Here nobody wants the bank when its file arrives, so it stays empty, and the next Load has to
  // read the file again.
  ImageBankLoad(kBank);
  ImageBankRelease(kBank);
  while (ImageBankGetState(kBank)) FileLoaderTick();
  EXPECT_EQ(ImageGetEntry(0x00050000), nullptr);
  Load();
  EXPECT_NE(ImageGetEntry(0x00050000), nullptr);
  ImageBankRelease(kBank);
}

TEST_F(ImageBankTest, SurvivesDamage) {
  // Tells whether the file was accepted. The textures are created too, so that damage in the
  // texture package is met as well.
  const auto read = [](LoadedFile& file) {
    const std::optional<ImageBankContent> content = ImageBankConvert(file);
    if (!content) return false;
    Vector<TextureRecord*> textures = content->textures.Create(1);
    TexPackageFree(textures);
    return true;
  };
  ExpectSurvivesDamage(MakeBank(), read, [](void*) {});
}

}  // namespace
}  // namespace title
