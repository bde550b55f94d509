/*
 * Runs the whole application, from the command line to the end of the title, with plain functions
 * in the place of a title's code. The fixture gives each test a folder with the settings, game
 * file, saves and logs. `TestApp` records its hooks in `steps`, and the functions add what they do
 * or see, so a test can compare the order or the results once `Run` has returned. What ends the
 * process or the log is run in a child process.
 */
#include "runtime/app/rex_app.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/console/content.h"
#include "runtime/console/handle.h"
#include "runtime/guest/memory.h"

namespace rex {
namespace {

namespace fs = std::filesystem;

std::vector<std::string> steps;

void ShortTitle() { steps.push_back("title"); }

void FailingTitle() { throw std::runtime_error("it has lost its way"); }

std::vector<std::string> saves;
void ListSaves() {
  console::Handle list;
  console::Overlapped overlapped;
  // Room for two, so that a save too many would show in the results.
  console::ContentData found[2];
  console::XamContentCreateEnumerator(console::kOnlyDevice, console::ContentType::SavedGame, &list);
  console::XamEnumerate(list, found, &overlapped);
  for (uint32_t i = 0; i < overlapped.transferred; ++i) saves.push_back(found[i].fileName);
  console::CloseHandle(list);
}

// Set in OnPostSetup, before the title starts, and called on the title's thread. It only defers
// the request, so the window is touched on the UI thread alone.
std::function<void()> closeWindow;
void EndlessTitle() {
  closeWindow();
  // Blocks for good, so the process has to end while the title is still running.
  pause();
}

constexpr PPCImageInfo ImageWith(void (*entry)()) { return {0x82130000, 0x3D238C, 0x82000000, 0x2B90000, entry}; }

class TestApp : public ReXApp {
 public:
  TestApp(ui::WindowedAppContext& context, const fs::path& folder, void (*entry)() = ShortTitle)
      : ReXApp(context, "test", ImageWith(entry), "Test"), folder_(folder) {}

 protected:
  void OnConfigurePaths(PathConfig& paths) override {
    steps.push_back("paths");
    // Moves the settings file from beside the executable into the test's folder.
    paths.config_path = folder_ / "test.toml";
  }
  void OnPreSetup(PresentationOptions& options) override {
    steps.push_back("width " + std::to_string(cvar::Query<int32_t>("window_width")));
    // Fills in only an empty name, so that a test can pass another one through the settings.
    if (options.gpu_plugin.empty()) options.gpu_plugin = "xenos";
  }
  void OnCreateDialogs(ui::ImGuiDrawer* drawer) override {
    steps.push_back(drawer && window()->IsOpen() ? "dialogs" : "no window");
  }
  void OnPostSetup() override {
    steps.push_back("ready");
    closeWindow = [this] { context().CallInUIThreadDeferred([this] { window()->RequestClose(); }); };
  }

 private:
  const fs::path folder_;
};

class ReXAppTest : public testing::Test {
 protected:
  ReXAppTest() {
    // The window refuses a hidden driver unless it is asked for by name, and SDL reads the hint
    // from this variable.
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    // Settings outlast a test, so each one sets these again; one of the tests empties the game
    // folder.
    cvar::ParseCommandLine(
        {"--message_boxes=false", "--game_data_root=" + folder_.string(), "--user_data_root=" + folder_.string()});
    fs::create_directories(folder_);
    steps.clear();
  }
  ~ReXAppTest() override { fs::remove_all(folder_); }

  void WriteGame(uint32_t titleId = 1) {
    const PPCImageInfo info = ImageWith(nullptr);
    guest::Commit(info.imageBase, info.imageSize);
    std::ofstream(folder_ / "default.xex", std::ios::binary) << guest::WriteImage(info, titleId, 0x10000000);
  }

