// Which sticks steer, and what the buttons do.
#include <algorithm>
#include <array>

#include "title/engine/found/data_check.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/list_screen.h"
#include "title/engine/widgets/value_rows.h"
#include "title/game/menus/config_screens.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/saves/profile.h"

namespace title {

const Static<Ptr<const char>[kPadLayoutCount]> padPreviews { 0x8251064C };

namespace {

const DataCheck kCheck{[] { KeepTexts(padPreviews); }};

struct {
  Text name, description;
} constexpr kLayouts[kPadLayoutCount] = {{kTextTriggersAreThrottle, kTextTriggersHelp},
                                         {kTextRightStickIsThrottle, kTextSticksHelp},
                                         {kTextLeftStickIsThrottle, kTextSticksHelp},
                                         {kTextFlightStick, kTextFlightStickHelp}};
constexpr Text kButtonNames[kPadButtonCount] = {
    kTextButtonA,      kTextButtonB,      kTextButtonX,       kTextButtonY,   kTextLeftTrigger,
    kTextRightTrigger, kTextLeftShoulder, kTextRightShoulder, kTextLeftStick, kTextRightStick};
constexpr Text kMeanings[kPadMeaningCount] = {kTextControlsNothing, kTextControlsGun, kTextControlsMissiles,
                                              kTextControlsSpecialMode};

// These are indices into kButtonNames and into an Assignment, so they must follow the order of the
// buttons there: the triggers are 4 and 5, the presses of the sticks 8 and 9.
enum Row : int32_t { kLeftTrigger = 4, kRightTrigger, kLeftStick = 8, kRightStick };

constexpr int kPanel = 17, kHighlight = 3, kTitleFont = 5, kFont = 4;
constexpr uint32_t kDimColor = 0xFF808080;
const Constant<float> kPreviewLayer{0x820012E0, 12}, kArrowsBelow{0x82000F34, 2},
    kSignGap{0x820012E0, 12};  ///< between an arrow and the button that does the same

const Constant<const char*> kName{0x82001C48, "n_config_name"}, kNextSign{0x82001C34, "n_name_right"},
    kLastSign{0x82001C1C, "n_name_left"}, kDescription{0x82001C0C, "n_desc_lt"},
    kDescriptionEnd{0x82001BFC, "n_desc_rb"}, kCaption{0x82001BEC, "n_preview"};

/// For each button one of padMeanings.
using Assignment = std::array<int32_t, kPadButtonCount>;

// Turns button masks into indices of padMeanings, which the columns of the list can count through.
// StepClosing goes the opposite way. The array starts without values, so buttons has to supply all
// of its entries.
template <class Buttons>
Assignment AssignmentOf(const Buttons& buttons) {
  Assignment assignment;
  std::ranges::transform(buttons, assignment.begin(), [](uint32_t button) -> int32_t {
    const auto known = std::find(padMeanings.begin(), padMeanings.end(), button);
    // An unknown mask becomes 0, which kMeanings shows as a button that does nothing.
    return known == padMeanings.end() ? 0 : int32_t(known - padMeanings.begin());
  });
  return assignment;
}

/// Triggers that set the speed have no other use.
bool HasRow(int32_t layout, int32_t row) {
  // Only the row is hidden. Its assignment stays in the array and is still stored with the rest on
  // closing.
  const bool usesTriggers = layout == kTriggersAreThrottle || layout == kPadIsFlightStick;
  return !usesTriggers || (row != kLeftTrigger && row != kRightTrigger);
}

uint32_t ColorOf(const SpriteNode& node) {
  // The node gives the colour and WhiteWithAlpha only the top byte: with an alpha byte of FF, the
  // colour 10 20 30 becomes 0xFF102030.
  return (WhiteWithAlpha(node.alpha) & 0xFF000000) | uint32_t{node.color[0]} << 16 | uint32_t{node.color[1]} << 8 |
         node.color[2];
}

// Works on copies: StepOpening fills one assignment for each layout, the player's input changes
// them, and StepClosing writes the shown layout with its assignment back to the profile. The base
// class keeps the cursors: rows.cursor is the button, columns.cursor its meaning. Whenever the
// layout or the row changes, ShowRow has to load the columns again, or the next step would start
// from the meaning of another button.
class PadConfig : public ListScreen {
 public:
  PadConfig() { SetHelpFrame(false); }

