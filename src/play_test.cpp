// Plays as a user does: the real program in a window on a virtual display, with keys pressed and the screen looked at.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>

#include "runtime/app/filesystem.h"
#include "src/test_files.h"
#include "src/virtual_display_test_util.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

/// False when four minutes of the test have passed. That is for a program that hangs: CTest ends the test after five.
bool Eventually(const std::function<bool()>& holds) {
  using Clock = std::chrono::system_clock;
  const std::chrono::milliseconds begin(
      testing::UnitTest::GetInstance()->current_test_info()->result()->start_timestamp());
  while (!holds()) {
    if (Clock::now().time_since_epoch() - begin > std::chrono::minutes(4)) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  return true;
}

class PlayTest : public FolderTest {
 protected:
  PlayTest() {
    fs::copy(build_ / "bin/skyrend", folder_);
    setenv("SDL_AUDIODRIVER", "dummy", true);
    setenv("SKYREND_MESSAGE_BOXES", "false", true);
  }

  pid_t StartGame(const std::string& release = "original") {
    return StartProgram({folder_ / "skyrend", "--game_data_root=" + (build_ / "sample" / release).string(),
                         "--user_data_root=" + folder_.string()});
  }
  bool SettingsHold(const std::string& line) const {
    return ReadFile(folder_ / "skyrend.toml").find(line) != std::string::npos;
  }
  static int ExitCode(pid_t program) {
    int status = -1;
    waitpid(program, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

  static void Press(const std::string& keys) { EXPECT_EQ(std::system(("xdotool key --delay 50 " + keys).c_str()), 0); }
  /// Looks until the picture is as wanted; false when it doesn't get there.
  bool Shows(const std::function<bool(const Picture&)>& wanted) const {
    return Eventually([&] { return wanted(display_.Look()); });
  }

  const fs::path build_ = rex::filesystem::GetExecutableFolder().parent_path();
  const VirtualDisplay display_;
};

/// The end of the menu's first row, which is selected when the menu opens.
bool ShowsMenu(const Picture& picture) {
  const uint32_t selection = picture.At(980, 190);
  return (selection & 0xFF) > 0x90 && selection >> 16 < 0x60;
}

/// Pixels within a part of the picture.
int Count(const Picture& picture, int left, int top, int right, int bottom,
          const std::function<bool(int red, int green, int blue)>& wanted) {
  int count = 0;
  for (int y = top; y < bottom; ++y) {
    for (int x = left; x < right; ++x) {
      const uint32_t pixel = picture.At(x, y);
      count += wanted(pixel >> 16, pixel >> 8 & 0xFF, pixel & 0xFF);
    }
  }
  return count;
}

bool ShowsName(const Picture& picture) {
  const auto isGold = [](int red, int green, int blue) { return red > 0xE0 && green > 0xB0 && blue < 0xB0; };
  return Count(picture, 60, 345, 1110, 365, isGold) > 3000;
}
bool IsGrey(int red, int green, int blue) { return red > 0x90 && red - blue < 0x20 && green > 0x80; }
bool ShowsNoticeAboutSaving(const Picture& picture) {
  const auto isDark = [](int red, int green, int blue) { return std::max({red, green, blue}) < 0x30; };
  return Count(picture, 380, 625, 920, 695, IsGrey) > 10000 && Count(picture, 380, 625, 920, 695, isDark) > 1000;
}

TEST_F(PlayTest, TheTitleLoadsAndCallsForThePlayer) {
  const pid_t game = StartGame();
  EXPECT_TRUE(Shows(ShowsName)) << "the name in its letters";
  const Picture first = display_.Look();
  EXPECT_TRUE(Shows([&](const Picture& picture) { return picture != first; })) << "it moves";
  EXPECT_TRUE(Shows(ShowsNoticeAboutSaving));
  EXPECT_TRUE(Shows([&](const Picture& picture) {
    const int letters = Count(picture, 480, 625, 800, 655, IsGrey);
    return letters > 2000 && letters < 8000;
  })) << "PRESS START";
  kill(game, SIGTERM);
  EXPECT_EQ(ExitCode(game), 0);
}

/// Its image has some data at other places than the original's, and nobody told the program where. The process becomes
/// that of the other program.
TEST_F(PlayTest, TheWorldReleaseShowsPicturesAndTexts) {
  fs::copy(build_ / "bin/skyrend_world", folder_);
  const pid_t game = StartGame("world");
  EXPECT_TRUE(Shows(ShowsName));
  EXPECT_TRUE(Shows(ShowsNoticeAboutSaving));
  kill(game, SIGTERM);
  EXPECT_EQ(ExitCode(game), 0);
}

TEST_F(PlayTest, ANewUserReadsWhatIsMissing) {
  setenv("SKYREND_MESSAGE_BOXES", "true", true);
  const pid_t game = StartProgram({(folder_ / "skyrend").string(), "--user_data_root=" + folder_.string()});
  const auto isLetter = [](int red, int green, int blue) { return std::min({red, green, blue}) > 0xB0; };
  const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
  EXPECT_TRUE(Shows([&](const Picture& picture) {
    return Count(picture, 100, 0, 1180, 720, isLetter) > 3000 && Count(picture, 0, 0, 100, 720, isAnything) == 0;
  })) << "the whole text in a box that fits the screen";
  kill(game, SIGKILL);
  EXPECT_EQ(ExitCode(game), -1);
}

TEST_F(PlayTest, TheMenuChangesSettingsThatLast) {
  pid_t game = StartGame();
  ASSERT_TRUE(Shows([](const Picture& picture) { return picture.At(640, 360) != 0; })) << "no title picture";
  Press("F1");
  ASSERT_TRUE(Shows(ShowsMenu));
  Press("Down Down Down Right");  // vertical synchronisation
  EXPECT_TRUE(Eventually([&] { return SettingsHold("vsync = false"); }));
  Press("Escape");
  kill(game, SIGTERM);  // as when the window is closed
  EXPECT_EQ(ExitCode(game), 0);

  game = StartGame();
  ASSERT_TRUE(Shows([](const Picture& picture) { return picture.At(640, 360) != 0; }));
  Press("F1");
  ASSERT_TRUE(Shows(ShowsMenu));
  Press("Up Return Return");  // quit, and again
  EXPECT_EQ(ExitCode(game), 0);
  EXPECT_TRUE(SettingsHold("vsync = false"));
}

}  // namespace
}  // namespace shell