  // The process id keeps test processes that run side by side out of each other's folder.
  const fs::path folder_ = fs::temp_directory_path() / ("app" + std::to_string(getpid()));
};

TEST_F(ReXAppTest, StartsInOrderAndEndsWithTheTitle) {
  WriteGame();
  std::ofstream(folder_ / "test.toml") << "window_width = 640";
  ui::WindowedAppContext context;
  EXPECT_EQ(TestApp(context, folder_).Run(), EXIT_SUCCESS);
  // "width 640" shows that the settings file is read before OnPreSetup. Reading `steps` needs no
  // lock, as the title has added its step before it asks to quit.
  EXPECT_THAT(steps, testing::ElementsAre("paths", "width 640", "dialogs", "ready", "title"));
  EXPECT_TRUE(fs::exists(folder_ / "logs" / "test.log"));
}

TEST_F(ReXAppTest, NoSettingStopsTheStart) {
  WriteGame();
  std::string endlessKey = "a";
  // Makes a key of 200,001 parts, which would exhaust the stack of a parser that goes one call
  // deeper for each part.
  for (int i = 0; i < 200'000; ++i) endlessKey += ".a";
  // Sizes beyond both ends are brought into range by the window: a width of 0 becomes 320 and a
  // height of -1 becomes 180. The log file can't be made, since /dev/null is not a folder.
  for (const std::string& settings :
       {std::string("window_width = 100000\nwindow_height = 2147483647"), std::string("window_width = 0"),
        std::string("window_width = -2147483648\nwindow_height = -1"), std::string("gpu_plugin = 'other'"),
        std::string("log_level = 'loud'\nlog_file = '/dev/null/log'"), endlessKey + " = 1"}) {
    SCOPED_TRACE(settings.substr(0, 80));
    std::ofstream(folder_ / "test.toml") << settings;
    ui::WindowedAppContext context;
    EXPECT_EQ(TestApp(context, folder_).Run(), EXIT_SUCCESS);
    // `steps` grows over the rounds, so only its last entry is compared.
    EXPECT_EQ(steps.back(), "title");
  }
}

TEST_F(ReXAppTest, EachTitleHasItsOwnSaves) {
  const auto savesOf = [&](uint32_t titleId) {
    WriteGame(titleId);
    ui::WindowedAppContext context;
    EXPECT_EQ(TestApp(context, folder_, ListSaves).Run(), EXIT_SUCCESS);
    return std::exchange(saves, {});
  };
  fs::create_directories(folder_ / "saves/old");  // of a version that had one place for all
  std::ofstream(folder_ / "saves/old/data") << "1";
  // The first run makes the folder of title 1 and moves the old saves there. Title 2 then finds
  // none, and the third run finds them where the first has put them.
  EXPECT_THAT(savesOf(1), testing::ElementsAre("old"));
  EXPECT_THAT(savesOf(2), testing::IsEmpty());
  EXPECT_THAT(savesOf(1), testing::ElementsAre("old"));
}

// The log ends for good, so this runs in a process of its own.
TEST_F(ReXAppTest, TheLogNamesTheDamagedLineOfTheSettings) {
  WriteGame();
  std::ofstream(folder_ / "test.toml") << "vsync = true\nwindow_width = wide\n";
  const auto run = [this] {
    ui::WindowedAppContext context;
    EXPECT_EQ(TestApp(context, folder_).Run(), EXIT_SUCCESS);
    EXPECT_EQ(LogFile(), folder_ / "logs/test.log");
    // Has to come before the file is read, as lines may still be on their way to it.
    ShutdownLogging();
    std::ostringstream log;
    log << std::ifstream(LogFile()).rdbuf();
    EXPECT_THAT(log.str(), testing::HasSubstr("test.toml: line 2: "));
    // Failed expectations in the child process don't reach the parent, so the exit code carries
    // them: 0 when there were none.
    std::exit(HasFailure());
  };
  EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

TEST_F(ReXAppTest, ATitleThatCannotBeReadEndsTheProgramWithAMessage) {
  const auto messageOfRun = [&] {
    ui::WindowedAppContext context;
    testing::internal::CaptureStderr();
    EXPECT_EQ(TestApp(context, folder_).Run(), EXIT_FAILURE);
    return testing::internal::GetCapturedStderr();
  };
  // Compares the whole of the standard error stream, so nothing else may be written there on this
  // path.
  EXPECT_EQ(messageOfRun(), "There is no default.xex in " + folder_.string() + "\n");
  std::ofstream(folder_ / "default.xex") << "XEX";
  EXPECT_THAT(messageOfRun(), testing::HasSubstr("default.xex"));
  // Replaces the folder that the fixture has set, which leaves the root empty.
  cvar::ParseCommandLine({"--game_data_root="});
  EXPECT_THAT(messageOfRun(), testing::HasSubstr("--game_data_root was not provided."));
}

TEST_F(ReXAppTest, ATitleThatStopsEndsTheProgramWithAMessage) {
  WriteGame();
  ui::WindowedAppContext context;
  testing::internal::CaptureStderr();
  // The exception is thrown on the title's thread, and its code reaches `Run` through the context.
  EXPECT_EQ(TestApp(context, folder_, FailingTitle).Run(), EXIT_FAILURE);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("The game has stopped: it has lost its way"));
}

TEST_F(ReXAppTest, ClosingTheWindowEndsTheProcessWhileTheTitleRuns) {
  WriteGame();
  char name[] = "test";
  char* arguments[] = {name, nullptr};
  // RunWindowedApp doesn't return, hence the child process. Nobody has asked to quit with a code
  // when the window closes, and the process ends with 0.
  EXPECT_EXIT(RunWindowedApp(1, arguments,
                             [&](auto& context) { return std::make_unique<TestApp>(context, folder_, EndlessTitle); }),
              testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace rex
