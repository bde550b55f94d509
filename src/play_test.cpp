// Plays as a user does: the real program in a window on a virtual display, with keys pressed and the screen looked at.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>
#include <utility>

#include "runtime/app/filesystem.h"
#include "src/game_menu.h"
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

  ~PlayTest() override {
    if (game_) EndGame(SIGKILL);
  }

  void StartGame(const std::string& release = "original") {
    game_ = StartProgram({folder_ / "skyrend", "--game_data_root=" + (build_ / "sample" / release).string(),
                          "--user_data_root=" + folder_.string()});
  }
  /// The exit code, once the game has ended by itself.
  int AwaitEnd() {
    int status = -1;
    waitpid(std::exchange(game_, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }
  int EndGame(int signal = SIGTERM) {  // as when the window is closed
    kill(game_, signal);
    return AwaitEnd();
  }
  bool SettingsHold(const std::string& line) const {
    return ReadFile(folder_ / "skyrend.toml").find(line) != std::string::npos;
  }

  static void Press(const std::string& keys) { EXPECT_EQ(std::system(("xdotool key --delay 50 " + keys).c_str()), 0); }
  /// Goes down from the menu's first row.
  static void GoTo(const char* row) {
    for (int number = recomp_ui::GameMenu::FindRow(row); number > 0; --number) Press("Down");
  }
  /// Looks until the picture is as wanted; false when it doesn't get there.
  bool Shows(const std::function<bool(const Picture&)>& wanted) const {
    return Eventually([&] { return wanted(display_.Look()); });
  }

  const fs::path build_ = rex::filesystem::GetExecutableFolder().parent_path();
  const VirtualDisplay display_;
  pid_t game_ = 0;  ///< while it runs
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
  StartGame();
  EXPECT_TRUE(Shows(ShowsName)) << "the name in its letters";
  const Picture first = display_.Look();
  EXPECT_TRUE(Shows([&](const Picture& picture) { return picture != first; })) << "it moves";
  EXPECT_TRUE(Shows(ShowsNoticeAboutSaving));
  EXPECT_TRUE(Shows([&](const Picture& picture) {
    const int letters = Count(picture, 480, 625, 800, 655, IsGrey);
    return letters > 2000 && letters < 8000;
  })) << "PRESS START";
  EXPECT_EQ(EndGame(), 0);
}

/// Its image has some data at other places than the original's, and nobody told the program where. The process becomes
/// that of the other program.
TEST_F(PlayTest, TheWorldReleaseShowsPicturesAndTexts) {
  fs::copy(build_ / "bin/skyrend_world", folder_);
  StartGame("world");
  EXPECT_TRUE(Shows(ShowsName));
  EXPECT_TRUE(Shows(ShowsNoticeAboutSaving));
  EXPECT_EQ(EndGame(), 0);
}

TEST_F(PlayTest, ANewUserReadsWhatIsMissing) {
  setenv("SKYREND_MESSAGE_BOXES", "true", true);
  game_ = StartProgram({(folder_ / "skyrend").string(), "--user_data_root=" + folder_.string()});
  const auto isLetter = [](int red, int green, int blue) { return std::min({red, green, blue}) > 0xB0; };
  const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
  EXPECT_TRUE(Shows([&](const Picture& picture) {
    return Count(picture, 100, 0, 1180, 720, isLetter) > 3000 && Count(picture, 0, 0, 100, 720, isAnything) == 0;
  })) << "the whole text in a box that fits the screen";
  EXPECT_EQ(EndGame(SIGKILL), -1);
}

TEST_F(PlayTest, TheMenuChangesSettingsThatLast) {
  const auto showsTitle = [](const Picture& picture) { return picture.At(640, 360) != 0; };
  StartGame();
  ASSERT_TRUE(Shows(showsTitle));
  Press("F1");
  ASSERT_TRUE(Shows(ShowsMenu));
  GoTo("VSync");
  Press("Right");
  EXPECT_TRUE(Eventually([&] { return SettingsHold("vsync = false"); }));
  Press("Escape");
  EXPECT_EQ(EndGame(), 0);
  ASSERT_TRUE(Shows(std::not_fn(showsTitle))) << "the last picture stays";

  StartGame();
  ASSERT_TRUE(Shows(showsTitle));
  Press("F1");
  ASSERT_TRUE(Shows(ShowsMenu));
  GoTo("Quit game");
  Press("Return Return");
  EXPECT_EQ(AwaitEnd(), 0);
  EXPECT_TRUE(SettingsHold("vsync = false"));
}

TEST_F(PlayTest, LettersAreWhereTheKeyboardHasThem) {
  ASSERT_EQ(std::system("setxkbmap de"), 0);
  StartGame();
  ASSERT_TRUE(Shows([](const Picture& picture) { return picture.At(640, 360) != 0; }));
  Press("F1");
  ASSERT_TRUE(Shows(ShowsMenu));
  GoTo("Edit keyboard keys");
  Press("Return Return z");  // the first row of the keys
  EXPECT_TRUE(Eventually([&] { return !SettingsHold("keybind_lstick_up = 'Up'"); }));
  EXPECT_TRUE(SettingsHold("keybind_lstick_up = 'Z'"));
  EXPECT_EQ(EndGame(), 0);
}

}  // namespace
}  // namespace shell
