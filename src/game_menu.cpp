/*
 * Draws the settings menu over the whole display and acts on keys and mouse, once per frame. A
 * constant table describes the rows, and the settings registry holds the values, so what a row
 * shows is looked up anew in each frame. Input first moves the selection, then the rows are drawn,
 * and at the end the selected row is activated at most once. A changed setting goes to the
 * registry, then to the window if it concerns fullscreen, and then to the config file.
 */
#include "src/game_menu.h"

#include <SDL_scancode.h>
#include <imgui.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "runtime/app/cvar.h"
#include "src/menu_page.h"

namespace recomp_ui {
namespace {

namespace cvar = rex::cvar;

constexpr const char* kGeneralHelp = "Up/Down select, Left/Right change. Saved automatically.";

/// A value that a row offers: the text for each of the row's settings.
struct Choice {
  const char* label;
  // One text for each entry of the row's settings, in the same order. Holds compares them as text
  // unless the row takes ranges, so they must be spelled as the registry spells them.
  std::vector<const char*> stored;
};

// Rows with choices use the first two. Activate looks at the other three only when a row has no
// choices.
enum class Action { Change, SwitchFullscreen, EditKeys, Close, Quit };

struct Row {
  const char* label;
  const char* help;
  std::vector<const char*> settings;
  std::vector<Choice> choices;
  const char* changedMessage = "";
  bool takesRange = false;  ///< a choice stands for the numbers up to the next one too
  Action action = Action::Change;
};

// The order here is the order on the screen and the numbering that FindRow and selectedRow_ use.
// Choices of a row with takesRange must ascend, because CurrentChoice searches them from the back.
const std::vector<Row> kRows = {
    {.label = "Display mode",
     .help = "F11 also switches between windowed and fullscreen.",
     .settings = {"fullscreen"},
     .choices = {{"Windowed", {"false"}}, {"Fullscreen", {"true"}}},
     .action = Action::SwitchFullscreen},
    {.label = "Window size",
     .help = "Size of the window in windowed mode. Applies next launch.",
     .settings = {"window_width", "window_height"},
     .choices = {{"1280 x 720", {"1280", "720"}},
                 {"1600 x 900", {"1600", "900"}},
                 {"1920 x 1080", {"1920", "1080"}},
                 {"2560 x 1440", {"2560", "1440"}}},
     .changedMessage = "Window size changes on the next launch."},
    {.label = "Render resolution",
     .help = "Internal rendering resolution. Applies next launch.",
     .settings = {"resolution_scale"},
     .choices = {{"1x  1280x720 (original)", {"1"}}, {"2x  2560x1440", {"2"}}, {"3x  3840x2160", {"3"}}},
     .changedMessage = "Render resolution changes on the next launch.",
     .takesRange = true},
    {.label = "VSync",
     .help = "Wait for the monitor refresh. Off can tear.",
     .settings = {"vsync"},
     .choices = {{"Off", {"false"}}, {"On", {"true"}}}},
    {.label = "Aspect ratio",
     .help = "Keep 16:9 adds black bars on other window shapes.",
     .settings = {"present_letterbox"},
     .choices = {{"Stretch to window", {"false"}}, {"Keep 16:9", {"true"}}}},
    {.label = "Texture filtering",
     .help = "Sharper textures seen at an angle.",
     .settings = {"anisotropic_override"},
     .choices =
         {{"Game default", {"-1"}}, {"Off", {"0"}}, {"2x", {"2"}}, {"4x", {"3"}}, {"8x", {"4"}}, {"16x", {"5"}}}},
    {.label = "Audio buffer",
     .help = "Bigger fixes crackles and dropouts, smaller has less delay. Next launch.",
     .settings = {"audio_maxqframes"},
     .choices = {{"Small (8)", {"8"}}, {"Medium (16)", {"16"}}, {"Large (32)", {"32"}}, {"Max (64)", {"64"}}},
     .changedMessage = "Audio buffer changes on the next launch.",
     .takesRange = true},
    {.label = "Language",
     .help = "Original: the language the game was written in. Applies next launch.",
     .settings = {"original_language"},
     .choices = {{"English", {"false"}}, {"Original", {"true"}}},
     .changedMessage = "Language changes on the next launch."},
    {.label = "Keyboard controls",
     .help = "Play with the keyboard as controller 1.",
     .settings = {"mnk_mode"},
     .choices = {{"Off", {"false"}}, {"On", {"true"}}}},
    {.label = "Edit keyboard keys",
     .help = "Choose which key presses each controller button.",
     .action = Action::EditKeys},
    {.label = "Close menu", .help = kGeneralHelp, .action = Action::Close},
    {.label = "Quit game", .help = kGeneralHelp, .action = Action::Quit},
};

// Has to stand below kRows: objects of one source file are initialized in order, and this one
// reads the size of that table.
const MenuPage::Layout kLayout{
    .fontSize = 26, .rowHeight = 1.35f, .width = 50, .rows = int(kRows.size()), .valueColumn = 20};

bool Holds(const Row& row, const Choice& choice) {
  // Tests only the lower bound, so 24 holds for both 8 and 16. CurrentChoice settles which one
  // counts.
  if (row.takesRange) {
    return cvar::Query<int32_t>(row.settings.front()) >= cvar::Parse<int32_t>(choice.stored.front());
  }
  for (size_t i = 0; i < row.settings.size(); ++i) {
    if (cvar::GetFlagByName(row.settings[i]) != choice.stored[i]) return false;
  }
  return true;
}

/// The first choice stands for every value that isn't offered.
int CurrentChoice(const Row& row) {
  // Going down from the last choice finds the highest bound that isn't above the value: an audio
  // buffer of 24 fails 64 and 32 and stops at 16. The row must have choices, or the index would be
  // -1; both callers check that first.
  int choice = std::ssize(row.choices) - 1;
  while (choice > 0 && !Holds(row, row.choices[choice])) --choice;
  return choice;
}

}  // namespace

GameMenu::GameMenu(rex::ui::ImGuiDrawer* drawer, GameMenuOptions options)
    : ImGuiDialog(drawer), options_(std::move(options)) {}

int GameMenu::FindRow(std::string_view label) {
  // Labels compare by their text. An unknown one gives the number of rows, one past the last valid
  // index.
  return int(std::ranges::find(kRows, label, &Row::label) - kRows.begin());
}

void GameMenu::OnClose() {
  if (options_.on_closed) options_.on_closed();
}

void GameMenu::OnDraw(ImGuiIO& io) {
  // Without an area nothing is drawn and no key is read, so an invisible menu changes nothing.
  if (io.DisplaySize.x <= 0 || io.DisplaySize.y <= 0) return;
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(io.DisplaySize);
  ImGui::Begin("##recomp_settings_menu", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoBackground |
                   ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoFocusOnAppearing | ImGuiWindowFlags_NoNav);
  if (keyPage_) {
    DrawKeysPage();
  } else {
    DrawSettingsPage();
  }
  ImGui::End();
}

void GameMenu::DrawSettingsPage() {
  // Read before the drawing, so that a moved selection already shows in this frame.
  int direction = ReadDirection();
  const ImVec2 moved = ImGui::GetIO().MouseDelta;

  MenuPage page(kLayout, options_.title + "  -  SETTINGS");
  for (int i = 0; i < std::ssize(kRows); ++i) {
    page.NextRow();
    if (page.IsRowHovered()) {
      const bool left = ImGui::IsMouseClicked(ImGuiMouseButton_Left);
      const bool right = ImGui::IsMouseClicked(ImGuiMouseButton_Right);
      // A resting pointer doesn't select, or it would take the selection back from the arrow keys
      // in every frame. A click does even without movement, since Activate works on the selected
      // row.
      if (left || right || moved.x != 0 || moved.y != 0) SelectRow(i);
      if (left) direction = 1;
      if (right) direction = -1;
    }
    const Row& row = kRows[i];
    const bool selected = i == selectedRow_;
    page.DrawRow(row.label, selected);
    if (!row.choices.empty()) page.DrawValue(std::string("< ") + row.choices[CurrentChoice(row)].label + " >");
    if (row.action == Action::EditKeys) page.DrawValue(">");
    if (row.action == Action::Quit && selected && quitArmed_) page.DrawValue("press again to quit", kHighlight);
  }
  // Waits until the loop is over, when the selection is final. The rows show a new value from the
  // next frame on, while its message already appears below.
  if (direction) Activate(direction);

  const std::string problem = cvar::DescribeSaveProblem();
  // A failed save outranks the message of a change, and either one replaces the help of the row.
  const std::string& message = problem.empty() ? statusMessage_ : problem;
  page.DrawHints(message.empty() ? kRows[selectedRow_].help : message, message.empty() ? kGrey : kHighlight,
                 "F1 / Esc: close     F3: performance     F11: fullscreen");
}

/// Moves the selection, or closes the menu; 1 or -1 when the selected row is to go forwards or back.
int GameMenu::ReadDirection() {
  const int count = std::ssize(kRows);
  // Adding the count keeps the remainder from going negative: from row 0 of 12, up gives 11.
  if (ImGui::IsKeyPressed(SDL_SCANCODE_UP)) SelectRow((selectedRow_ + count - 1) % count);
  if (ImGui::IsKeyPressed(SDL_SCANCODE_DOWN)) SelectRow((selectedRow_ + 1) % count);
  for (const int key : {SDL_SCANCODE_RIGHT, SDL_SCANCODE_RETURN, SDL_SCANCODE_SPACE}) {
    if (ImGui::IsKeyPressed(key)) return 1;
  }
  if (IsButtonPressed(kConfirmButton)) return 1;
  if (IsButtonPressed(kBackButton)) Close();
  return ImGui::IsKeyPressed(SDL_SCANCODE_LEFT) ? -1 : 0;
}

void GameMenu::SelectRow(int row) {
  // Moving the mouse within the same row selects it again and must not take back the first
  // activation.
  if (row != selectedRow_) quitArmed_ = false;
  selectedRow_ = row;
}

void GameMenu::Activate(int direction) {
  const Row& row = kRows[selectedRow_];
  if (!row.choices.empty()) return ChangeSetting(direction);
  // Going back means nothing to a row without choices; it doesn't disarm the quit row either.
  if (direction < 0) return;
  if (row.action == Action::EditKeys) {
    keyPage_ = true;
    selectedKeyRow_ = 0;
  } else if (row.action == Action::Close) {
    Close();
  } else if (row.action == Action::Quit) {
    // The first activation only arms, the second one calls quit.
    if (quitArmed_ && options_.quit) options_.quit();
    quitArmed_ = true;
  }
}

void GameMenu::ChangeSetting(int direction) {
  const Row& row = kRows[selectedRow_];
  const int count = std::ssize(row.choices);
  // Wraps at both ends: back from the first of four is (0 - 1 + 4) % 4 = 3. A window of 1920 x 720
  // matches no choice, counts as the first and goes forwards to 1600 x 900.
  const Choice& choice = row.choices[(CurrentChoice(row) + direction + count) % count];
  for (size_t i = 0; i < row.settings.size(); ++i) cvar::SetFlagByName(row.settings[i], choice.stored[i]);
  // Comes after the registry has the new value, because that is what the window is told.
  if (row.action == Action::SwitchFullscreen && options_.set_fullscreen) {
    options_.set_fullscreen(cvar::Query<bool>("fullscreen"));
  }
  if (*row.changedMessage) statusMessage_ = row.changedMessage;
  Save();
}

void GameMenu::Save() const {
  if (!options_.config_path.empty()) cvar::SaveConfig(options_.config_path);
}

}  // namespace recomp_ui
