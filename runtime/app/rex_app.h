// The application base: start-up from the command line to the running title, with hooks for the program's own steps.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "runtime/app/ui.h"
#include "runtime/guest/image.h"

namespace rex {

namespace filesystem {
std::filesystem::path GetExecutableFolder();
}

namespace input {
/// What feeds the title's controllers.
class InputSystem {
 public:
  virtual ~InputSystem() = default;
  /// The callback tells whether the title gets input. It is called from the title's threads.
  virtual void SetActiveCallback(std::function<bool()> isActive) = 0;
};
}  // namespace input

/// Where the program finds and keeps its files.
struct PathConfig {
  std::filesystem::path game_data_root;
  std::filesystem::path user_data_root;
  std::filesystem::path update_data_root;
  std::filesystem::path cache_root;
  std::filesystem::path metadata_root;
  std::filesystem::path config_path;  ///< the settings file; empty: nothing is saved
};

struct PresentationOptions {
  std::string gpu_plugin;  ///< empty: none
};

class ReXApp : public ui::WindowListener, public ui::WindowInputListener {
 public:
  /// `arguments` come before those of the command line.
  ReXApp(ui::WindowedAppContext& context, std::string name, const PPCImageInfo& image, std::string arguments);
  ~ReXApp() override;

  /// Runs the start-up sequence, then the window's loop; returns the process's exit code.
  int Run();

 protected:
  virtual void OnConfigurePaths(PathConfig&) {}      ///< roots are resolved, the settings file isn't read yet
  virtual void OnPreSetup(PresentationOptions&) {}   ///< settings are read, there is no window yet
  virtual void OnCreateDialogs(ui::ImGuiDrawer*) {}  ///< the ImGui layer and the base's own binds exist
  virtual void OnPostSetup() {}                      ///< the runtime is complete, the title isn't started yet

  ui::WindowedAppContext& context() { return context_; }
  ui::Window* window();
  ui::ImGuiDrawer* imgui_drawer();     ///< may be null
  input::InputSystem* input_system();  ///< may be null

 private:
  struct State;

  ui::WindowedAppContext& context_;
  std::unique_ptr<State> state_;
};

/// The program's factory; the entry point calls it once.
std::unique_ptr<ReXApp> CreateApplication(ui::WindowedAppContext& context);

}  // namespace rex
