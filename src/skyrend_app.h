// The program: what it adds to the application base.
#pragma once

#include <atomic>
#include <filesystem>
#include <memory>

#include "runtime/app/rex_app.h"
#include "src/game_menu.h"

namespace shell {

class SkyrendApp : public rex::ReXApp {
 public:
  static std::unique_ptr<rex::ReXApp> Create(rex::ui::WindowedAppContext& context);

 protected:
  /// Ends the process when there is nothing to run.
  void OnConfigurePaths(rex::PathConfig& paths) override;
  void OnPreSetup(rex::PresentationOptions& options) override;
  void OnCreateDialogs(rex::ui::ImGuiDrawer* drawer) override;
  void OnPostSetup() override;

 private:
  explicit SkyrendApp(rex::ui::WindowedAppContext& context);

  void ToggleMenu();
  void OpenMenu();
  void ToggleFullscreen();
  bool IsCapturingKey() const { return menu_ && menu_.load()->IsCapturingKey(); }
  bool SaveSettings() const;

  std::filesystem::path configPath_;                  ///< empty: nothing is saved
  std::atomic<recomp_ui::GameMenu*> menu_ = nullptr;  ///< null while it is closed; the title's threads look at that
};

}  // namespace shell
