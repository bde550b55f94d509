// Starts the real programs, in a folder of their own and without a display: they end when they open the window.
#include <fmt/format.h>
#include <sys/wait.h>

#include <cstdio>

#include "runtime/app/filesystem.h"
#include "runtime/guest/image.h"
#include "sample/title_id.h"
#include "sample/writers/package_writer.h"
#include "src/test_files.h"
#include "title/title.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

class ProgramTest : public FolderTest {
 protected:
  ProgramTest() { fs::copy(programs_ / "skyrend", folder_); }

  struct Result {
    int code;
    std::string output;  ///< also of a program that it starts
  };

  Result Run(const std::string& arguments) const {
    const std::string command = fmt::format(
        "cd '{}' && SKYREND_MESSAGE_BOXES=false SDL_VIDEODRIVER=none SKYREND_USER_DATA_ROOT={}/user {}/skyrend {} 2>&1",
        programs_.string(), folder_.string(), folder_.string(), arguments);
    std::FILE* pipe = popen(command.c_str(), "r");
    std::string output;
    for (int character; (character = std::fgetc(pipe)) != EOF;) output += static_cast<char>(character);
    return {WEXITSTATUS(pclose(pipe)), output};
  }

  /// As much of a game as a start needs that ends at the window.
  void WriteGame(uint32_t version = 0x10000000) const {
    WriteFile(game_ / "default.xex", guest::WriteImage(title::kImageInfo, sample::kTitleId, version));
    WriteFile(game_ / "data/big", std::string(2 << 20, 'x'));
  }

  const fs::path programs_ = rex::filesystem::GetExecutableFolder(), game_ = folder_ / "game";
};

TEST_F(ProgramTest, NeedsGameFiles) {
  const Result result = Run("");
  EXPECT_EQ(result.code, 1);
  EXPECT_TRUE(result.output.starts_with("Game files not found.")) << result.output;
}

TEST_F(ProgramTest, FirstStartExtractsThePackageAndWritesTheDefaults) {
  WriteGame();
  const auto copyPackage = [&] { sample::WritePackage(game_, folder_ / "package", {.titleId = SKYREND_TITLE_ID}); };
  copyPackage();
  fs::resize_file(folder_ / "package", 1 << 20);
  const Result half = Run("");
  EXPECT_EQ(half.code, 1);
  EXPECT_NE(half.output.find("package is damaged or was copied only in part"), std::string::npos) << half.output;

  copyPackage();
  EXPECT_NE(Run("").output.find("First launch: wrote default settings to " + (folder_ / "skyrend.toml").string()),
            std::string::npos);
  EXPECT_EQ(ReadFolder(folder_ / "assets"), ReadFolder(game_));
  const std::string settings = ReadFile(folder_ / "skyrend.toml");
  EXPECT_NE(settings.find("recomp_defaults_applied = true\nrecomp_defaults_version = 2\n"), std::string::npos);

  // The user's own values stay from then on.
  WriteFile(folder_ / "skyrend.toml",
            "recomp_defaults_applied = 'yes'\nrecomp_defaults_version = 1\nwindow_width = 1600");
  EXPECT_EQ(Run("").output.find("First launch"), std::string::npos);
  const std::string later = ReadFile(folder_ / "skyrend.toml");
  EXPECT_NE(later.find("recomp_defaults_version = 2\n"), std::string::npos);
  EXPECT_NE(later.find("window_width = 1600\n"), std::string::npos);
}

TEST_F(ProgramTest, SaysNothingOfDefaultsThatItCannotWrite) {
  WriteGame();
  WriteFile(folder_ / "skyrend.toml", "");
  fs::permissions(folder_ / "skyrend.toml", fs::perms::owner_read);
  const std::string output = Run("--game_data_root=" + game_.string()).output;
  EXPECT_EQ(output.find("First launch"), std::string::npos) << output;
  EXPECT_NE(output.find("skyrend.toml is write-protected"), std::string::npos) << output;
}

TEST_F(ProgramTest, HandsOverToTheOtherProgram) {
  WriteGame(0x00000102);
  WriteFile(folder_ / "skyrend_world", "#!/bin/sh\npwd\nprintf '<%s>' \"$0\" \"$@\"\n");
  fs::permissions(folder_ / "skyrend_world", fs::perms::owner_all);
  const std::string root = "--game_data_root=" + game_.string();
  const Result result = Run(root + " '' 'two words' '\"quoted\"' 'a\\b$c*'");
  EXPECT_EQ(result.code, 0);
  EXPECT_EQ(result.output, programs_.string() + "\n<" + (folder_ / "skyrend_world").string() + "><" + root +
                               "><><two words><\"quoted\"><a\\b$c*>");
}

TEST_F(ProgramTest, RefusesOtherFiles) {
  WriteFile(folder_ / "assets/default.xex", "patched");
  const Result result = Run("");
  EXPECT_EQ(result.code, 1);
  EXPECT_TRUE(result.output.starts_with("Your game files are a version")) << result.output;
}

}  // namespace
}  // namespace shell
