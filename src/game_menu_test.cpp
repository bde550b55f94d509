/*
 * Runs the menu in a real drawer without a window: keys and mouse are written into ImGui's input
 * state, and frames are drawn by hand. Results are read from the settings registry, the saved file
 * and a string that collects the callbacks in order. The fixture registers the settings first,
 * then opens the menu and measures where its rows lie. Helpers that move by a row's index count
 * from the first row, so tests that go to several rows return there in between.
 */
#include "src/game_menu.h"

#include <SDL_scancode.h>
#include <gtest/gtest.h>
#include <imgui.h>

#include <algorithm>
#include <memory>
#include <string_view>

#include "runtime/app/cvar.h"
#include "src/menu_page.h"
#include "src/settings.h"
#include "src/test_files.h"

namespace recomp_ui {
namespace {

namespace cvar = rex::cvar;

constexpr int kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT, kRight = SDL_SCANCODE_RIGHT,
              kEnter = SDL_SCANCODE_RETURN, kEscape = SDL_SCANCODE_ESCAPE;

class GameMenuTest : public shell::FolderTest {
 protected:
  GameMenuTest() {
    // A setting that its own module registers is registered there; the others are stood in for.
    for (const char* name : {"fullscreen", "vsync", "present_letterbox", "mnk_mode"}) {
      switches_.push_back(std::make_unique<cvar::Setting<bool>>(name, "Test", "", false));
      cvar::SetFlagByName(name, "false");
    }
    for (const char* name :
         {"window_width", "window_height", "resolution_scale", "anisotropic_override", "audio_maxqframes"}) {
      numbers_.push_back(std::make_unique<cvar::Setting<int32_t>>(name, "Test", "", 0));
    }
    for (const shell::KeyBind& bind : shell::kKeyBinds) AddKey(bind.setting);
    for (const char* name : {"keybind_lstick_press", "keybind_rstick_press", "keybind_guide"}) AddKey(name);

    ImGuiIO& io = drawer_.GetIO();
    // No platform layer fills these in here. The menu skips frames without a display size, and
    // ImGui needs time to pass between frames.
    io.DisplaySize = {1600, 900};
    io.DeltaTime = 1 / 60.f;
    menu_ = new GameMenu(&drawer_, {.title = "TEST",
                                    .config_path = config_,
                                    .set_fullscreen = [this](bool on) { events_ += on ? "full " : "window "; },
                                    .quit = [this] { events_ += "quit "; },
                                    .on_closed = [this] { events_ += "closed "; }});
    // The highlight can be measured only once a frame has been drawn. One step down gives the
    // distance between rows, and the step up leaves the first row selected for the test.
    drawer_.Draw();
    firstRow_ = SelectedPlace();
    Press(kDown);
    rowHeight_ = SelectedPlace() - firstRow_;
    Press(kUp);
  }

  void AddKey(const char* name) {
    texts_.push_back(std::make_unique<cvar::Setting<std::string>>(name, "Test", "", ""));
    cvar::SetFlagByName(name, "");
  }

  void Press(std::initializer_list<int> keys) {
    // The keys go down together in one frame. The second frame sees them released, without which
    // the next press of the same key wouldn't count as new.
    for (const int key : keys) drawer_.GetIO().KeysDown[key] = true;
    drawer_.Draw();
    for (const int key : keys) drawer_.GetIO().KeysDown[key] = false;
    drawer_.Draw();
  }
  void Press(int key, int times = 1) {
    // The braces pick the overload with the list, so this doesn't call itself. Zero times is valid
    // and presses nothing, as when GoTo is given the first row.
    for (; times; --times) Press({key});
  }

  /// Goes down from the first row of the settings page.
  void GoTo(const char* row) { Press(kDown, GameMenu::FindRow(row)); }

  /// Where the selected row is drawn.
  static float SelectedPlace() {
    const ImVector<ImDrawVert>& corners = ImGui::GetDrawData()->CmdLists[0]->VtxBuffer;
    // The first corner in the selection's colour belongs to the highlight; 0 means that none was
    // drawn.
    const auto corner = std::ranges::find(corners, kSelection, &ImDrawVert::col);
    return corner == corners.end() ? 0 : corner->pos.y;
  }
  /// Moves the mouse to a row of the settings page, and clicks unless the button is -1.
  void Click(const char* row, int button) {
    ImGuiIO& io = drawer_.GetIO();
    // Aims at the middle of the row: row 3 lies 3.5 row heights below the top of the first.
    io.MousePos = {800, firstRow_ + (GameMenu::FindRow(row) + 0.5f) * rowHeight_};
    // The pointer arrives in a frame of its own, so hovering is tested apart from the click that
    // may follow.
    drawer_.Draw();
    if (button < 0) return;
    io.MouseDown[button] = true;
    drawer_.Draw();
    io.MouseDown[button] = false;
    drawer_.Draw();
  }

  static std::string Setting(const std::string& name) { return cvar::GetFlagByName(name).value(); }