 private:
  bool StepOpening() override {
    ListScreen::StepOpening();
    const ControlSettings& controls = ProfileGetPlayerBlock(0);
    // The number indexes assignments_, padPreviews and kLayouts, so one past the end is taken as
    // the last layout.
    layout_ = std::min<int32_t>(controls.layout, kPadLayoutCount - 1);
    for (int32_t i = 0; i < kPadLayoutCount; ++i) {
      // The player's own buttons belong to the layout in use; the others begin with their presets.
      // Since all are held side by side, changes survive a look at another layout.
      assignments_[i] = i == layout_ ? AssignmentOf(controls.buttons) : AssignmentOf(PadGetConfigRow(i));
    }
    // Sets rows as a whole and must come before ShowRow, which reads its cursor.
    rows = {.last = kPadButtonCount - 1};
    ShowRow();
    valueArrows_.Create();
    valueArrows_.SetArrows(true, true);
    layoutArrows_.Create();
    ShowLayoutArrows();
    panel_.Init();
    panel_.Open(kPanel);
    SpriteAnimOpen(preview_, kLayoutControllers, padPreviews[layout_], kPreviewLayer);
    return true;
  }

  bool StepRunning() override {
    panel_.Update();
    valueArrows_.Update();
    layoutArrows_.Update();
    SpriteAnimUpdate(preview_);
    // While closing, input is no longer handled. The step ends only when both the panel and the
    // preview have finished.
    if (IsClosing()) return HasClosed({&panel_}) && SpriteAnimIsFinished(preview_);
    constexpr uint32_t kLast = kButtonLeftShoulder, kNext = kButtonRightShoulder;
    // The first call tells that one of the shoulders was found, the second which way to go. If
    // both are down, the left one wins. This precedes HandleInput, so that the cursor already acts
    // on the new layout.
    if (PadFindButton(kLast | kNext) >= 0) ChangeLayout(PadFindButtonHeld(kLast) >= 0 ? -1 : 1);
    HandleInput();
    // Asked again because HandleInput may have called OnDecide, which begins the closing.
    SetCaptionText(IsClosing() ? kNoText : kTextButtonsConfirm);
    return false;
  }

  bool StepClosing() override {
    // A copy of the first player's block, so that settings this screen doesn't touch keep their
    // values.
    ControlSettings controls = ProfileGetPlayerBlock(0);
    controls.layout = uint32_t(layout_);
    // Only the layout shown last is stored; changes made to the others end with the screen.
    std::ranges::transform(assignments_[layout_], controls.buttons,
                           [](int32_t meaning) { return padMeanings[meaning]; });
    // Two separate variables, because a call behind || would be skipped once the first had
    // returned true, and the second player would keep the old controls.
    const bool first = ProfileSetControls(0, controls), second = ProfileSetControls(1, controls);
    if ((first || second) && ModeScreenIsOpen()) ProfileSaveAll(true);
    panel_.Destroy();
    SpriteAnimDestroy(preview_);
    valueArrows_.Destroy();
    layoutArrows_.Destroy();
    return ListScreen::StepClosing();
  }

  void ChangeLayout(int direction) {
    // The layouts don't wrap: at either end the wanted one equals the present one, and neither
    // sound nor preview starts.
    const int32_t wanted = std::clamp(layout_ + direction, 0, kPadLayoutCount - 1);
    if (wanted == layout_) return;
    layout_ = wanted;
    layoutArrows_.SetPressed(direction);
    ShowLayoutArrows();
    SndPlayWhilePaused(kSoundCursor);
    SpriteAnimCreatePlay(preview_, kLayoutControllers, padPreviews[layout_], kSpriteIdle, kPreviewLayer);
    SpriteAnimSetLoop(preview_, true);
    rows.cursor = 0;
    // Needs the new layout_ and the cursor at 0, so it comes after both.
    ShowRow();
  }
  void ShowLayoutArrows() { layoutArrows_.SetArrows(layout_ > 0, layout_ < kPadLayoutCount - 1); }
  void ShowRow() {
    columns = {.cursor = assignments_[layout_][rows.cursor], .last = kPadMeaningCount - 1, .wraps = true};
  }

  bool OnRow(int direction) override {
    // A refused row leaves the columns as they are. For an accepted one they are loaded before the
    // base class goes on.
    if (!HasRow(layout_, rows.cursor)) return false;
    ShowRow();
    return ListScreen::OnRow(direction);
  }
  bool OnColumn(int direction) override {
    // Stored at once, because DrawList reads the assignments and not the columns.
    assignments_[layout_][rows.cursor] = columns.cursor;
    valueArrows_.SetPressed(direction);
    return ListScreen::OnColumn(direction);
  }
  void OnDecide(int pad) override {
    ListScreen::OnDecide(pad);
    // The panel and the preview are the two that StepRunning waits for; the arrows are just
    // cleared.
    BeginClosing({&panel_});
    valueArrows_.Clear();
    layoutArrows_.Clear();
    SpriteAnimClose(preview_);
  }

