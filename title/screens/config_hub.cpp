/*
 * Runs the configuration menu and the screens it leads to. HubMenu shows the rows and ends on a
 * decision or a cancel; ConfigHub then opens the chosen screen, waits for it and returns to the
 * menu, until the menu is cancelled. The last row is different: the hub only reports the wish
 * through ConfigHubIsState7 and waits for the flow mode to change. Both classes are stepped by
 * their Screen base, where a step that returns true is finished.
 */
#include "title/screens/config_hub.h"

#include "title/online/profile.h"
#include "title/online/profile_settings.h"
#include "title/screens/config_screens.h"
#include "title/screens/list_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/sequence_task.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/screen_captions.h"
#include "title/transform/draw2d.h"
#include "title/ui2d/strings.h"
#include "title/ui2d/text.h"

namespace title {
namespace {

// The order matters: it indexes kRows, and the rows after kSettings are offered only when the menu
// is opened from the mode screen.
enum Row : int32_t { kPages, kPadConfig, kSettings, kSaveData, kSequence, kRowCount };
constexpr int32_t kLastInGame = kSettings;
struct {
  int32_t text, help;
} constexpr kRows[kRowCount] = {{522, 231}, {523, 232}, {524, 233}, {525, 234}, {526, 235}};

class HubMenu : public ListScreen {
  static constexpr int kHeadingPanel = 10, kGamePanel = 3, kFrontPanel = 5;
  static constexpr uint32_t kHeading = 0x20329;
  static constexpr int kFont = 5;
  static constexpr int32_t kButtons = 3;
  static inline const Constant<float> kRowGap{0x82000F34, 2}, kDimmed{0x820250B8, 0.5f};
  static inline const Constant<const char*> kHeadingPlace{0x82001788, "n_heading"}, kFirstRow{0x8200137C, "n_text_lt"},
      kRowsMiddle{0x8200199C, "n_row_left"};

  bool StepOpening() override {
    ListScreen::StepOpening();
    // Asked once, so the panel and the number of rows drawn stay the same while the menu is open.
    isFront_ = ModeScreenIsOpen();
    rows.last = isFront_ ? kSequence : kLastInGame;
    heading_.Init();
    heading_.Open(kHeadingPanel);
    list_.Init();
    list_.Open(isFront_ ? kFrontPanel : kGamePanel);
    isClosing_ = false;
    return true;
  }

  bool StepRunning() override {
    heading_.Update();
    list_.Update();
    // The labels and both panels have to be closed before the step may end, or StepClosing would
    // destroy panels that are still moving.
    const bool isClosed = !LabelsAreOpen() && heading_.IsClosed() && list_.IsClosed();
    if (isClosing_) return isClosed;
    if (!ProfileActiveIsSignedIn()) {
      // Without a signed-in profile the last two rows can't be chosen: a cursor on row 4 moves to
      // row 2. They aren't given back until the menu is opened again.
      rows.last = kLastInGame;
      rows.cursor = std::min(rows.cursor, rows.last);
    }
    HandleInput();
    SetHelpText(kRows[rows.cursor].help);
    SetCaptionText(kButtons);
    return false;
  }

  bool StepClosing() override {
    ListScreen::StepClosing();
    heading_.Destroy();
    list_.Destroy();
    return true;
  }

  void OnCancel(int pad) override {
    ListScreen::OnCancel(pad);
    Dismiss();
  }
  void OnDecide(int pad) override {
    ListScreen::OnDecide(pad);
    Dismiss();
  }
  // Starts the closing only; StepRunning takes no more input from then on and ends once all is
  // closed.
  void Dismiss() {
    CloseLabels();
    for (MenuWidget* panel : {&heading_, &list_}) {
      // A panel whose Close returns false is destroyed at once.
      if (!panel->Close()) panel->Destroy();
    }
    isClosing_ = true;
  }

