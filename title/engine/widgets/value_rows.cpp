/*
 * Places the rows of a list by two nodes of a panel, one for the names and one for the right ends
 * of the values. Each call leaves what the next one needs: Begin the height and color of the row,
 * PrintValue the text that Mark measures for the arrows.
 */
#include "title/engine/widgets/value_rows.h"

#include "title/engine/math/color.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/widgets/labels.h"

namespace title {
namespace {

constexpr uint32_t kDefaultColor = 0x66FF00;
const Constant<float> kRowGap{0x82000F34, 2}, kDimmed{0x820250B8, 0.5f};
const Constant<const char*> kNames{0x8200137C, "n_text_lt"}, kValues{0x820013B0, "n_text_rb"};

}  // namespace

ValueRows::ValueRows(MenuWidget& panel, int font) : panel_(panel) {
  // Without an open panel both nodes stay null, and AreShown keeps callers from using them.
  if (!panel.IsOpen()) return;
  names_ = panel.FindNode(kNames);
  values_ = panel.FindNode(kValues);
  TextSelectFont(font);
  TextSetLayer(kMenuTextLayer);
  height_ = TextGetLineHeight() + kRowGap;
}

void ValueRows::Begin(float row, bool isDimmed) {
  // A row needn't be whole: 1.5 leaves half a row free after row 0 and its successor's start.
  y_ = names_->y + height_ * row;
  color_ = WhiteWithAlpha(names_->alpha * (isDimmed ? +kDimmed : 1));
  TextSetColor(color_);
  TextSetPosition(names_->x, y_);
}

void ValueRows::PrintValue(int32_t text, bool isDefault) {
  value_ = text;
  // Just the color changes, so a default fades and dims with its row: 0x80FFFFFF becomes
  // 0x8066FF00.
  if (isDefault) TextSetColor((color_ & 0xFF000000) | kDefaultColor);
  TextSetPosition(values_->x, y_);
  TextPrintById(text, kRightText);
}

void ValueRows::Mark(int highlight, SpriteGroup& arrows, float arrowsBelow) {
  panel_.PlaceHighlight(kMenuTextLayer, highlight, y_);
  arrows.PlaceArrowsForText(SpriteGroup::kEndsThere, kMenuTextLayer, StrGetById(value_), values_->x, y_ + arrowsBelow);
}

}  // namespace title
