// The settings menu that lies over the running title, for the keyboard and the mouse. What is changed holds at once in
// the settings registry and is saved.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

#include "runtime/app/imgui_drawer.h"

namespace recomp_ui {

struct GameMenuOptions {
  std::string title;
  std::filesystem::path config_path;  ///< empty: nothing is saved
  std::function<void(bool on)> set_fullscreen;
  std::function<void()> quit;
  std::function<void()> on_closed;
};

class GameMenu : public rex::ui::ImGuiDialog {
 public:
  GameMenu(rex::ui::ImGuiDrawer* drawer, GameMenuOptions options);

  /// True while a controller button waits for its new key: every key is meant for it.
  bool IsCapturingKey() const { return captureRow_ != kNone; }

  /// Tests find a row of the settings by its words. The first one, 0, is selected when the menu opens.
  static int FindRow(std::string_view label);

 protected:
  int KeyRank() const override { return 2; }
  void OnClose() override;
  void OnDraw(ImGuiIO& io) override;

 private:
  static constexpr int kNone = -1;

  void DrawSettingsPage();
  int ReadDirection();
  void SelectRow(int row);
  void Activate(int direction);
  void ChangeSetting(int direction);

  void DrawKeysPage();
  void CaptureKey();
  void ActivateKeyRow();

  void Save() const;

  const GameMenuOptions options_;
  int selectedRow_ = 0;
  bool quitArmed_ = false;  ///< the next activation quits
  std::string statusMessage_;

  bool keyPage_ = false;
  int selectedKeyRow_ = 0;
  int captureRow_ = kNone;
};

}  // namespace recomp_ui