  void Draw() override {
    heading_.Draw();
    list_.Draw();
    if (const SpriteNode* place = heading_.FindNode(kHeadingPlace); place && heading_.IsOpen()) {
      Draw2D({.image = kHeading, .position = *place, .flags = kDraw2DAnchorTop, .layer = kMenuTextLayer});
    }
    const SpriteNode* first = list_.FindNode(kFirstRow);
    const SpriteNode* middle = list_.FindNode(kRowsMiddle);
    if (!list_.IsOpen() || !first || !middle) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    const float height = TextGetLineHeight() + kRowGap;
    // Goes by isFront_ and not by rows.last, so that rows locked for want of a profile are still
    // drawn, but dimmed.
    for (int32_t row = 0; row <= (isFront_ ? kSequence : kLastInGame); ++row) {
      // Rows 0 to 2 lie at 0, 1 and 2 heights below the first, rows 3 and 4 at 4 and 5.
      const float y = first->y + height * float(row + (row > kLastInGame));  // with a gap
      if (row == rows.cursor) list_.PlaceHighlight(kMenuTextLayer, 0, y);
      TextSetPosition(middle->x, y);
      // The plus turns the constant into a plain float, so that both sides of the choice are
      // numbers.
      TextSetColor(WhiteWithAlpha(first->alpha * (row > rows.last ? +kDimmed : 1)));
      TextPrintById(kRows[row].text, "\x02");
    }
  }

  bool isFront_ = false, isClosing_ = false;
  MenuWidget heading_, list_;
};

class ConfigHub : public Screen {
 public:
  bool WantsSequence() const { return state_ == State::AsksForSequence; }

 private:
  enum class State { OpensMenu, Menu, Chosen, Saves, AsksForSequence, Sequence };

  bool StepOpening() override {
    state_ = State::OpensMenu;
    // The hub resets the cursor here and not when the menu reopens after a chosen screen.
    menu_.rows.cursor = 0;
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      case State::OpensMenu:
        // Tried again at each step until the menu opens.
        if (menu_.Open()) state_ = State::Menu;
        break;
      case State::Menu:
        if (menu_.IsRunning()) break;
        // The menu was cancelled, which ends the hub as well.
        if (!menu_.HasDecided()) return true;
        if (menu_.rows.cursor == kSequence) {
          state_ = State::AsksForSequence;
        } else {
          chosen_ = &ConfigScreenOf(menu_.rows.cursor);
          chosen_->Open();
          state_ = State::Chosen;
        }
        break;
      case State::Chosen:
        if (chosen_->IsRunning()) break;
        // The pad configuration and the settings wait until the profile has finished saving; the
        // other screens lead straight back to the menu.
        state_ = menu_.rows.cursor == kPadConfig || menu_.rows.cursor == kSettings ? State::Saves : State::OpensMenu;
        break;
      case State::Saves:
        if (ProfileSaveIdle()) state_ = State::OpensMenu;
        break;
      case State::AsksForSequence:
        // Nothing here changes the mode: the hub stays in this state until the flow has switched
        // to the sequence.
        if (FlowGetMode() == kFlowSequence) state_ = State::Sequence;
        break;
      case State::Sequence:
        if (!SequenceTaskIsAlive()) state_ = State::OpensMenu;
        break;
    }
    return false;
  }

  bool StepClosing() override {
    state_ = State::OpensMenu;
    menu_.Close();
    if (chosen_) chosen_->Close();
    return true;
  }

  // The sequence row must not get here, as it would open the save data screen; StepRunning handles
  // it first.
  static Screen& ConfigScreenOf(int32_t row) {
    switch (row) {
      case kPages:
        return PagesScreen();
      case kPadConfig:
        return PadConfigScreen();
      case kSettings:
        return SettingsScreen();
      default:
        return SaveDataScreen();
    }
  }

  State state_ = State::OpensMenu;
  HubMenu menu_;
  Screen* chosen_ = nullptr;
};

ConfigHub configHub;

}  // namespace

bool ConfigHubOpen() { return configHub.Open(); }
void ConfigHubClose() { configHub.Close(); }
bool ConfigHubIsRunning() { return configHub.IsRunning(); }
bool ConfigHubIsState7() { return configHub.WantsSequence(); }

}  // namespace title
