/*
 * Runs the set-up of the game files on real folders: packages are written into a search folder,
 * the set-up is started, and the files it made or the text it showed are compared. `WritePackage`
 * packs the shared source folder, `MakeGameFiles` starts the set-up, and `Fail` does so where it
 * must report that there is no game. Several tests start it more than once, because what an
 * earlier start left among the game files, such as a damage note, decides what the next one does.
 */
#include "src/game_setup.h"

#include <gmock/gmock.h>

#include <future>
#include <vector>

#include "runtime/guest/image.h"
#include "sample/writers/package_writer.h"
#include "src/test_files.h"
#include "title/title.h"

namespace shell {
namespace {

constexpr uint32_t kTitleId = 0x12345678;

// The folder for the game files lies inside the searched one, so the search for packages has to
// leave it out. What a test puts into the source folder stays there for later packages too;
// `WritePackage` replaces only its `default.xex`.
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

  // `assets_` is made from `search_` and so must be declared after it.
  const std::filesystem::path search_ = folder_ / "search", assets_ = search_ / "assets";
};

// Paths are compared part by part, so `b/2/3/package` comes before `b/2 too`, although in plain
// strings the space would sort before the slash. The packages in `a` come earlier still, but fail
// on the title or the content type.
TEST_F(GameSetupTest, TakesTheFirstPackageOfTheTitle) {
  WritePackage("a/other title", {.titleId = kTitleId + 1});
  WritePackage("a/saved game", {.titleId = kTitleId, .contentType = 1});
  WriteFile(search_ / "a/text", std::string(10'000, 'x'));
  // With `default.xex` alone in `assets`, the second start would search again, as for a user who
  // put only his own program there.
  WriteFile(folder_ / "source/data", "data");
  // This is as deep as the search goes: folder `3` has depth 2 and is still entered.
  WritePackage("b/2/3/package");
  WritePackage("b/2 too");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "b/2/3/package");

  // From now on nothing is looked for.
  WritePackage("a/first");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "b/2/3/package");
}

// Neither package may be found: folder `4` has depth 3 and isn't entered, and `assets` is left
// out. As there is no `default.xex` to point to either, the message ends without a hint.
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

// A program counts only at the top of `assets`. The search for a misplaced one, unlike that for
// packages, goes through `assets` too and ignores the case of the name.
TEST_F(GameSetupTest, TellsWhereTheGameFilesLie) {
  WriteFile(assets_ / "My game/DEFAULT.xex", "program");
  EXPECT_THAT(Fail(), testing::HasSubstr("\n\nThere is a default.xex in " + (assets_ / "My game").string() +
                                         ". Move the game's files from there into \"assets\".\n"));
}

TEST_F(GameSetupTest, TellsWhyAPackageIsntTheGame) {
  WritePackage("a game", {.titleId = 0x20});
  EXPECT_THAT(Fail(),
              testing::HasSubstr("\n\na game holds a game that this build doesn't know. If it is yours, tell the "
                                 "build so, and build again:\n\n"
                                 "cmake --preset release -D SKYREND_TITLE_ID=0x00000020\nmake run\n"));
  // The other game still lies there and sorts first, but a package with the right title ID is
  // explained before it.
  WritePackage("update", {.titleId = kTitleId, .contentType = 0xB0000});
  EXPECT_THAT(Fail(), testing::HasSubstr("\n\nupdate belongs to the game but doesn't hold it: it is a title update, a "
                                         "save or the like. Copy the game's own package.\n"));
}

TEST_F(GameSetupTest, TellsWhyAPackageIsOfNoUse) {
  WriteFile(folder_ / "source/readme", "no program");
  std::filesystem::create_directories(search_);
  sample::WritePackage(folder_ / "source", search_ / "package", {.titleId = kTitleId});
  EXPECT_EQ(Fail(), "Could not set up the game from package:\npackage has no default.xex\n");

  // 9000 bytes are still above the 8192 below which a file is passed over, so the cut package is
  // opened and its failed blocks add the advice to copy it again.
  std::filesystem::resize_file(search_ / "package", 9000);
  EXPECT_EQ(
      Fail(),
      "Could not set up the game from package:\npackage has no default.xex\n\nIt is damaged or was copied only in "
      "part. Copy it again.\n");

  sample::WritePackage(folder_ / "source", search_ / "package", {.titleId = kTitleId});
  std::filesystem::remove(assets_ / "readme");
  // A folder now bears the name of a file to be unpacked, so writing fails although the package is
  // whole again.
  WriteFile(assets_ / "readme/in the way", "");
  EXPECT_EQ(Fail(),
            "Could not set up the game from package:\ncannot write " + (assets_ / "readme").string() +
                ": Is a directory\n\nThe program needs a folder with room for the game, in which it may write.\n");
}

TEST_F(GameSetupTest, PlaysWithDamagedFilesUntilThePackageIsCopiedAgain) {
  WriteFile(folder_ / "source/big", std::string(100'000, 'x'));
  WritePackage("package");
  const std::string whole = ReadFile(search_ / "package");
  const auto time = std::filesystem::last_write_time(search_ / "package");
  WriteFile(search_ / "package", whole.substr(0, whole.size() - 50'000) + std::string(50'000, '\0'));
  // The damaged and the whole package now agree in name, size and modification time, so only the
  // change time kept in the damage note tells them apart.
  std::filesystem::last_write_time(search_ / "package", time);
  testing::internal::CaptureStderr();
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_TRUE(testing::internal::GetCapturedStderr().starts_with(
      "[setup] package: 13 blocks failed their hash check\npackage is damaged or was copied only in part: 13 of"));

  // The same package again makes nothing anew, and neither does one that is gone.
  WriteFile(assets_ / "big", "kept");
  EXPECT_TRUE(MakeGameFiles());
  std::filesystem::rename(search_ / "package", folder_ / "away");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "big"), "kept");

  WriteFile(search_ / "package", whole);
  std::filesystem::last_write_time(search_ / "package", time);  // as file managers do
  // The note also describes the `default.xex` that was unpacked with it. As that one can't be
  // played, it is overwritten and not set aside, so neither a note nor an `.old` file is left to
  // spoil the comparison.
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFolder(assets_), ReadFolder(folder_ / "source"));
}

