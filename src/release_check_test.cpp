#include "src/release_check.h"

#include <sys/wait.h>

#include "src/test_files.h"

namespace shell {
namespace {

const ReleaseRow kTable[] = {
    {"first release", "a9993e364706816aba3e25717850c26c9cd0d89d", 3, "first"},
    {"second release", "40bd001563085fc35165329ea1ff5c5ecbdbbeef", 3, "second"},
};

class ReleaseCheckTest : public FolderTest {
 protected:
  ReleaseCheck Check(size_t ownRow = 0) { return CheckRelease(game_, programs_, kTable, ownRow, "Skyrend"); }

  /// What the user reads when the files are refused.
  std::string Refuse() {
    testing::internal::CaptureStderr();
    EXPECT_EQ(Check(), ReleaseCheck::Refused);
    return testing::internal::GetCapturedStderr();
  }

  const std::filesystem::path game_ = folder_ / "game", programs_ = folder_ / "programs";
};

TEST_F(ReleaseCheckTest, GoesOnWithItsOwnReleaseOrWithoutFiles) {
  EXPECT_EQ(Check(), ReleaseCheck::GoOn);
  WriteFile(game_ / "default.xex", "abc");
  EXPECT_EQ(Check(0), ReleaseCheck::GoOn);
  WriteFile(game_ / "default.xex", "123");
  EXPECT_EQ(Check(1), ReleaseCheck::GoOn);
}

TEST_F(ReleaseCheckTest, RefusesUnknownFiles) {
  const std::string supported =
      "Your game files are a version this build doesn't support.\n\n"
      "Supported default.xex versions:\n"
      "  - first release: 3 bytes, SHA-1 a9993e364706816aba3e25717850c26c9cd0d89d\n"
      "  - second release: 3 bytes, SHA-1 40bd001563085fc35165329ea1ff5c5ecbdbbeef\n"
      "\nYours: ";
  const std::string advice = "\n\nUse one of the supported releases, without title updates applied.\n";
  WriteFile(game_ / "default.xex", "");
  EXPECT_EQ(Refuse(), supported + "0 bytes, SHA-1 da39a3ee5e6b4b0d3255bfef95601890afd80709" + advice);
  std::filesystem::remove(game_ / "default.xex");
  std::filesystem::create_directory(game_ / "default.xex");
  EXPECT_EQ(Refuse(), supported + "18446744073709551615 bytes, SHA-1 (unreadable)" + advice);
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
  EXPECT_EQ(Check(), ReleaseCheck::OtherStarted);
  EXPECT_GT(wait(nullptr), 0);
}

}  // namespace
}  // namespace shell