  void Draw() override {
    DrawList();
    DrawPreview();
    panel_.Draw();
    valueArrows_.Draw();
    layoutArrows_.Draw();
    SpriteAnimDraw(preview_);
  }

  void DrawPreview() {
    // Prints at a named node of the preview and skips the text if the node is missing. A color of
    // 0 means the node's own.
    const auto print = [this](const char* place, int32_t text, const Constant<Format>& format, uint32_t color = 0,
                              float offset = 0) {
      const SpriteNode* const node = SpriteAnimFindNodePos(preview_, place);
      if (!node) return;
      TextSetPosition(node->x + offset, node->y);
      TextSetColor(color ? color : ColorOf(*node));
      TextPrintById(text, format);
    };
    if (IsClosing() || !SpriteAnimIsActive(preview_)) return;
    TextSelectFont(kTitleFont);
    TextSetLayer(kMenuTextLayer);
    print(kName, kLayouts[layout_].name, kCenteredText);
    // At the last layout the sign is dimmed but stays, whereas ShowLayoutArrows switches the arrow
    // itself off.
    print(kNextSign, kTextRightShoulder, kPlainText, layout_ < kPadLayoutCount - 1 ? kMenuTextColor : kDimColor,
          kSignGap);
    print(kLastSign, kTextLeftShoulder, kRightText, layout_ > 0 ? kMenuTextColor : kDimColor, -kSignGap);
    const SpriteNode* last = SpriteAnimFindNodePos(preview_, kLastSign);
    const SpriteNode* next = SpriteAnimFindNodePos(preview_, kNextSign);
    if (last && next) layoutArrows_.PlaceArrowsAt(kMenuTextLayer, {last->x, last->y}, {next->x, next->y});

    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    print(kCaption, kTextControlsPreview, kCenteredText);
    const SpriteNode* from = SpriteAnimFindNodePos(preview_, kDescription);
    const SpriteNode* to = SpriteAnimFindNodePos(preview_, kDescriptionEnd);
    if (!from || !to) return;
    const char* const text = StrGetById(kLayouts[layout_].description);
    // The height left over in the box, half of which goes above the text: in a box from 100 to
    // 200, a text 60 high leaves 40 and starts at 120.
    const float free = to->y - from->y - TextGetHeight(text, to->x - from->x);
    TextSetPositionFromRect(ToInt(from->x), ToInt(from->y + free / 2), ToInt(to->x), ToInt(+to->y));
    TextSetMode(kTextCentered);
    TextSetColor(ColorOf(*from));
    TextPrintf("%s", text);
  }

  void DrawList() {
    ValueRows list(panel_, kFont);
    if (!list.AreShown()) return;
    // The presets of the shown layout; a row whose meaning equals its preset is flagged in
    // PrintValue.
    const Assignment defaults = AssignmentOf(PadGetConfigRow(layout_));
    for (int32_t row = 0; row < kPadButtonCount; ++row) {
      const bool exists = HasRow(layout_, row);
      const int32_t meaning = assignments_[layout_][row];
      list.Begin(float(row), !exists);
      TextPrintById(kButtonNames[row], kCenteredText);
      if (row == kLeftStick || row == kRightStick) TextPrintById(kTextStickPressed);
      list.PrintValue(exists ? kMeanings[meaning] : kTextNothing, exists && meaning == defaults[row]);
      // The arrows are handed over here, so they follow the cursor from row to row.
      if (row == rows.cursor) list.Mark(kHighlight, valueArrows_, kArrowsBelow);
    }
    list.Begin(kPadButtonCount + 0.5f);
    TextSetColor(kMenuTextColor);
    TextPrintById(kTextControlsUnchanged, kCenteredText);
    list.PrintValue(kTextControlsDone, false);
  }

  int32_t layout_ = 0;
  Assignment assignments_[kPadLayoutCount]{};
  MenuWidget panel_;
  SpriteGroup valueArrows_, layoutArrows_;
  Sprite preview_;
};

}  // namespace

Screen& PadConfigScreen() {
  static PadConfig screen;
  return screen;
}

}  // namespace title
