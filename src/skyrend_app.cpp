#include "src/skyrend_app.h"

#include <cstdlib>
#include <utility>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/guest/release.h"
#include "src/game_setup.h"
#include "src/release_check.h"
#include "src/settings.h"
#include "title/title.h"

namespace shell {
namespace {

namespace cvar = rex::cvar;

constexpr const char* kDisplayTitle = "Skyrend";
constexpr int32_t kDefaultsVersion = 2;

/// In the order of guest::Release. The build is told the sizes and SHA-1 of the player's own files.
const ReleaseRow kReleaseTable[] = {
    {"original release (1.0.0.0)", SKYREND_ORIGINAL_SHA1, uint64_t{SKYREND_ORIGINAL_SIZE}, "skyrend", 0x10000000,
     "SKYREND_ORIGINAL"},
    {"World release (0.0.1.2)", SKYREND_WORLD_SHA1, uint64_t{SKYREND_WORLD_SIZE}, "skyrend_world", 0x00000102,
     "SKYREND_WORLD"},
};

}  // namespace

std::unique_ptr<rex::ReXApp> SkyrendApp::Create(rex::ui::WindowedAppContext& context) {
  return std::unique_ptr<rex::ReXApp>(new SkyrendApp(context));
}

SkyrendApp::SkyrendApp(rex::ui::WindowedAppContext& context)
    : ReXApp(context, "skyrend", title::kImageInfo, kDisplayTitle) {}

void SkyrendApp::OnConfigurePaths(rex::PathConfig& paths) {
  const std::filesystem::path programFolder = rex::filesystem::GetExecutableFolder();
  if (paths.game_data_root.empty()) {
    paths.game_data_root = programFolder / "assets";
    if (!SetupGameFiles(programFolder, paths.game_data_root, SKYREND_TITLE_ID, kDisplayTitle)) std::exit(EXIT_FAILURE);
  }
  const auto ownRow = static_cast<size_t>(guest::kRelease);
  if (!CheckRelease(paths.game_data_root, programFolder, kReleaseTable, ownRow, kDisplayTitle)) {
    std::exit(EXIT_FAILURE);
  }
  configPath_ = paths.config_path;
}

void SkyrendApp::OnPreSetup(rex::PresentationOptions& options) {
  if (options.gpu_plugin.empty()) options.gpu_plugin = "xenos";

  if (!defaultsApplied) {
    cvar::SetFlagByName("fullscreen", "false");
    cvar::SetFlagByName("window_width", "1280");
    cvar::SetFlagByName("window_height", "720");
    cvar::SetFlagByName("mnk_mode", "true");
    ApplyDefaultKeyBinds();
    cvar::SetFlagByName(defaultsApplied.Name(), "true");
    if (SaveSettings()) rex::Log("core").info("First launch: wrote default settings to {}", configPath_.string());
  }
  if (defaultsVersion < kDefaultsVersion) {
    cvar::SetFlagByName("audio_maxqframes", "8");
    cvar::SetFlagByName(defaultsVersion.Name(), cvar::Format(kDefaultsVersion));
    SaveSettings();
  }
  rex::Log("core").info("Audio buffer: {} frames", cvar::Query<int32_t>("audio_maxqframes"));
}

void SkyrendApp::OnCreateDialogs(rex::ui::ImGuiDrawer*) {
  rex::ui::RegisterBind("bind_menu", "F1", "Open/close the settings menu", [this] { ToggleMenu(); });
  rex::ui::RegisterBind("bind_menu_alt", "Escape", "Open/close the settings menu", [this] { ToggleMenu(); });
  rex::ui::RegisterBind("bind_fullscreen", "F11", "Toggle fullscreen", [this] { ToggleFullscreen(); });
}

void SkyrendApp::OnPostSetup() {
  if (!input_system() || !imgui_drawer()) return;
  input_system()->SetActiveCallback([this, drawer = imgui_drawer()] { return !menu_ && !drawer->WantsMouse(); });
}

void SkyrendApp::ToggleMenu() {
  if (IsCapturingKey()) return;
  if (menu_) {
    delete menu_.exchange(nullptr);
  } else if (imgui_drawer()) {
    OpenMenu();
  }
}

void SkyrendApp::OpenMenu() {
  recomp_ui::GameMenuOptions options{.title = "SKYREND", .config_path = configPath_};
  options.set_fullscreen = [this](bool on) {
    context().CallInUIThreadDeferred([this, on] { window()->SetFullscreen(on); });
  };
  options.quit = [this] {
    context().CallInUIThreadDeferred([this] {
      if (window()->IsOpen()) window()->RequestClose();
    });
  };
  options.on_closed = [this] { menu_ = nullptr; };
  menu_ = new recomp_ui::GameMenu(imgui_drawer(), std::move(options));
}

void SkyrendApp::ToggleFullscreen() {
  if (IsCapturingKey()) return;
  const bool on = !window()->IsFullscreen();
  cvar::SetFlagByName("fullscreen", cvar::Format(on));
  window()->SetFullscreen(on);
  SaveSettings();
}

bool SkyrendApp::SaveSettings() const { return !configPath_.empty() && cvar::SaveConfig(configPath_); }

}  // namespace shell
