// Saves and loads what the player has reached.
#include "title/engine/console/profile_settings.h"
#include "title/engine/console/save_content.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/labeled_screen.h"
#include "title/engine/widgets/list_screen.h"
#include "title/game/menus/config_screens.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

// The values are rows.cursor and index both tables below, so a new row needs its text and help at
// the same place.
enum Row : int32_t { kSave, kLoad, kChooseDevice, kRowCount };
constexpr Text kTexts[kRowCount] = {kTextSave, kTextLoad, kTextStorageDevice},
               kHelp[kRowCount] = {kTextSaveHelp, kTextLoadHelp, kTextStorageDeviceHelp};

constexpr int kPanel = 3;

class SaveData : public ListScreen {
  bool StepOpening() override {
    ListScreen::StepOpening();
    rows = {.last = kRowCount - 1};
    panel_.Init();
    panel_.Open(kPanel);
    // The screen object is reused, and a question from the last time must not be answered now.
    asks_ = false;
    return true;
  }

  /// Waits for what the player has chosen.
  bool StepRunning() override {
    panel_.Update();
    // While a save or load runs, the panel still moves, but input, question and closing wait.
    if (!SaveContentIsIdle()) return false;
    if (question_.IsOpen()) {
      // asks_ stays set, so a later frame fetches the result and forgets the question.
      if (!ProfileActiveIsSignedIn()) question_.Close();
      return false;
    }
    if (asks_) {
      // Cleared before the load begins, so one yes loads once.
      asks_ = false;
      if (question_.GetResult() == LabeledScreen::kYes) {
        ProfileLoad(false, false);
        return false;
      }
    }
    if (IsClosing()) return HasClosed({&panel_});
    if (ProfileActiveIsSignedIn()) {
      HandleInput();
    } else {
      BeginClosing({&panel_});
    }
    // Input may have begun the closing in this very frame, so the texts ask again.
    SetHelpText(IsClosing() ? kNoText : kHelp[rows.cursor]);
    SetCaptionText(IsClosing() ? kNoText : kTextButtonsConfirmOrBack);
    return false;
  }

  bool StepClosing() override {
    question_.Close();
    panel_.Destroy();
    return ListScreen::StepClosing();
  }

  void OnCancel(int pad) override {
    ListScreen::OnCancel(pad);
    BeginClosing({&panel_});
  }
  void OnDecide(int pad) override {
    ListScreen::OnDecide(pad);
    switch (rows.cursor) {
      case kSave:
        return ProfileSaveAll(false);
      case kLoad:
        question_.Ask(StrGetById(kTextWantsToLoad), LabeledScreen::kNo);
        // If this is false, StepRunning doesn't look for an answer.
        asks_ = question_.OpenChild(this);
        return;
      default:
        return ProfileRequestDevice();
    }
  }

  void Draw() override {
    panel_.Draw();
    DrawMenuRows(panel_, kTexts, rows.cursor);
  }

  bool asks_ = false;
  MenuWidget panel_;
  LabeledScreen question_;
};

}  // namespace

Screen& SaveDataScreen() {
  static SaveData screen;
  return screen;
}

}  // namespace title
