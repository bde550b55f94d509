/*
 * Builds small packages as strings, loads them and reads the textures they make back level by
 * level. Covers both layouts, with level records and with level tables, then the sharing of
 * textures by key, the fixed pool of records, and packages that are incomplete or damaged. The
 * pool outlives a test, so the tests free what they create.
 */
#include "title/engine/render/texture_package.h"

#include <algorithm>
#include <optional>
#include <set>

#include "sample/writers/texture_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using sample::TexelFormat, sample::TextureLevel, sample::WithOffsets, sample::Words;

/// Texels of one byte, so that levels and images begin at any address.
TextureLevel Alpha(uint32_t width, uint32_t height, char value) {
  return {width, height, std::string(width * height, value), TexelFormat::Alpha};
}

// A plane with three levels and a cube with one level for each face. A cube's list goes face by
// face, so its six entries mean one level each.
std::string LevelRecords() {
  return sample::MakeTexturePackage(
      {{{Alpha(4, 2, 'a'), Alpha(2, 1, 'b'), Alpha(1, 1, 'c')}},
       {{Alpha(1, 1, '0'), Alpha(1, 1, '1'), Alpha(1, 1, '2'), Alpha(1, 1, '3'), Alpha(1, 1, '4'), Alpha(1, 1, '5')},
        true}});
}

/// The images' keys are behind them.
std::string Keyed(const std::vector<uint32_t>& keys) {
  // The magic and the image count take 8 bytes, so the word at 8 is the offset of the keys. It is
  // the package's size before the keys are added, because they go right at the end.
  std::string package = sample::MakeTexturePackage(std::vector(keys.size(), sample::TextureImage{{Alpha(1, 1, 'k')}}));
  package.replace(0, 4, Words({0x13505854}));
  package.replace(8, 4, Words({uint32_t(package.size())}));
  return package + Words(keys);
}

/// One image of 4 x 1.
std::string LevelTable() {
  // The image's header has 20 bytes and each of the three entries 8, so the texels begin at 44,
  // counted from the image. The image itself begins at 24, behind a header of 8 bytes and one
  // directory record of 16.
  constexpr uint32_t kLevelsBegin = 20 + 3 * 8;
  return Words({0x00505854, 1, 24, 0, 0, 0}) +
         Words({0, 0, 4, 1, 3, kLevelsBegin, 4, kLevelsBegin + 4, 2, kLevelsBegin + 6, 1}) + "ddddeef";
}

class TexPackageTest : public RenderTest {
 protected:
  // The LoadedFile ends with this function, but the bytes stay in bytes_, since the package's
  // texels lie in them. A failed ASSERT leaves this function and not the test that called it.
  void Load(const std::string& bytes) {
    bytes_.emplace(bytes);
    LoadedFile file("package", bytes_->Data(), bytes_->Size());
    package_.emplace(file);
    ASSERT_TRUE(file.Intact());
  }
  // The texture is bound by its own target, but read by `target`, which for a cube names one face.
  static std::string Read(const TextureRecord* texture, uint32_t target, uint32_t level, size_t size) {
    std::vector<uint8_t> texels(size);
    GfxBindTexture(texture->target, texture->id);
    GfxGetTexImage(target, level, texels);
    return {texels.begin(), texels.end()};
  }

  // Declared before the package, and so destroyed after it.
  std::optional<LoadedBytes> bytes_;
  std::optional<TexPackage> package_;
};

TEST_F(TexPackageTest, MakesTexturesOfPlanesAndCubes) {
  Load(LevelRecords());
  ASSERT_EQ(package_->ImageCount(), 2);
  EXPECT_TRUE(package_->Keys().empty());
  Vector<TextureRecord*> textures = package_->Create(0x1000);

  EXPECT_EQ(textures[0]->width, 4);
  EXPECT_EQ(textures[0]->height, 2);
  EXPECT_EQ(textures[0]->target, kGfxTexture2D);
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 0, 8), "aaaaaaaa");
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 1, 2), "bb");
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 2, 1), "c");

  EXPECT_EQ(textures[1]->target, kGfxTextureCube);
  for (uint32_t face = 0; face < 6; ++face) {
    EXPECT_EQ(Read(textures[1], kGfxTextureCubeFace0 + face, 0, 1), std::to_string(face));
  }
  TexPackageFree(textures);
}

// The table gives just the largest size, and the others are found by halving: 4 x 1, 2 x 1 and 1 x
// 1, as a side doesn't fall below 1.
TEST_F(TexPackageTest, MakesTexturesOfLevelTables) {
  Load(LevelTable());
  Vector<TextureRecord*> textures = package_->Create(1);
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 0, 4), "dddd");
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 1, 2), "ee");
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 2, 1), "f");
  TexPackageFree(textures);
}

