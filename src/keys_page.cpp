// The menu's page for the keyboard keys of the controller's buttons.
#include <SDL_scancode.h>
#include <imgui.h>

#include <string>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/app/key_binds.h"
#include "src/game_menu.h"
#include "src/menu_page.h"
#include "src/settings.h"

namespace recomp_ui {
namespace {

using shell::kKeyBinds;

// The binds come first, so a row below `kResetRow` is also an index into `kKeyBinds`. With 10
// binds the reset row would be 10, the back row 11 and the count 12.
enum { kResetRow = kKeyBinds.size(), kBackRow, kRowCount };

constexpr MenuPage::Layout kLayout{
    .fontSize = 24, .rowHeight = 1.3f, .width = 46, .rows = kRowCount, .valueColumn = 22};

bool IsPressedOnce(int key) { return ImGui::IsKeyPressed(key, false); }

/// Of keys that are pressed together the first one counts.
const std::vector<std::string>& BindableKeys() {
  static const std::vector<std::string> keys = [] {
    std::vector<std::string> names;
    for (char letter = 'A'; letter <= 'Z'; ++letter) names.emplace_back(1, letter);
    for (char digit = '0'; digit <= '9'; ++digit) names.emplace_back(1, digit);
    for (const char* name :
         {"Up",     "Down",   "Left", "Right", "Return", "Space",    "Tab",   "Backspace", "Shift",    "Control", "Alt",
          "Insert", "Delete", "Home", "End",   "PageUp", "PageDown", "Minus", "Plus",      "LBracket", "RBracket"}) {
      names.emplace_back(name);
    }
    return names;
  }();
  return keys;
}

std::string KeyText(const char* setting) {
  const std::string key = rex::cvar::Query<std::string>(setting);
  if (key.empty()) return "(none)";
  return key == "Return" ? "Enter" : key;
}

// The two extra rows are tested first, as they have no entry in `kKeyBinds`.
std::string RowLabel(int row) {
  if (row == kResetRow) return "Reset to defaults";
  return row == kBackRow ? "Back" : kKeyBinds[row].label;
}

}  // namespace

// Handles the input and draws the page for one frame: keys first, then the rows with the mouse,
// and the chosen row last, so that a click acts on the row it has just selected.
void GameMenu::DrawKeysPage() {
  bool activated = false;
  if (IsCapturingKey()) {
    CaptureKey();
  } else {
    // Adding the count before the step back keeps the value from going below zero: of 12 rows, 0
    // leads to 11.
    if (ImGui::IsKeyPressed(SDL_SCANCODE_UP)) selectedKeyRow_ = (selectedKeyRow_ + kRowCount - 1) % kRowCount;
    if (ImGui::IsKeyPressed(SDL_SCANCODE_DOWN)) selectedKeyRow_ = (selectedKeyRow_ + 1) % kRowCount;
    activated = IsButtonPressed(kConfirmButton);
    if (IsPressedOnce(SDL_SCANCODE_BACKSPACE) || IsPressedOnce(SDL_SCANCODE_LEFT) || IsButtonPressed(kBackButton)) {
      keyPage_ = false;
      return;
    }
  }
  // The key that was just bound may be one of these: the row then waits for a key again.
  activated |= !IsCapturingKey() && (IsPressedOnce(SDL_SCANCODE_RETURN) || IsPressedOnce(SDL_SCANCODE_SPACE));

  const ImVec2 moved = ImGui::GetIO().MouseDelta;
  MenuPage page(kLayout, "KEYBOARD KEYS");
  for (int row = 0; row < kRowCount; ++row) {
    page.NextRow();
    if (!IsCapturingKey() && page.IsRowHovered()) {
      const bool clicked = ImGui::IsMouseClicked(ImGuiMouseButton_Left);
      // A pointer at rest doesn't select, or it would take the selection back from the arrow keys
      // in the next frame.
      if (clicked || moved.x != 0 || moved.y != 0) selectedKeyRow_ = row;
      activated |= clicked;
    }
    page.DrawRow(RowLabel(row), row == selectedKeyRow_);
    if (row == captureRow_) {
      page.DrawValue("press a key...", kHighlight);
    } else if (row < kResetRow) {
      page.DrawValue(KeyText(kKeyBinds[row].setting));
    }
  }
  if (activated) ActivateKeyRow();

  // This is asked after the activation, so the prompt appears in the same frame; the row's own
  // "press a key..." follows in the next.
  const std::string message = IsCapturingKey() ? "Press the new key. Esc cancels." : rex::cvar::DescribeSaveProblem();
  page.DrawHints(message.empty() ? "Enter: change key   Backspace / Left: back" : message,
                 message.empty() ? kGrey : kHighlight, "Keys only work when Keyboard controls is On.");
}

// Takes at most one key per frame. Esc is tested first and leaves the setting as it was; a key
// outside the list is ignored and the wait goes on. The setting holds the key's name, which
// `KeyText` and `IsButtonPressed` read back.
void GameMenu::CaptureKey() {
  if (IsPressedOnce(SDL_SCANCODE_ESCAPE)) {
    captureRow_ = kNone;
    return;
  }
  for (const std::string& key : BindableKeys()) {
    if (!IsPressedOnce(rex::ui::KeyFromName(key))) continue;
    rex::cvar::SetFlagByName(kKeyBinds[captureRow_].setting, key);
    Save();
    captureRow_ = kNone;
    return;
  }
}

void GameMenu::ActivateKeyRow() {
  if (selectedKeyRow_ == kBackRow) {
    keyPage_ = false;
  } else if (selectedKeyRow_ == kResetRow) {
    shell::ApplyDefaultKeyBinds();
    Save();
  } else {
    // `CaptureKey` looks at the keys only from the next frame on. By then the Enter that chose
    // this row no longer counts as newly pressed, so it isn't bound itself.
    captureRow_ = selectedKeyRow_;
  }
}

}  // namespace recomp_ui
