// Writes a list whose rows have a name at the left and a value at the right, into the places of its panel.
//
//   ValueRows list(panel_, kFont);
//   for (int32_t row = 0; list.AreShown() && row < kRowCount; ++row) {
//     list.Begin(row);
//     TextPrintById(kNames[row]);
//     list.PrintValue(values_[row], values_[row] == kDefaults[row]);
//     if (row == rows.cursor) list.Mark(kHighlight, arrows_);
//   }
#pragma once

#include "title/engine/widgets/menu_widget.h"
#include "title/engine/widgets/sprite_group.h"

namespace title {

class ValueRows {
 public:
  ValueRows(MenuWidget& panel, int font);

  bool AreShown() const { return names_ && values_; }

  // For each row, in this order.

  /// Its name is to be written next.
  void Begin(float row, bool isDimmed = false);
  /// Defaults have a color of their own.
  void PrintValue(int32_t text, bool isDefault);
  /// Marks the row, and puts arrows around its value.
  void Mark(int highlight, SpriteGroup& arrows, float arrowsBelow = 0);

 private:
  MenuWidget& panel_;
  const SpriteNode *names_ = nullptr, *values_ = nullptr;
  float height_ = 0, y_ = 0;
  uint32_t color_ = 0;
  int32_t value_ = 0;
};

}  // namespace title
