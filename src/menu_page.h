// What the menu's pages share: their look, a list in a panel over the dimmed title, which is drawn from top to bottom;
// and the buttons that are pressed on the keyboard, as in the title's own menus.
#pragma once

#include <imgui.h>

#include <string>

namespace recomp_ui {

constexpr ImU32 kWhite = 0xFFFFFFFF, kGrey = 0xFFBFB2B2, kHighlight = 0xFF4DD9FF;
constexpr ImU32 kSelection = 0xE6B25940;  ///< behind the selected row

/// Whether the player now presses the key that this setting names. Arrows don't count: here they only move.
bool IsButtonPressed(const char* setting);
constexpr const char* kConfirmButton = "keybind_a";
constexpr const char* kBackButton = "keybind_b";

class MenuPage {
 public:
  struct Layout {
    float fontSize;     ///< on a display of 900 lines
    float rowHeight;    ///< in font sizes
    float width;        ///< in widths of an M
    int rows;           ///< below the title and above the hints
    float valueColumn;  ///< from the labels, in widths of an M
  };

  MenuPage(const Layout& layout, const std::string& title);

  void NextRow();
  bool IsRowHovered() const { return ImGui::IsMouseHoveringRect(rowStart_, rowEnd_); }
  void DrawRow(const std::string& label, bool selected);
  void DrawValue(const std::string& value, ImU32 color = kWhite);
  void DrawHints(const std::string& first, ImU32 color, const std::string& second);

 private:
  void DrawText(ImVec2 offset, const std::string& text, ImU32 color, float size = 1);

  const float scale_;
  const float fontSize_;
  const float rowHeight_;
  const float valueColumn_;
  ImVec2 cursor_;  ///< where the labels start
  ImVec2 rowStart_, rowEnd_;
};

}  // namespace recomp_ui
