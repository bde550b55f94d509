/*
 * Runs a menu described by a table of `MenuRow`. `ShowRows` opens the panels and creates the
 * badge, `StepRunning` passes input to `ListScreen` and keeps the help in line with the cursor,
 * and `Draw` lays the rows out anew each frame. Cancel and decide both dismiss the panels, after
 * which `StepRunning` waits for them to close.
 */
#include "title/engine/widgets/menu_list.h"

#include "title/engine/math/color.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"

namespace title {
namespace {

constexpr int kFont = 5;

const Constant<const char*> kBadge{0x82001984, "new_badge"};
const Constant<float> kBadgeY{0x82001994, 5};

const Constant<float> kDimmed{0x820250B8, 0.5f};
const Constant<const char*> kFirstRow{0x8200137C, "n_text_lt"}, kRowsMiddle{0x8200199C, "n_row_left"};

}  // namespace

bool MenuList::ShowRows(std::span<const MenuRow> menu, int panel, float rowGap, float badgeX) {
  ListScreen::StepOpening();
  // Only a view is kept, so the table must outlive the menu. It needs a row at the cursor, which
  // stays from the last opening.
  menu_ = menu;
  rowGap_ = rowGap;
  badgeX_ = badgeX;
  rows.last = int32_t(menu_.size()) - 1;
  heading_.Init();
  heading_.Open(kHeadingPanel);
  list_.Init();
  list_.Open(panel);
  SpriteAnimCreateWithAnim(badge_, kLayoutNewMarks, kBadge, kMenuTextLayer);
  SpriteAnimSetLoop(badge_, true);
  return true;
}

bool MenuList::StepRunning() {
  heading_.Update();
  list_.Update();
  SpriteAnimUpdate(badge_);
  if (IsClosing()) return HasClosed({&heading_, &list_});
  HandleInput();
  // `HandleInput` may have begun the closing just now, so this is asked again to clear the texts
  // in the same frame.
  SetHelpText(IsClosing() ? kNoText : menu_[rows.cursor].help);
  SetCaptionText(IsClosing() ? kNoText : kTextButtonsConfirmOrBack);
  return false;
}

bool MenuList::StepClosing() {
  heading_.Destroy();
  list_.Destroy();
  SpriteAnimDestroy(badge_);
  return ListScreen::StepClosing();
}

// Refusing a row without text makes the cursor skip it, and silently, as the sound is in the base
// method.
bool MenuList::OnRow(int direction) { return menu_[rows.cursor].text != kNoText && ListScreen::OnRow(direction); }
void MenuList::OnCancel(int pad) {
  ListScreen::OnCancel(pad);
  Dismiss();
}
void MenuList::OnDecide(int pad) {
  ListScreen::OnDecide(pad);
  Dismiss();
}

void MenuList::Draw() {
  heading_.Draw();
  list_.Draw();
  DrawMenuHeading(heading_, headingPicture_);
  const SpriteNode* first = list_.FindNode(kFirstRow);
  const SpriteNode* middle = list_.FindNode(kRowsMiddle);
  if (!list_.IsOpen() || !first || !middle) return;
  TextSelectFont(kFont);
  TextSetLayer(kMenuTextLayer);
  const float height = TextGetLineHeight() + rowGap_;
  float y = first->y;
  for (int32_t i = 0; i < int32_t(menu_.size()); ++i) {
    // Leaving the row out before its group is looked at means that it adds no gap either. With a
    // height of 30, rows at 100 and 130 are followed by a new group at 190.
    if (menu_[i].text == kNoText) continue;
    if (menu_[i].startsGroup) y += height;
    if (i == rows.cursor) list_.PlaceHighlight(kMenuTextLayer, 0, y);
    TextSetPosition(middle->x, y);
    // Rows beyond `rows.last` can't be reached by the cursor and are drawn at half the alpha.
    TextSetColor(WhiteWithAlpha(first->alpha * (i > rows.last ? +kDimmed : 1)));
    TextPrintById(menu_[i].text, kCenteredText);
    if (menu_[i].hasNews && menu_[i].hasNews()) {
      SpriteAnimSetPosition(badge_, {middle->x - badgeX_, y + kBadgeY, 0});
      SpriteAnimDraw(badge_);
    }
    y += height;
  }
}

}  // namespace title