TEST_F(GameSetupTest, FollowsLinks) {
  WritePackage("../elsewhere/package");
  std::filesystem::create_directories(search_ / "links");
  std::filesystem::create_symlink("nowhere", search_ / "a gap");
  std::filesystem::create_symlink("a circle", search_ / "a circle");
  // This link points to its own folder, so only the depth limit ends the walk through it.
  std::filesystem::create_symlink(".", search_ / "links/a round");
  std::filesystem::create_symlink("../../elsewhere", search_ / "links/folder");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "../elsewhere/package");

  std::filesystem::remove_all(assets_);
  std::filesystem::remove_all(search_ / "links");
  std::filesystem::create_symlink("../elsewhere/package", search_ / "link");
  EXPECT_TRUE(MakeGameFiles());
}

/// The package's can't be played: it is encrypted.
TEST_F(GameSetupTest, TheUsersOwnProgramStays) {
  const std::string own = guest::WriteImage(title::kImageInfo, kTitleId, 1), big(100'000, 'x');
  WriteFile(assets_ / "default.xex", own);
  // A lone `default.xex` doesn't stop the search for a package, but is enough to start when none
  // is found.
  EXPECT_TRUE(MakeGameFiles()) << "without a package";

  WriteFile(folder_ / "source/big", big);
  WritePackage("package");
  const std::string whole = ReadFile(search_ / "package");
  std::filesystem::resize_file(search_ / "package", whole.size() - 50'000);
  EXPECT_TRUE(MakeGameFiles());
  // It was set aside as `default.xex.old` before the unpacking, then moved back because the
  // package's program can't be read.
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), own);
  EXPECT_NE(ReadFile(assets_ / "big"), big);

  WriteFile(search_ / "package", whole);
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFolder(assets_), (std::map<std::string, std::string>{{"big", big}, {"default.xex", own}}));
}

