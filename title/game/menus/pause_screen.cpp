/*
 * Lets a player halt the game and leads him through the menu and what opens from it. PauseScreen
 * is a state machine that Run moves on once a frame; PauseMenu only moves a cursor and hands its
 * choice over through TakeChoice. Settings, rankings and achievements return to the menu, while
 * resuming passes through a short countdown. From Pause to Resume the game stands still, the
 * effect flag is set and the pad that paused has been singled out; Resume and StepClosing undo all
 * three.
 */
#include "title/game/menus/pause_screen.h"

#include <optional>

#include "title/engine/console/system_ui.h"
#include "title/engine/core/pause.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/labeled_screen.h"
#include "title/engine/widgets/labels.h"
#include "title/game/menus/config_hub.h"
#include "title/game/menus/ranking_screen.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr int32_t kResumeFrames = 10;

enum Row : int32_t { kResume, kAgain, kSettings, kRanking, kAchievements, kLeave, kRowCount };
constexpr Text kRowTexts[kRowCount] = {kTextResume,   kTextStartAnew,    kTextOptions,
                                       kTextRankings, kTextAchievements, kTextLeaveGame};

/// Those with points, or of one stage only, can be played again.
bool HasRow(int32_t row) {
  return row != kAgain || ModeScreenGetKind() == kScoreAttack || ModeScreenGetKind() == kStageSelect;
}

class PauseMenu : public Screen {
 public:
  // Opening the menu doesn't reset it, so a player who returns from the settings finds the row he
  // left. Pause sets it to the first row.
  int32_t cursor = kResume;

  /// What the player has chosen in this frame. The menu then closes.
  std::optional<Row> TakeChoice() {
    // A choice counts only if the panel accepts the closing, so the caller may take it for granted
    // that the menu is on its way out.
    if (!hasChosen_ || !Leave()) return {};
    return Row(cursor);
  }
  /// False when it isn't open.
  bool Leave() { return IsRunning() && panel_.Close(); }

 private:
  static constexpr int kPanel = 12, kFont = 5;
  static inline const Constant<float> kRowGap{0x82000F34, 2};
  static inline const Constant<const char*> kFirstRow{0x8200137C, "n_text_lt"}, kLastRow{0x820013B0, "n_text_rb"},
      kRowsMiddle{0x8200199C, "n_row_left"};

  bool StepOpening() override {
    panel_.Init();
    panel_.Open(kPanel);
    // TakeChoice leaves the flag set. Without this a reopened menu could hand out the old choice
    // again.
    hasChosen_ = false;
    return true;
  }

  bool StepRunning() override {
    panel_.Update();
    // Until the panel is open, and again while it closes, no input is read. The screen ends when
    // the panel has closed.
    if (!panel_.IsOpen()) return panel_.IsClosed();
    const int32_t old = cursor;
    // Steps on while the cursor is on a row that doesn't exist: down from kResume passes over
    // kAgain to kSettings if the game can't be started anew.
    while (PadCursorStep(cursor, kLeave, false) && !HasRow(cursor)) {
    }
    if (cursor != old) SndPlayWhilePaused(kSoundCursor);
    // In a frame in which the cursor moves, a decision is ignored, so a row is never chosen just
    // as it is reached.
    hasChosen_ = cursor == old && PadFindDecide() >= 0;
    if (hasChosen_) SndPlayWhilePaused(kSoundDecide);
    return false;
  }

  bool StepClosing() override {
    panel_.Destroy();
    return true;
  }

  void Draw() override {
    panel_.Draw();
    const SpriteNode* first = panel_.FindNode(kFirstRow);
    const SpriteNode* last = panel_.FindNode(kLastRow);
    const SpriteNode* middle = panel_.FindNode(kRowsMiddle);
    if (!panel_.IsOpen() || !first || !last || !middle) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    const float height = TextGetLineHeight();
    for (int32_t row = 0; row < kRowCount; ++row) {
      if (!HasRow(row)) continue;
      // The last row sits at the bottom of the panel. The others keep the slot of their number, so
      // a missing kAgain leaves a gap: with a height of 20 and a gap of 2, kSettings is 44 below
      // the first row.
      const float y = row == kLeave ? last->y - height : first->y + float(row) * (height + kRowGap);
      if (row == cursor) panel_.PlaceHighlight(kMenuTextLayer, 0, y);
      TextSetPosition(middle->x, y);
      TextPrintById(kRowTexts[row], kCenteredText);
    }
  }

  bool hasChosen_ = false;
  MenuWidget panel_;
};

/// Waits for a player to pause the game, and leads him on from there.
class PauseScreen : public Screen {
  // OpensMenu and Asks exist because a widget may still be closing from its last use; they try
  // again each frame. Resumes counts down, and the others wait for the player or for another
  // screen.
  enum class State { Waits, OpensMenu, Menu, Settings, Ranking, Achievements, Asks, Question, Resumes };

  bool StepOpening() override {
    PadSetEnabled(kPadCount);
    state_ = State::Waits;
    caption_.content = {.text = kTextButtonsConfirm};
    return true;
  }

  bool StepRunning() override {
    const bool isDone = Run();
    // Comes after Run, so the caption closes in the same frame in which the menu is left.
    if (state_ != State::Menu) caption_.Close();
    return isDone;
  }