  const std::filesystem::path config_ = folder_ / "settings.toml";
  std::vector<std::unique_ptr<cvar::Setting<bool>>> switches_;
  std::vector<std::unique_ptr<cvar::Setting<int32_t>>> numbers_;
  std::vector<std::unique_ptr<cvar::Setting<std::string>>> texts_;
  rex::ui::ImGuiDrawer drawer_;
  GameMenu* menu_;
  float firstRow_ = 0, rowHeight_ = 0;
  std::string events_;
};

TEST_F(GameMenuTest, StepsThroughTheValuesOfASetting) {
  const struct {
    const char* row;
    const char* setting;
    const char* before;
    int key;
    const char* after;
  } cases[] = {
      {"Display mode", "fullscreen", "false", kRight, "true"},
      {"Display mode", "fullscreen", "true", kLeft, "false"},
      {"Window size", "window_width", "1920", kRight, "1600"},  // its height isn't 1080
      {"Window size", "window_width", "1280", kLeft, "2560"},
      {"Render resolution", "resolution_scale", "0", kRight, "2"},
      {"Render resolution", "resolution_scale", "7", kRight, "1"},
      {"Render resolution", "resolution_scale", "2", kEnter, "3"},
      {"VSync", "vsync", "false", kLeft, "true"},
      {"Aspect ratio", "present_letterbox", "true", kRight, "false"},
      {"Texture filtering", "anisotropic_override", "5", kRight, "-1"},
      {"Texture filtering", "anisotropic_override", "1", kRight, "0"},
      {"Texture filtering", "anisotropic_override", "6", kLeft, "5"},
      {"Texture filtering", "anisotropic_override", "0", SDL_SCANCODE_SPACE, "2"},
      {"Audio buffer", "audio_maxqframes", "24", kRight, "32"},
      {"Audio buffer", "audio_maxqframes", "3", kLeft, "64"},
      {"Audio buffer", "audio_maxqframes", "100", kRight, "8"},
      {"Language", "original_language", "false", kRight, "true"},
      {"Keyboard controls", "mnk_mode", "false", kRight, "true"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.setting) + " " + test.before);
    // Keeps the height at 720 for each case, as a step of the window size changes it too.
    cvar::SetFlagByName("window_height", "720");
    cvar::SetFlagByName(test.setting, test.before);
    GoTo(test.row);
    Press(test.key);
    EXPECT_EQ(Setting(test.setting), test.after);
    EXPECT_NE(shell::ReadFile(config_).find(std::string(test.setting) + " = " + test.after), std::string::npos);
    // The next GoTo counts from the first row again.
    Press(kUp, GameMenu::FindRow(test.row));
  }
  // Two cases switch the display mode, and no other row may call back.
  EXPECT_EQ(events_, "full window ");
}

TEST_F(GameMenuTest, QuitsAfterTwoActivationsInARow) {
  GoTo("Quit game");
  Press(kEnter);
  // Left neither quits nor disarms. Leaving the row does, so the next Enter arms anew and only the
  // one after it quits.
  Press(kLeft);
  Press(kUp);
  Press(kDown);
  Press(kEnter);
  EXPECT_EQ(events_, "");
  Press(kEnter);
  EXPECT_EQ(events_, "quit ");
}

TEST_F(GameMenuTest, ClosesByItsRow) {
  GoTo("Close menu");
  Press(kLeft);
  EXPECT_EQ(events_, "");
  Press(kEnter);
  EXPECT_EQ(events_, "closed ");
}

TEST_F(GameMenuTest, FollowsTheMouse) {
  Click("VSync", ImGuiMouseButton_Left);
  EXPECT_EQ(Setting("vsync"), "true");
  cvar::SetFlagByName("audio_maxqframes", "16");
  Click("Audio buffer", ImGuiMouseButton_Right);
  EXPECT_EQ(Setting("audio_maxqframes"), "8");
  Click("Quit game", ImGuiMouseButton_Left);
  // Hovering over another row disarms, so the second click on the quit row counts as a first one.
  Click("Close menu", -1);
  Click("Quit game", ImGuiMouseButton_Left);
  EXPECT_EQ(events_, "");
}

TEST_F(GameMenuTest, KnowsTheButtonsOfTheTitlesMenus) {
  cvar::SetFlagByName("keybind_a", "Z");
  cvar::SetFlagByName("keybind_b", "X");
  GoTo("VSync");
  Press(SDL_SCANCODE_Z);
  EXPECT_EQ(Setting("vsync"), "true");
  Press(kUp, GameMenu::FindRow("VSync"));
  GoTo("Edit keyboard keys");
  Press(SDL_SCANCODE_Z);
  // The first press opened the page; this one makes its first row wait. The third is then bound to
  // that row, though the same key also confirms.
  Press(SDL_SCANCODE_Z);
  EXPECT_TRUE(menu_->IsCapturingKey());
  Press(SDL_SCANCODE_Z);
  EXPECT_FALSE(menu_->IsCapturingKey());
  EXPECT_EQ(Setting("keybind_lstick_up"), "Z");
  Press(SDL_SCANCODE_X);
  EXPECT_EQ(events_, "") << "back to the settings";
  // With an arrow as the confirm key, one press could both move up and switch the keyboard
  // controls it lands on.
  cvar::SetFlagByName("keybind_a", "Up");
  Press(kUp);
  EXPECT_EQ(Setting("mnk_mode"), "false") << "an arrow only moves";
  Press(SDL_SCANCODE_X);
  EXPECT_EQ(events_, "closed ");
}

TEST_F(GameMenuTest, ReadsNothingWithoutADisplay) {
  drawer_.GetIO().DisplaySize = {0, 0};
  // The first row is selected, so with a display Enter would switch to fullscreen and leave an
  // event.
  Press(kEnter);
  EXPECT_EQ(events_, "");
}

class KeysPageTest : public GameMenuTest {
 protected:
  KeysPageTest() {
    GoTo("Edit keyboard keys");
    Press(kEnter);
  }