// Neither program can be read here. The first one set aside is brought back without a check, so
// the user's own still wins.
TEST_F(GameSetupTest, TheUsersOwnProgramStaysEvenIfItCantBePlayed) {
  WriteFile(assets_ / "default.xex", "compressed");
  WriteFile(folder_ / "source/data", "data");
  WritePackage("package");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFolder(assets_), (std::map<std::string, std::string>{{"data", "data"}, {"default.xex", "compressed"}}));
}

TEST_F(GameSetupTest, UnpacksAgainAfterItWasStopped) {
  WriteFile(folder_ / "source/data", "data");
  WriteFile(folder_ / "source/more", "more");
  WritePackage("package");
  // A folder in the place of the file `more` makes the unpacking fail, which leaves the note that
  // not all files are there yet.
  WriteFile(assets_ / "more/in the way", "");
  EXPECT_THAT(Fail(), testing::HasSubstr("cannot write"));
  WriteFile(assets_ / "default.xex", "the user's own");
  // Because of that note this start unpacks although there is a `default.xex`. The program is
  // brought back before the error is returned, so a failed start doesn't cost the user his file.
  EXPECT_THAT(Fail(), testing::HasSubstr("cannot write"));
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), "the user's own");

  std::filesystem::remove_all(assets_ / "more");
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFolder(assets_), (std::map<std::string, std::string>{
                                     {"data", "data"}, {"default.xex", "the user's own"}, {"more", "more"}}));
}

// All three versions can be read, so none may be overwritten: version 1 becomes `.old` when the
// damaged package is unpacked, version 2 becomes `.old1` when the whole one is, and version 3
// stays in place.
TEST_F(GameSetupTest, NoProgramThatCanBePlayedIsLost) {
  const auto program = [](uint32_t version) { return guest::WriteImage(title::kImageInfo, kTitleId, version); };
  const auto writePackage = [&](uint32_t version) {
    WriteFile(folder_ / "source/default.xex", program(version));
    sample::WritePackage(folder_ / "source", search_ / "package", {.titleId = kTitleId});
  };
  // Large enough for the 50,000 bytes cut off below to come out of it, which leaves version 2
  // intact.
  WriteFile(folder_ / "source/the rest", std::string(100'000, 'x'));
  WriteFile(assets_ / "default.xex", program(1));
  writePackage(2);
  std::filesystem::resize_file(search_ / "package", std::filesystem::file_size(search_ / "package") - 50'000);
  EXPECT_TRUE(MakeGameFiles());
  writePackage(3);
  EXPECT_TRUE(MakeGameFiles());
  EXPECT_EQ(ReadFile(assets_ / "default.xex"), program(3));
  EXPECT_EQ(ReadFile(assets_ / "default.xex.old"), program(1));
  EXPECT_EQ(ReadFile(assets_ / "default.xex.old1"), program(2));
}

TEST_F(GameSetupTest, FindsTheProgramInAnyCase) {
  WriteFile(assets_ / "Default.XEX", "program");
  EXPECT_TRUE(MakeGameFiles());

  std::filesystem::remove_all(assets_);
  WriteFile(folder_ / "source/DEFAULT.xex", "program");
  sample::WritePackage(folder_ / "source", search_ / "package", {.titleId = kTitleId});
  EXPECT_TRUE(MakeGameFiles());
}

// Each start opens the search folder for itself, so the lock on it also holds between threads of
// one process. The first start unpacks; the others wait, then find the files whole and return.
TEST_F(GameSetupTest, StartsAtTheSameTimeWaitForEachOther) {
  for (int i = 0; i < 50; ++i) WriteFile(folder_ / "source" / std::to_string(i), std::string(10'000, 'x'));
  WritePackage("package");
  std::vector<std::future<bool>> starts;
  for (int i = 0; i < 8; ++i) starts.push_back(std::async(std::launch::async, [&] { return MakeGameFiles(); }));
  for (std::future<bool>& start : starts) EXPECT_TRUE(start.get());
  EXPECT_EQ(ReadFolder(assets_), ReadFolder(folder_ / "source"));
}

}  // namespace
}  // namespace shell
