// A menu with a heading, rows to choose from, and a line of help for each.
#pragma once

#include <span>

#include "title/engine/widgets/list_screen.h"

namespace title {

struct MenuRow {
  Text text = kNoText;  ///< kNoText: the row is left out
  Text help = kNoText;
  bool startsGroup = false;     ///< stands apart from the rows before it
  bool (*hasNews)() = nullptr;  ///< then it has a badge
};

class MenuList : public ListScreen {
 protected:
  explicit MenuList(uint32_t heading) : headingPicture_(heading) {}

  /// For `StepOpening`. `panel`: see widgetKinds. `rowGap`: between two rows, in pixels. `badgeX`: how far a badge is
  /// from the rows' middle.
  bool ShowRows(std::span<const MenuRow> menu, int panel, float rowGap, float badgeX = 0);
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

  bool OnRow(int direction) override;
  void OnCancel(int pad) override;
  void OnDecide(int pad) override;

 private:
  void Dismiss() { BeginClosing({&heading_, &list_}); }

  uint32_t headingPicture_;
  float rowGap_ = 0, badgeX_ = 0;
  std::span<const MenuRow> menu_;
  MenuWidget heading_, list_;
  Sprite badge_;
};

}  // namespace title
