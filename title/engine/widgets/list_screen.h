// A menu whose player moves through rows, and through the values of a row.
//
//   bool Menu::StepOpening() {
//     ListScreen::StepOpening();
//     rows = {.last = 4, .wraps = true};
//     ...
//   }
//   bool Menu::StepRunning() {
//     panel_.Update();
//     if (IsClosing()) return HasClosed({&panel_});
//     HandleInput();
//     SetHelpText(IsClosing() ? kNoText : kHelp[rows.cursor]);
//     return false;
//   }
//   void Menu::OnDecide(int pad) {
//     ListScreen::OnDecide(pad);
//     BeginClosing({&panel_});
//   }
#pragma once

#include <initializer_list>

#include "title/engine/widgets/labels.h"

namespace title {

class ListScreen : public Screen {
 public:
  struct Axis {
    int32_t cursor = 0;  ///< stays when the list is opened
    int32_t last = 0;    ///< 0: nothing to choose
    bool wraps = false;
  };
  Axis rows, columns;
  /// Whether the player has chosen something since the list was opened.
  bool HasDecided() const { return hasDecided_; }

 protected:
  bool StepOpening() override;
  bool StepClosing() override;

  /// Asks the pads. Once a frame, while the list takes input.
  void HandleInput();
  // What it calls. `direction`: -1 or 1. False refuses the place, and the cursor goes on to the next one.
  virtual bool OnRow(int direction);
  virtual bool OnColumn(int direction);
  virtual void OnCancel(int pad);
  virtual void OnDecide(int pad);

  /// Whether help has a frame, from the next opening on.
  void SetHelpFrame(bool shown) { hasHelpFrame_ = shown; }
  void SetHelpText(int32_t id, uint32_t color = kMenuTextColor) {
    help_.content.text = id;
    help_.content.color = color;
  }
  void SetCaptionText(int32_t id) { caption_.content.text = id; }

  /// Closes the texts around the list, and its panels.
  void BeginClosing(std::initializer_list<MenuWidget*> panels);
  bool IsClosing() const { return isClosing_; }
  /// Whether nothing is left of them.
  bool HasClosed(std::initializer_list<const MenuWidget*> panels) const;

 private:
  void CloseLabels();

  HelpLabel help_;
  CaptionLabel caption_;
  bool hasHelpFrame_ = true;
  bool hasDecided_ = false, isClosing_ = false;
};

}  // namespace title
