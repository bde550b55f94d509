/*
 * Draws a menu page as a centred panel over the dimmed screen, and tells whether the key set for a
 * controller button was pressed. Creating a `MenuPage` draws the background and the title and
 * leaves a cursor one step above the first row. The caller then uses `NextRow` before each
 * `DrawRow` and `DrawValue`, and `DrawHints` after the last row, as they share that cursor.
 */
#include "src/menu_page.h"

#include <SDL_scancode.h>

#include <algorithm>
#include <cfloat>

#include "runtime/app/cvar.h"
#include "runtime/app/key_binds.h"

namespace recomp_ui {
namespace {

constexpr float kTitleAndHints = 4.5f;  ///< in rows
constexpr ImU32 kScreenDim = 0x73000000, kPanel = 0xE026120D;

float LetterWidth(float fontSize) { return ImGui::GetFont()->CalcTextSizeA(fontSize, FLT_MAX, 0, "M").x; }

}  // namespace

// Arrow keys don't count, as the keys page moves by them itself and one press would act twice. The
// range test works because SDL numbers right, left, down and up in sequence, 79 to 82.
bool IsButtonPressed(const char* setting) {
  const SDL_Scancode key = rex::ui::KeyFromName(rex::cvar::Query<std::string>(setting));
  const bool isArrow = SDL_SCANCODE_RIGHT <= key && key <= SDL_SCANCODE_UP;
  return key != SDL_SCANCODE_UNKNOWN && !isArrow && ImGui::IsKeyPressed(key, false);
}

// Sizes follow the height of the screen: 900 pixels give a scale of 1, 1080 give 1.2, and below
// 540 it stays at 0.6. The members are computed from one another, so their order in the class
// matters.
MenuPage::MenuPage(const Layout& layout, const std::string& title)
    : scale_(std::max(ImGui::GetIO().DisplaySize.y / 900, 0.6f)),
      fontSize_(layout.fontSize * scale_),
      rowHeight_(layout.rowHeight * fontSize_),
      valueColumn_(layout.valueColumn * LetterWidth(fontSize_)) {
  const ImVec2 display = ImGui::GetIO().DisplaySize;
  const ImVec2 size(layout.width * LetterWidth(fontSize_), (float(layout.rows) + kTitleAndHints) * rowHeight_);
  const ImVec2 start((display.x - size.x) / 2, (display.y - size.y) / 2);
  const ImVec2 end(start.x + size.x, start.y + size.y);
  ImGui::GetWindowDrawList()->PushClipRectFullScreen();  // the window's own leaves a margin
  ImGui::GetWindowDrawList()->AddRectFilled({0, 0}, display, kScreenDim);
  ImGui::GetWindowDrawList()->PopClipRect();
  ImGui::GetWindowDrawList()->AddRectFilled(start, end, kPanel);

  cursor_ = {start.x + 20 * scale_, start.y + 14 * scale_};
  DrawText({0, 0}, title, kHighlight);
  cursor_.y += 0.4f * rowHeight_;
  rowStart_ = {start.x + 8 * scale_, cursor_.y - 4 * scale_};
  rowEnd_ = {end.x - 8 * scale_, rowStart_.y + rowHeight_};
}

void MenuPage::NextRow() {
  for (ImVec2* point : {&cursor_, &rowStart_, &rowEnd_}) point->y += rowHeight_;
}

void MenuPage::DrawRow(const std::string& label, bool selected) {
  // The draw list paints in the order of its calls, so the bar must come before the text.
  if (selected) ImGui::GetWindowDrawList()->AddRectFilled(rowStart_, rowEnd_, kSelection);
  DrawText({0, 0}, label, selected ? kWhite : kGrey);
}

void MenuPage::DrawValue(const std::string& value, ImU32 color) { DrawText({valueColumn_, 0}, value, color); }

// The second line starts 2.3 rows below the last row, within the room that `kTitleAndHints` adds
// to the panel.
void MenuPage::DrawHints(const std::string& first, ImU32 color, const std::string& second) {
  NextRow();
  DrawText({0, 0.4f * rowHeight_}, first, color, 0.75f);
  DrawText({0, 1.3f * rowHeight_}, second, kGrey, 0.75f);
}

void MenuPage::DrawText(ImVec2 offset, const std::string& text, ImU32 color, float size) {
  const ImVec2 position(cursor_.x + offset.x, cursor_.y + offset.y);
  ImGui::GetWindowDrawList()->AddText(ImGui::GetFont(), size * fontSize_, position, color, text.c_str());
}

}  // namespace recomp_ui
