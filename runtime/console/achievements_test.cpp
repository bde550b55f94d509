/*
 * Tests the achievements through their public functions and a real file. The module's state is
 * global, so the fixture points it at a file in a fresh folder of this process, which also empties
 * the set before each test.
 */
#include "runtime/console/achievements.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <string>

#include "runtime/console/error.h"

namespace console {
namespace {

/// Nothing is earned yet.
class ConsoleAchievements : public testing::Test {
 protected:
  ConsoleAchievements() {
    std::filesystem::create_directories(folder_);
    KeepAchievementsIn(folder_ / "earned");
  }
  ~ConsoleAchievements() override { std::filesystem::remove_all(folder_); }

  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("achievements" + std::to_string(getpid()));
};

TEST_F(ConsoleAchievements, AreEarnedOnceAndKept) {
  const auto write = [](std::vector<Achievement> earned) {
    Overlapped overlapped;
    EXPECT_EQ(XamWriteAchievements(earned, &overlapped), kErrorIoPending);
    EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
    return overlapped.status;
  };
  EXPECT_EQ(write({{3}, {12}}), kSuccess);
  EXPECT_EQ(write({{12}, {2}}), kSuccess);

  // The folder "missing" doesn't exist, so reading finds nothing and the write below fails with
  // the host's ENOENT.
  KeepAchievementsIn(folder_ / "missing" / "earned");
  EXPECT_THAT(EarnedAchievements(), testing::IsEmpty());
  EXPECT_EQ(write({{1}}), kErrorFileNotFound);

  KeepAchievementsIn(folder_ / "earned");
  // The set is read back from the first file: 12 was written twice and is there once, and 1 went
  // to the other file's set only.
  EXPECT_THAT(EarnedAchievements(), testing::ElementsAre(Achievement{2}, Achievement{3}, Achievement{12}));
}

TEST_F(ConsoleAchievements, GoByTheirNames) {
  using enum Achievement::Kind;
  constexpr AchievementName kNames[] = {{Achievement, 1, "First flight"}, {Picture, 1, "A portrait"}};
  NameAchievements(kNames);
  EXPECT_EQ(DescribeAchievements(), "None earned yet");
  Overlapped overlapped;
  // The number 1 is used in all three kinds. Extra has no entry in kNames and shows the fallback
  // text.
  XamWriteAchievements(std::vector<console::Achievement>{{1}, {1, Picture}, {1, Extra}}, &overlapped);
  EXPECT_EQ(DescribeAchievements(), "First flight\nA portrait\nAward 1\n");
}

}  // namespace
}  // namespace console
