#include "src/release_check.h"

#include <gmock/gmock.h>
#include <sys/wait.h>

#include <cstring>

#include "runtime/guest/guest.h"
#include "runtime/guest/image.h"
#include "sample/title_id.h"
#include "src/test_files.h"
#include "title/title.h"

namespace shell {
namespace {

const ReleaseRow kTable[] = {
    {"first release", "a9993e364706816aba3e25717850c26c9cd0d89d", 3, "first", 0x10000000, "FIRST"},
    {"second release", "40bd001563085fc35165329ea1ff5c5ecbdbbeef", 3, "second", 0x00000102, "SECOND"},
    {"third release", "", 0, "third", 0x30000000, "THIRD"},
};

class ReleaseCheckTest : public FolderTest {
 protected:
  bool Check(size_t ownRow = 0) { return CheckRelease(game_, programs_, kTable, ownRow, "Skyrend"); }

  /// What the user reads when the files are refused.
  std::string Refuse() {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Check());
    return testing::internal::GetCapturedStderr();
  }

  const std::filesystem::path game_ = folder_ / "game", programs_ = folder_ / "programs";
};

TEST_F(ReleaseCheckTest, GoesOnWithItsOwnReleaseOrWithoutFiles) {
  EXPECT_TRUE(Check());
  WriteFile(game_ / "default.xex", "abc");
  EXPECT_TRUE(Check(0));
  WriteFile(game_ / "default.xex", "123");
  EXPECT_TRUE(Check(1));
}

TEST_F(ReleaseCheckTest, TheSampleGameTellsItsRelease) {
  for (size_t row = 0; row < std::size(kTable); ++row) {
    WriteFile(game_ / "default.xex", guest::WriteImage(title::kImageInfo, sample::kTitleId, kTable[row].version));
    EXPECT_TRUE(Check(row));
  }
  EXPECT_THAT(Refuse(), testing::StartsWith("Your game files are the third release, which needs third."));
}

TEST_F(ReleaseCheckTest, RefusesUnknownFiles) {
  const std::string supported =
      "Your game files are a version this build doesn't support.\n\n"
      "Supported default.xex versions:\n"
      "  - first release: 3 bytes, SHA-1 a9993e364706816aba3e25717850c26c9cd0d89d\n"
      "  - second release: 3 bytes, SHA-1 40bd001563085fc35165329ea1ff5c5ecbdbbeef\n"
      "  - third release\n"
      "\nYours: ";
  const std::string advice = "\n\nUse one of the supported releases, without title updates applied.\n\n";
  WriteFile(game_ / "default.xex", "");
  EXPECT_EQ(Refuse(), supported + "0 bytes, SHA-1 da39a3ee5e6b4b0d3255bfef95601890afd80709" + advice +
                          "Your default.xex can't be played: it was copied only in part. Copy it again.\n");
  std::filesystem::remove(game_ / "default.xex");
  std::filesystem::create_directory(game_ / "default.xex");
  EXPECT_EQ(Refuse(), supported + "18446744073709551615 bytes, SHA-1 (unreadable)" + advice +
                          "Your default.xex can't be read. Copy it again.\n");
}

TEST_F(ReleaseCheckTest, SaysWhatToDo) {
  constexpr uint32_t kTitleId = 0x12345678, kVersion = 0x10000000;
  const std::string image = guest::WriteImage(title::kImageInfo, kTitleId, kVersion);
  const auto option = [&](int number) {  // where its value lies in the file
    guest::u32 value;
    std::memcpy(&value, &image[24 + 8 * size_t(number) + 4], sizeof value);
    return size_t(+value);
  };
  const size_t format = option(0), execution = option(3);
  const struct {
    std::string expected;
    size_t place;
    char value;
  } kCases[] = {
      {"it is encrypted. Put a copy in its place that is neither encrypted nor compressed.", format + 5, 1},
      {"it is compressed. Put a copy in its place that is neither encrypted nor compressed.", format + 7, 2},
      {"it is another program than the game's. Copy the default.xex of the game itself.", 0, 'x'},
      {"A title update was applied to your default.xex. Take the one of the game's own package.", execution + 7, 1},
      {"tell the build so", execution + 11, 1},  // a release may have any base version
      {"tell the build so, and build again:\n\n"
       "cmake --preset release -D SKYREND_TITLE_ID=0x12345678 -D FIRST_SIZE=" +
           std::to_string(image.size()) + " -D FIRST_SHA1=",
       execution, 0},
  };
  for (const auto& [expected, place, value] : kCases) {
    std::string changed = image;
    changed[place] = value;
    WriteFile(game_ / "default.xex", changed);
    EXPECT_THAT(Refuse(), testing::HasSubstr(expected));
  }
  WriteFile(game_ / "default.xex", image.substr(0, image.size() - 1));
  EXPECT_THAT(Refuse(), testing::HasSubstr("it was copied only in part. Copy it again."));
  WriteFile(game_ / "default.xex", guest::WriteImage(title::kImageInfo, kTitleId, 0x20000000));
  EXPECT_THAT(Refuse(), testing::AllOf(testing::HasSubstr("is another release. Skyrend plays only those above."),
                                       testing::HasSubstr("\n\nfirst release:\ncmake "),
                                       testing::HasSubstr("\n\nsecond release:\ncmake ")));
}

TEST_F(ReleaseCheckTest, NeedsTheOtherProgramForTheOtherRelease) {
  const std::string message =
      "Your game files are the second release, which needs second.\n\n"
      "It should be in the same folder as this exe; please re-extract the download.\n";
  WriteFile(game_ / "default.xex", "123");
  EXPECT_EQ(Refuse(), message);
  WriteFile(programs_ / "second", "not a program");
  EXPECT_EQ(Refuse(), message);

  std::filesystem::remove(programs_ / "second");
  std::filesystem::create_symlink("/bin/true", programs_ / "second");
  const pid_t program = fork();
  if (program == 0) _exit(Check() ? 2 : 1);
  int status = -1;
  EXPECT_EQ(waitpid(program, &status, 0), program);
  EXPECT_EQ(status, 0) << "what the other program says";
}

}  // namespace
}  // namespace shell