  bool StepClosing() override {
    state_ = State::Waits;
    PadSetEnabled(kPadCount);
    // The screen can be closed in the middle of a pause, so everything is released here whatever
    // the state.
    SndSetEffectFlag(false);
    PauseRequest(PauseCommand::Resume);
    menu_.Leave();
    caption_.Close();
    question_.Close();
    return true;
  }

  /// The pad whose player wants a pause, or can't play on.
  static int FindPausingPad() {
    if (!StageRecInPlay()) return -1;
    for (int pad = 0; pad < kPadCount; ++pad) {
      const int controller = PadSlotGetController(pad);
      if (!PadIsEnabled(pad) || controller < 0) continue;
      // A pad that has lost its controller pauses the game, and so does the system's own interface
      // when it is busy and this is the active controller. Both come before the start button.
      if (!PadSlotIsConnected(pad) || (SysUiBusy() && controller == PadGetActiveIndex())) return pad;
    }
    return PadFindButton(kPadStart);
  }

  void Pause(int pad) {
    menu_.cursor = kResume;
    // The former value is kept, so that Resume doesn't switch effects on that were off before the
    // pause.
    wasMuted_ = SndSetEffectFlag(true);
    PauseRequest(PauseCommand::Pause);
    PadSlotStopVibration(pad);
    PadSetEnabled(pad);
    state_ = State::OpensMenu;
  }
  void BeginToResume() {
    countdown_ = kResumeFrames;
    state_ = State::Resumes;
  }
  void Resume() {
    SndSetEffectFlag(wasMuted_);
    PauseRequest(PauseCommand::Resume);
    PadSetEnabled(kPadCount);
    state_ = State::Waits;
  }
  void Ask(Row row) {
    // Remembered because the question is asked in a later frame and its answer comes later still.
    askedFor_ = row;
    state_ = State::Asks;
  }

  // The menu is already closing when this is called, so each branch has to lead to another state;
  // staying in Menu would leave the player without one.
  void Choose(Row row) {
    switch (row) {
      case kAgain:
        // Starting anew needs a confirmation only here; for the other kind the retry is requested
        // at once and takes the way of a normal resume.
        if (ModeScreenGetKind() == kScoreAttack) return Ask(row);
        StageRecRequestRetry();
        return BeginToResume();
      case kSettings:
        ConfigHubOpen();
        state_ = State::Settings;
        return;
      case kRanking:
        RankingWrapperOpen();
        state_ = State::Ranking;
        return;
      case kAchievements:
        SysUiShowAchievements();
        state_ = State::Achievements;
        return;
      case kLeave:
        return Ask(row);
      default:
        return BeginToResume();
    }
  }

  /// True when the player leaves the game.
  bool Run() {
    switch (state_) {
      case State::Waits:
        if (const int pad = FindPausingPad(); pad >= 0) Pause(pad);
        break;
      case State::OpensMenu:  // once it has closed from the last time
        if (!menu_.Open()) break;
        caption_.Open();
        state_ = State::Menu;
        break;
      case State::Menu:
        if (PadFindButton(kPadStart) >= 0) {
          // The start button goes before a choice made in the same frame. If the menu isn't ready
          // to close, the press has no effect.
          if (!menu_.Leave()) break;
          SndPlayWhilePaused(kSoundCancel);
          BeginToResume();
        } else if (const std::optional<Row> row = menu_.TakeChoice()) {
          Choose(*row);
        }
        break;
      case State::Settings:
        if (PadFindButton(kPadStart) >= 0) {
          ConfigHubClose();
          SndPlayWhilePaused(kSoundCancel);
          BeginToResume();
        } else if (!ConfigHubIsRunning()) {
          state_ = State::OpensMenu;
        }
        break;
      case State::Ranking:
        if (!RankingWrapperIsRunning()) state_ = State::OpensMenu;
        break;
      case State::Achievements:
        if (LiveRequestIdle()) state_ = State::OpensMenu;
        break;
      case State::Asks:
        if (question_.IsRunning()) break;
        question_.Ask(StrGetById(askedFor_ == kLeave ? kTextWantsToLeave : kTextWantsToStartAnew), LabeledScreen::kNo);
        question_.Open();
        state_ = State::Question;
        break;
      case State::Question:
        switch (question_.GetResult()) {
          case LabeledScreen::kNoAnswer:
            break;
          case LabeledScreen::kYes:
            askedFor_ == kLeave ? GameStateSetFlag21() : GameStateRequestStep(kStepReload);
            // True ends the running step, and StepClosing then lifts the pause. A "No" goes back
            // to the menu instead.
            return true;
          case LabeledScreen::kNo:
            state_ = State::OpensMenu;
        }
        break;
      case State::Resumes:
        // Set to 10, the countdown lets the pause last until the tenth call after the choice.
        if (--countdown_ <= 0) Resume();
        break;
    }
    return false;
  }

  State state_ = State::Waits;
  int32_t countdown_ = 0;
  bool wasMuted_ = false;  // when the pause began
  Row askedFor_ = kLeave;
  PauseMenu menu_;
  CaptionLabel caption_;
  LabeledScreen question_;
};

PauseScreen pauseScreen;

}  // namespace

void PadScreenOpen() { pauseScreen.Open(0); }
void PadScreenClose() { pauseScreen.Close(); }

}  // namespace title