TEST_F(TexPackageTest, TexelsNeedNoSizeAndMayBeShared) {
  // The block of 8 texel bytes ends the package, so the word 12 bytes before the end is the last
  // one of the level's record, its size. It is set to 0.
  std::string package = sample::MakeTexturePackage({{{{4, 4, "12345678", TexelFormat::Dxt1}}}});
  package.replace(package.size() - 12, 4, Words({0}));
  Load(package);
  Vector<TextureRecord*> textures = package_->Create(1);
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 0, 8), "12345678");
  TexPackageFree(textures);

  package = LevelTable();
  package.replace(package.size() - 23, 8, Words({44, 2}));  // the second level begins where the first one does
  // 7 texels and two entries of 8 bytes make 23, so the entry that was replaced is the second. Its
  // 2 x 1 texels are now the first two of level 0.
  Load(package);
  textures = package_->Create(1);
  EXPECT_EQ(Read(textures[0], kGfxTexture2D, 1, 2), "dd");
  TexPackageFree(textures);
}

TEST_F(TexPackageTest, ShareTexturesByKey) {
  // Key 0 is shared like 77, although FindRecord also takes a key of 0 as the sign of a record
  // that was not used yet.
  Load(Keyed({0, 77}));
  EXPECT_THAT(package_->Keys(), testing::ElementsAre(0, 77));
  Vector<TextureRecord*> first, second;
  for (uint32_t i : {0, 1}) first.push_back(package_->CreateOne(i, package_->Keys()[i]));
  for (uint32_t i : {0, 1}) second.push_back(package_->CreateOne(i, package_->Keys()[i]));
  EXPECT_EQ(first, second);
  // Without a key, each call takes the next one of a counter that starts at 0x01000000.
  Vector<TextureRecord*> others{package_->CreateOne(0), package_->CreateOne(0)};
  EXPECT_NE(others[0], others[1]) << "without a key, textures aren't shared";

  // Kept apart, because the last release sets the record's id to 0. Both lists hold a reference,
  // so the texture must outlive the first of them.
  const uint32_t id = first[1]->id;
  TexPackageFree(first);
  EXPECT_TRUE(GfxIsTexture(id));
  TexPackageFree(second);
  EXPECT_FALSE(GfxIsTexture(id));
  TexPackageFree(others);
  EXPECT_TRUE(others.empty());
}

TEST_F(TexPackageTest, ATextureThatComesBackKeepsItsRecord) {
  constexpr uint32_t kCount = 500;
  Load(sample::MakeTexturePackage({{{Alpha(1, 1, 'x')}}}));
  Vector<TextureRecord*> textures, again;
  for (uint32_t key = 1; key <= kCount; ++key) textures.push_back(package_->CreateOne(0, key));
  // A copy, since freeing empties the list. The records are static, so their addresses may still
  // be used.
  const Vector<TextureRecord*> records = textures;
  TexPackageFree(textures);
  EXPECT_EQ(records[7]->id, 0) << "what still names it draws nothing";

  // In reverse order, so that equal records can come from the keys alone and not from the order of
  // creation.
  for (uint32_t key = kCount; key > 0; --key) again.insert(again.begin(), package_->CreateOne(0, key));
  EXPECT_EQ(again, records);
  TexPackageFree(again);
}

TEST_F(TexPackageTest, HoldsTwoThousandTextures) {
  Load(sample::MakeTexturePackage({{{Alpha(1, 1, 'x')}}}));
  // In the second round all records are released but still hold the keys 1 to 2000, so the new
  // keys have to take them over.
  for (uint32_t firstKey : {1, 5000}) {
    Vector<TextureRecord*> textures;
    for (uint32_t i = 0; i < 2000; ++i) textures.push_back(package_->CreateOne(0, firstKey + i));
    EXPECT_EQ(std::set(textures.begin(), textures.end()).size(), 2000);
    EXPECT_FALSE(std::ranges::count(textures, nullptr));
    // 9999 is in neither range. A key in use would be shared and would need no free record.
    EXPECT_EQ(package_->CreateOne(0, 9999), nullptr);
    TexPackageFree(textures);
  }
}

TEST_F(TexPackageTest, LeavesOutWhatCannotBeDrawn) {
  // The format codes of level records run from 0 to 9, so 10 is the first unknown one.
  Load(sample::MakeTexturePackage({{}, {{{1, 1, "x", TexelFormat{10}}}}, {{Alpha(1, 1, 'x')}}}));
  Vector<TextureRecord*> textures = package_->Create(1);
  EXPECT_EQ(textures[0], nullptr) << "no levels";
  EXPECT_EQ(textures[1], nullptr) << "no such format";
  ASSERT_NE(textures[2], nullptr);
  // The package has three images, so index 3 is just behind the last.
  EXPECT_EQ(package_->CreateOne(3), nullptr);
  const uint32_t id = textures[2]->id;
  // The list still has its two nulls, which freeing must skip.
  TexPackageFree(textures);
  EXPECT_FALSE(GfxIsTexture(id));
}

TEST_F(TexPackageTest, SurvivesDamage) {
  for (const std::string& package : {LevelRecords(), Keyed({5, 6}), LevelTable()}) {
    // Reading comes first and the question whether the file is intact second, as the constructor
    // does all the reading. The textures are freed at once, so that repeated runs don't use up the
    // records.
    const auto create = [](LoadedFile& file) {
      const TexPackage package(file);
      if (!file.Intact()) return false;
      Vector<TextureRecord*> textures = package.Create(1);
      TexPackageFree(textures);
      return true;
    };
    ExpectSurvivesDamage(package, create, [](void*) {});
  }
}

}  // namespace
}  // namespace title
