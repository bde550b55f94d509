// A message box of the console, for the mouse, the keyboard and every controller.
#pragma once

#include <functional>

#include "runtime/app/imgui_drawer.h"
#include "runtime/console/system_ui.h"

namespace console {

class MessageDialog final : public rex::ui::ImGuiDialog {
 public:
  /// `answered` is called with the index of the button, on the UI thread.
  MessageDialog(rex::ui::ImGuiDrawer* drawer, MessageBox box, std::function<void(uint32_t)> answered);

 private:
  enum Control : uint32_t { kPrevious = 1, kNext = 2, kConfirm = 4, kBack = 8 };

  int KeyRank() const override { return 1; }  ///< it waits while the settings menu is open
  void OnDraw(ImGuiIO& io) override;
  void OnClose() override { answered_(box_.focus); }
  void Navigate();

  MessageBox box_;
  std::function<void(uint32_t)> answered_;
  uint32_t held_ = ~0u;  // what the player holds from before counts when it has been let go
  bool isAnswered_ = false;
};

}  // namespace console
