/*
 * Brings a title up and runs it until it ends or the window is closed. Environment, presentation
 * and runtime are set up in this order, since the later steps use the paths, settings and drawer
 * of the earlier ones; an exception on the way becomes a message and a failure code. The title
 * then has a thread of its own while `Run` handles events and paints. The context joins the two:
 * it carries the request to quit and the exit code.
 */
#include "runtime/app/rex_app.h"

#include <fmt/format.h>

#include <atomic>
#include <cstdlib>
#include <stdexcept>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/app/overlays.h"
#include "runtime/console/achievements.h"
#include "runtime/console/content.h"
#include "runtime/console/file.h"
#include "runtime/console/input_system.h"
#include "runtime/console/system_ui.h"
#include "runtime/graphics/presenter.h"
#include "runtime/guest/thread.h"

namespace rex {

namespace {

const cvar::Setting<bool> fullscreen{"fullscreen", "Window", "Fill the screen. Next launch.", false};
const cvar::Setting<int32_t> windowWidth{"window_width", "Window", "Width in a window. Next launch.", 1280};
const cvar::Setting<int32_t> windowHeight{"window_height", "Window", "Height in a window. Next launch.", 720};
const cvar::Setting<std::string> gpuPlugin{"gpu_plugin", cvar::kNotInMenus, "There is only one", ""};
const cvar::Setting<int32_t> runtimeHeap{"rexcrt_heap_size_mb", cvar::kNotInMenus,
                                         "The title sets the size of its heaps", 128};

constexpr const char* kGpuPlugin = "xenos";
constexpr uint32_t kTitleStack = 8 << 20;  // OpenGL drivers compile shaders on it

}  // namespace

ReXApp::ReXApp(ui::WindowedAppContext& context, std::string name, const PPCImageInfo& image, std::string caption)
    : context_(context),
      name_(std::move(name)),
      image_(image),
      caption_(caption.empty() ? name_ : std::move(caption)) {}

// The system UI was given pointers to the context and the drawer. They are withdrawn here, before
// the members are destroyed.
ReXApp::~ReXApp() { console::AttachSystemUi(nullptr, nullptr); }

int ReXApp::Run() {
  try {
    SetUpEnvironment();
    SetUpPresentation();
    SetUpRuntime();
  } catch (const std::exception& error) {
    ui::ShowError(caption_, error.what());
    return EXIT_FAILURE;
  }
  for (const std::string& argument : cvar::UnusedArguments()) Log("core").warn("There is no setting {}", argument);

  LaunchTitle();
  // The wait for events inside HandleEvents paces this loop. Deferred calls run before the
  // painting, so what they change is in the same turn's picture.
  while (window_->IsOpen() && !context_.QuitRequested()) {
    window_->HandleEvents([this](const SDL_Event& event) { inputSystem_->HandleEvent(event); });
    context_.RunDeferredCalls();
    window_->Paint(presenter_.get());
  }
  return context_.ExitCode();
}

void ReXApp::SetUpEnvironment() {
  // The roots are settled before the settings file is read, so a root named in that file comes too
  // late for this run. The check follows the hook, which may still supply the folder. Logging
  // comes last because its level and file are settings too.
  paths_ = ResolvePaths(name_);
  OnConfigurePaths(paths_);
  if (paths_.game_data_root.empty()) throw std::runtime_error("--game_data_root was not provided.");
  cvar::LoadConfig(paths_.config_path);
  InitLogging(paths_.user_data_root / "logs", name_);
}

void ReXApp::SetUpPresentation() {
  PresentationOptions options{gpuPlugin};
  OnPreSetup(options);
  cvar::ApplyOverrides();  // they hold over defaults that the hook has written

  drawer_ = std::make_unique<ui::ImGuiDrawer>();
  window_ = std::make_unique<ui::Window>(caption_, windowWidth, windowHeight, fullscreen, *drawer_);
  if (!options.gpu_plugin.empty()) {
    // Another name is no error: with "other" the log gets a warning and the title is drawn all the
    // same. Only an empty name leaves the presenter null, and then the window is just cleared.
    if (options.gpu_plugin != kGpuPlugin) {
      Log("core").warn("There is no GPU plugin \"{}\"; \"{}\" draws the title", options.gpu_plugin, kGpuPlugin);
    }
    presenter_ = std::make_unique<graphics::Presenter>([this] {
      frameTimes_.Tick();
      ui::WakeUIThread();
    });
  }
  ui::CreateOverlays(drawer_.get(), frameTimes_, paths_.config_path);
  OnCreateDialogs(drawer_.get());
}

void ReXApp::SetUpRuntime() {
  inputSystem_ = std::make_unique<console::InputSystem>();
  console::AttachSystemUi(&context_, drawer_.get());

  std::error_code ignored;  // the title does without what it can't write
  std::filesystem::create_directories(paths_.user_data_root, ignored);
  std::filesystem::create_directories(paths_.cache_root, ignored);
  console::MountRoot("game", paths_.game_data_root, false);
  console::MountRoot("cache", paths_.cache_root, true);

  // The folder for saves depends on the title's id, which is known only once the image has been
  // read.
  KeepSaves(LoadTitle());
  OnPostSetup();
}

uint32_t ReXApp::LoadTitle() {
  const std::filesystem::path file = filesystem::FindEntry(paths_.game_data_root, "default.xex");
  if (!std::filesystem::exists(file)) {
    throw std::runtime_error("There is no default.xex in " + paths_.game_data_root.string());
  }
  const std::vector<uint8_t> contents = filesystem::ReadFile(file);
  std::string error;
  if (!guest::LoadImage(contents, image_, &error)) throw std::runtime_error(file.string() + ": " + error);
  return guest::ReadImageVersion(contents).titleId;
}

/// As on the console, no title sees what another one has saved.
void ReXApp::KeepSaves(uint32_t titleId) {
  // Eight hexadecimal digits with leading zeros: the id 1 gives the folder 00000001.
  const std::filesystem::path folder = paths_.user_data_root / fmt::format("{:08X}", titleId);
  std::error_code ignored;
  // True only when the folder is new, so the move is tried once for a title. The first title to
  // start takes the old folders, and later ones find nothing to move. A rename without a source
  // fails quietly.
  if (std::filesystem::create_directory(folder, ignored)) {
    // The first versions had one place for all titles.
    for (const char* name : {"achievements", "saves"}) {
      std::filesystem::rename(paths_.user_data_root / name, folder / name, ignored);
    }
  }
  console::KeepAchievementsIn(folder / "achievements");
  console::KeepContentIn(folder / "saves");
}

void ReXApp::LaunchTitle() {
  // When the display goes away, its library ends the program, and the title mustn't see the statics go.
  static std::atomic<bool> isRunning;
  isRunning = true;
  // Exit handlers run in reverse order, so this one comes before the destructors of statics made
  // earlier, and _Exit skips those. It can't capture anything, hence the static flag.
  std::atexit([] {
    if (!isRunning) return;
    ShutdownLogging();
    std::_Exit(EXIT_FAILURE);
  });
  std::thread([this] {
    int exitCode = EXIT_SUCCESS;
    // The outer thread only waits, which leaves the window's loop free. Join also makes it sound
    // to write `exitCode` by reference. The flag falls before the request to quit, so that an exit
    // from then on takes its normal course.
    guest::Thread([&] { exitCode = RunTitle(); }, kTitleStack).Join();
    isRunning = false;
    context_.RequestQuit(exitCode);
  }).detach();
}

// Catches what the title throws, so that it ends as a log entry, a message and an exit code and
// doesn't leave the thread's function.
int ReXApp::RunTitle() {
  try {
    image_.entry();
    Log("core").info("Execution complete");
    return EXIT_SUCCESS;
  } catch (const std::exception& error) {
    Log("core").critical("The game has stopped: {}", error.what());
    ui::ShowError(caption_, std::string("The game has stopped: ") + error.what());
    return EXIT_FAILURE;
  }
}

void RunWindowedApp(int argc, char** argv,
                    const std::function<std::unique_ptr<ReXApp>(ui::WindowedAppContext&)>& create) {
  cvar::ParseCommandLine({argv + 1, argv + argc});
  ui::WindowedAppContext context;
  const std::unique_ptr<ReXApp> app = create(context);
  const int code = app->Run();
  ShutdownLogging();
  // Leaves with `app` and `context` still alive, because a title that outlasts its window goes on
  // using them. _Exit runs no exit handlers, so the log has to be finished before it.
  std::_Exit(code);
}

}  // namespace rex