  /// Goes down from the first row.
  void GoToKey(std::string_view setting) {
    const auto& binds = shell::kKeyBinds;
    // Takes the rows of the page to be in the order of kKeyBinds.
    Press(kDown, int(std::ranges::find(binds, setting, &shell::KeyBind::setting) - binds.begin()));
  }
};

TEST_F(KeysPageTest, BindsAKey) {
  // The last two cases press several keys in one frame, where the order of the list can't matter:
  // B wins over 9, and 9 over Tab.
  const struct {
    std::initializer_list<int> keys;
    const char* bound;
  } cases[] = {
      {{SDL_SCANCODE_M}, "M"},
      {{SDL_SCANCODE_0}, "0"},
      {{SDL_SCANCODE_LSHIFT}, "Shift"},
      {{SDL_SCANCODE_EQUALS}, "Plus"},
      {{kLeft}, "Left"},
      {{SDL_SCANCODE_BACKSPACE}, "Backspace"},
      {{SDL_SCANCODE_PAGEDOWN, SDL_SCANCODE_9, SDL_SCANCODE_B}, "B"},
      {{SDL_SCANCODE_9, SDL_SCANCODE_TAB}, "9"},
  };
  GoToKey("keybind_a");
  for (const auto& [keys, bound] : cases) {
    Press(kEnter);
    EXPECT_TRUE(menu_->IsCapturingKey());
    // Neither of these two can be bound, so the row goes on waiting.
    Press(SDL_SCANCODE_F5);
    Press(SDL_SCANCODE_RCTRL);
    EXPECT_TRUE(menu_->IsCapturingKey());
    Press(keys);
    EXPECT_FALSE(menu_->IsCapturingKey());
    EXPECT_EQ(Setting("keybind_a"), bound);
    // The file puts the name in quotes; the closing one isn't compared.
    EXPECT_NE(shell::ReadFile(config_).find(std::string("keybind_a = '") + bound), std::string::npos);
  }
  Press(kEnter);
  // Escape wins over a key pressed in the same frame, so the 9 of the last case stays.
  Press({kEscape, SDL_SCANCODE_Z});
  EXPECT_FALSE(menu_->IsCapturingKey());
  EXPECT_EQ(Setting("keybind_a"), "9");
}

TEST_F(KeysPageTest, EnterIsBoundAndWaitsAgain) {
  Press(kEnter);
  // The second Enter is bound and also leaves the row waiting. Escape then ends the wait without
  // undoing the binding.
  Press(kEnter);
  EXPECT_TRUE(menu_->IsCapturingKey());
  Press(kEscape);
  EXPECT_FALSE(menu_->IsCapturingKey());
  EXPECT_EQ(Setting("keybind_lstick_up"), "Return");
}

TEST_F(KeysPageTest, RestoresTheDefaults) {
  for (const char* setting : {"keybind_a", "keybind_start", "keybind_guide"}) cvar::SetFlagByName(setting, "G");
  // Up wraps from the first row to the last, and again to the one before it, which restores the
  // defaults.
  Press(kUp, 2);
  Press(kEnter);
  EXPECT_EQ(Setting("keybind_a"), "Z");
  EXPECT_EQ(Setting("keybind_start"), "Return");
  EXPECT_EQ(Setting("keybind_guide"), "");
  EXPECT_TRUE(std::filesystem::exists(config_));
}

TEST_F(KeysPageTest, ReturnsToTheRowItCameFrom) {
  // Three ways out: left, Backspace, and the last row, reached by wrapping upwards.
  for (const auto& leave : {std::vector{kLeft}, {SDL_SCANCODE_BACKSPACE}, {kUp, kEnter}}) {
    for (const int key : leave) Press(key);
    Press(kUp);  // to the keyboard controls
    Press(kRight);
    EXPECT_EQ(Setting("mnk_mode"), "true");
    // Switches back off, so that the next way out starts from the same state.
    Press(kRight);
    Press(kDown);
    Press(kEnter);
  }
}

}  // namespace
}  // namespace recomp_ui
