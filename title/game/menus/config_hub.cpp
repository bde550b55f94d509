/*
 * Runs the options hub: a menu whose rows lead to other screens or to the closing sequence, and
 * which comes back after each of them. ConfigHub steps through its states and owns the HubMenu,
 * while the screens it opens belong to others. It does not start the sequence itself; it only
 * shows the wish through ConfigHubIsState7 and waits for the flow mode to change.
 */
#include "title/game/menus/config_hub.h"

#include <algorithm>

#include "title/engine/console/profile_settings.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/menu_list.h"
#include "title/game/cutscenes/sequence_task.h"
#include "title/game/menus/config_screens.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/saves/profile.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

// The values index kRows, so both must keep the same order. Opening without the mode screen shows
// the rows up to kSettings, which makes 3 and matches kShortPanel.
enum Row : int32_t { kPages, kPadConfig, kSettings, kSaveData, kSequence };
constexpr MenuRow kRows[] = {{kTextHowToFly, kTextHowToFlyHelp},
                             {kTextControls, kTextControlsHelp},
                             {kTextSettings, kTextSettingsHelp},
                             {kTextSaveData, kTextSaveDataHelp, true},
                             {kTextClosingSequence, kTextClosingSequenceHelp}};

const Constant<float> kRowGap{0x82000F34, 2};

class HubMenu : public MenuList {
 public:
  HubMenu() : MenuList(kPictureOptionsHeading) {}

 private:
  static constexpr int kPanel = 5, kShortPanel = 3;

  /// The last rows are for the title only, and for players who are signed in.
  bool StepOpening() override {
    if (ModeScreenIsOpen()) return ShowRows(kRows, kPanel, kRowGap);
    return ShowRows(std::span(kRows).first(kSettings + 1), kShortPanel, kRowGap);
  }
  bool StepRunning() override {
    // Checked on every step because a player can sign out while the menu is open. The cursor is
    // pulled back before the base class runs: from kSequence, 4, it lands on kSettings, 2.
    if (!ProfileActiveIsSignedIn()) {
      rows.last = kSettings;
      rows.cursor = std::min(rows.cursor, rows.last);
    }
    return MenuList::StepRunning();
  }
};

class ConfigHub : public Screen {
 public:
  bool WantsSequence() const { return state_ == State::AsksForSequence; }

 private:
  enum class State { OpensMenu, Menu, Chosen, Saves, AsksForSequence, Sequence };

  bool StepOpening() override {
    state_ = State::OpensMenu;
    menu_.rows.cursor = 0;
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      case State::OpensMenu:
        if (menu_.Open()) state_ = State::Menu;
        break;
      case State::Menu:
        if (menu_.IsRunning()) break;
        // Leaving the menu without a decision is the one way in which the hub ends by itself.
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
        // After the controls or the settings the menu stays away until ProfileSaveIdle returns
        // true; the other screens lead straight back to it.
        state_ = menu_.rows.cursor == kPadConfig || menu_.rows.cursor == kSettings ? State::Saves : State::OpensMenu;
        break;
      case State::Saves:
        if (ProfileSaveIdle()) state_ = State::OpensMenu;
        break;
      case State::AsksForSequence:
        // From the next step on, a missing sequence task counts as a finished sequence, so the
        // task has to exist by then.
        if (FlowGetMode() == kFlowSequence) state_ = State::Sequence;
        break;
      case State::Sequence:
        if (!SequenceTaskIsAlive()) state_ = State::OpensMenu;
        break;
    }
    return false;
  }

  bool StepClosing() override {
    // Also withdraws an unanswered wish for the sequence, since WantsSequence reads this state.
    state_ = State::OpensMenu;
    menu_.Close();
    // Null until a row has opened a screen for the first time.
    if (chosen_) chosen_->Close();
    return true;
  }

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
