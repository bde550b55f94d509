// The application base: start-up from the command line to the running title, with hooks for the program's own steps.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "runtime/app/filesystem.h"
#include "runtime/app/frame_times.h"
#include "runtime/app/paths.h"
#include "runtime/app/ui.h"
#include "runtime/guest/image.h"

union SDL_Event;

namespace graphics {
class Presenter;
}

namespace rex {

namespace input {
/// What feeds the title's controllers.
class InputSystem {
 public:
  virtual ~InputSystem() = default;
  /// The callback tells whether the title gets input. It is called from the title's threads.
  virtual void SetActiveCallback(std::function<bool()> isActive) = 0;
  virtual void HandleEvent(const SDL_Event& event) = 0;
};
}  // namespace input

struct PresentationOptions {
  std::string gpu_plugin;  ///< empty: the title isn't shown
};

class ReXApp {
 public:
  /// The settings file and the log are named after `name`; so is the window, unless it has a caption of its own.
  ReXApp(ui::WindowedAppContext& context, std::string name, const PPCImageInfo& image, std::string caption);
  virtual ~ReXApp();
  ReXApp(const ReXApp&) = delete;

  /// Runs the start-up sequence, then the window's loop until the title ends or the window is closed. Returns the
  /// process's exit code.
  int Run();

 protected:
  virtual void OnConfigurePaths(PathConfig&) {}      ///< roots are resolved, the settings file isn't read yet
  virtual void OnPreSetup(PresentationOptions&) {}   ///< settings are read, there is no window yet
  virtual void OnCreateDialogs(ui::ImGuiDrawer*) {}  ///< the ImGui layer and the base's own binds exist
  virtual void OnPostSetup() {}                      ///< the runtime is complete, the title isn't started yet

  ui::WindowedAppContext& context() { return context_; }
  ui::Window* window() { return window_.get(); }
  ui::ImGuiDrawer* imgui_drawer() { return drawer_.get(); }          ///< may be null
  input::InputSystem* input_system() { return inputSystem_.get(); }  ///< may be null

 private:
  void SetUpEnvironment();
  void SetUpPresentation();
  void SetUpRuntime();
  uint32_t LoadTitle();  ///< its id
  void KeepSaves(uint32_t titleId);
  void LaunchTitle();
  int RunTitle();  ///< the program's exit code

  ui::WindowedAppContext& context_;
  const std::string name_;
  const PPCImageInfo image_;
  const std::string caption_;
  PathConfig paths_;
  FrameTimes frameTimes_;
  std::unique_ptr<ui::ImGuiDrawer> drawer_;
  std::unique_ptr<ui::Window> window_;
  std::unique_ptr<graphics::Presenter> presenter_;
  std::unique_ptr<input::InputSystem> inputSystem_;
};

/// What `main` does: takes settings from the command line, then makes and runs the program's application. The process
/// ends here, as the title's threads may still run.
[[noreturn]] void RunWindowedApp(int argc, char** argv,
                                 const std::function<std::unique_ptr<ReXApp>(ui::WindowedAppContext&)>& create);

}  // namespace rex
