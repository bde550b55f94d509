#include "src/game_setup.h"

#include "sample/package_writer.h"
#include "src/test_files.h"

namespace shell {
namespace {

constexpr uint32_t kTitleId = 0x12345678;

class GameSetupTest : public FolderTest {
 protected:
  /// A package whose `default.xex` tells where it lay.
  void WritePackage(const std::string& path, const sample::PackageOptions& options = {.titleId = kTitleId}) {
    WriteFile(folder_ / "source/default.xex", path);
    std::filesystem::create_directories((search_ / path).parent_path());
    sample::WritePackage(folder_ / "source", search_ / path, options);
  }

  bool MakeGameFiles() { return SetupGameFiles(search_, assets_, kTitleId, "Skyrend"); }

  /// What the user reads when there is no game.
  std::string Fail() {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(MakeGameFiles());
    return testing::internal::GetCapturedStderr();
  }

  const std::filesystem::path search_ = folder_ / "search", assets_ = search_ / "assets";
};

TEST_F(GameSetupTest, TakesTheFirstPackageOfTheTitle) {
  WritePackage("a/other title", {.titleId = kTitleId + 1});
  WritePackage("a/saved game", {.titleId = kTitleId, .contentType = 1});
  WriteFile(search_ / "a/text", std::string(10'000, 'x'));
  WritePackage("b/2/3/package");
  WritePackage("b/2 too");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "b/2/3/package");

  // From now on nothing is looked for.
  WritePackage("a/first");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "b/2/3/package");
}

TEST_F(GameSetupTest, TellsWhatIsMissing) {
  WritePackage("1/2/3/4/too deep");
  WritePackage("assets/in the game files");
  EXPECT_EQ(
      Fail(),
      "Game files not found.\n\nPut your own Skyrend XBLA package (the Xbox 360 LIVE file from your console's "
      "storage) in the same folder as this exe and start it again: the \"assets\" folder is made from it on the "
      "first start.\n\n(Already extracted? Put default.xex and the other game files in an \"assets\" folder next to "
      "the exe.)\n");
}

TEST_F(GameSetupTest, TellsWhyAPackageIsOfNoUse) {
  WriteFile(folder_ / "source/readme", "no program");
  std::filesystem::create_directories(search_);
  sample::WritePackage(folder_ / "source", search_ / "package", {.titleId = kTitleId});
  EXPECT_EQ(Fail(), "Could not set up the game from package:\npackage has no default.xex\n");

  std::filesystem::remove(assets_ / "readme");
  WriteFile(assets_ / "readme/in the way", "");
  EXPECT_EQ(Fail(), "Could not set up the game from package:\ncannot write " + (assets_ / "readme").string() + "\n");
}

TEST_F(GameSetupTest, PlaysWithDamagedFiles) {
  WritePackage("package");
  std::string package = ReadFile(search_ / "package");
  package.back() = 'x';
  WriteFile(search_ / "package", package);
  testing::internal::CaptureStderr();
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "[setup] package: 1 blocks failed their hash check\n");
}

}  // namespace
}  // namespace shell
