// Saves and loads what the player has reached.
#include "title/online/profile.h"
#include "title/online/profile_settings.h"
#include "title/online/save_content.h"
#include "title/screens/config_screens.h"
#include "title/screens/labeled_screen.h"
#include "title/screens/list_screen.h"
#include "title/tasks/screen_captions.h"
#include "title/ui2d/strings.h"
#include "title/ui2d/text.h"

namespace title {
namespace {

// The order is that of the rows on the screen. The cursor is compared with these values and also
// indexes kRows, so both must change together.
enum Row : int32_t { kSave, kLoad, kChooseDevice, kRowCount };
struct {
  int32_t text, help;
} constexpr kRows[kRowCount] = {{663, 247}, {664, 248}, {665, 249}};
constexpr int32_t kWantsToLoad = 732, kButtons = 3;

constexpr int kPanel = 3, kFont = 5;
const Constant<float> kRowGap{0x82000F34, 2};
const Constant<const char*> kFirstRow{0x8200137C, "n_text_lt"}, kRowsMiddle{0x8200199C, "n_row_left"};

// OnDecide starts an action, and StepRunning waits for its outcome in later frames. The members
// outlive a visit, because the one screen is used again; StepOpening therefore resets them.
class SaveData : public ListScreen {
  bool StepOpening() override {
    ListScreen::StepOpening();
    rows = {.last = kRowCount - 1};
    panel_.Init();
    panel_.Open(kPanel);
    asks_ = isClosing_ = false;
    return true;
  }

  /// Waits for what the player has chosen.
  bool StepRunning() override {
    panel_.Update();
    // While saving or loading goes on, the panel still moves, but neither input nor a sign-out is
    // looked at.
    if (!SaveContentIsIdle()) return false;
    if (question_.IsOpen()) {
      // Without a player there is nothing to load for. Once the question is no longer open, the
      // sign-in check further down dismisses the whole screen.
      if (!ProfileActiveIsSignedIn()) question_.Close();
      return false;
    }
    if (asks_) {
      // Cleared before the answer is read, so that one answer starts at most one load.
      asks_ = false;
      if (question_.GetResult() == LabeledScreen::kYes) {
        ProfileLoad(false, false);
        return false;
      }
    }
    // Comes before the input, so that a screen on its way out takes no more keys, and holds the
    // step until both panel and labels are gone.
    if (isClosing_) return panel_.IsClosed() && !LabelsAreOpen();
    if (ProfileActiveIsSignedIn()) {
      HandleInput();
    } else {
      Dismiss();
    }
    // HandleInput may have dismissed the screen in this same frame, hence the second look at
    // isClosing_.
    SetHelpText(isClosing_ ? kNoText : kRows[rows.cursor].help);
    SetCaptionText(isClosing_ ? kNoText : kButtons);
    return false;
  }

  bool StepClosing() override {
    question_.Close();
    panel_.Destroy();
    return ListScreen::StepClosing();
  }

  void OnCancel(int pad) override {
    ListScreen::OnCancel(pad);
    Dismiss();
  }
  void OnDecide(int pad) override {
    ListScreen::OnDecide(pad);
    switch (rows.cursor) {
      case kSave:
        return ProfileSaveAll(false);
      case kLoad:
        question_.Ask(StrGetById(kWantsToLoad), LabeledScreen::kNo);
        // Stays false when the question couldn't be opened, so that no old result is taken for an
        // answer.
        asks_ = question_.OpenChild(this);
        return;
      default:
        return ProfileRequestDevice();
    }
  }

  void Dismiss() {
    CloseLabels();
    // When Close returns false, the panel is destroyed at once instead of being left to close over
    // the next frames.
    if (!panel_.Close()) panel_.Destroy();
    isClosing_ = true;
  }

  void Draw() override {
    panel_.Draw();
    const SpriteNode* first = panel_.FindNode(kFirstRow);
    const SpriteNode* middle = panel_.FindNode(kRowsMiddle);
    // Both places come from the panel's layout; without them there is nowhere to put the rows.
    if (!panel_.IsOpen() || !first || !middle) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    // With a line height of 20 and the gap of 2, the rows stand 0, 22 and 44 below the first node.
    const float height = TextGetLineHeight() + kRowGap;
    for (int32_t row = 0; row < kRowCount; ++row) {
      const float y = first->y + height * float(row);
      if (row == rows.cursor) panel_.PlaceHighlight(kMenuTextLayer, 0, y);
      TextSetPosition(middle->x, y);
      TextSetColor(kMenuTextColor);
      TextPrintById(kRows[row].text, "\x02");
    }
  }

  bool asks_ = false, isClosing_ = false;
  MenuWidget panel_;
  LabeledScreen question_;
};

}  // namespace

Screen& SaveDataScreen() {
  static SaveData screen;
  return screen;
}

}  // namespace title
