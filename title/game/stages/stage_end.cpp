// The question how to go on after a stage that the player has chosen himself.
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/labels.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

// The order matters: Answer() casts the row's index straight to StageEndAnswer.
constexpr Text kAnswers[] = {kTextPlayAgain, kTextOtherStage, kTextBackToMenu};
constexpr int kPanel = 3;

// The menu panel with the answers. A decision is made in StepRunning, the prompt then closes the
// panel through CloseDecided, and Answer() gives the result when the panel is gone.
class StageEndChoice : public Screen {
 public:
  void Clear() {
    answer_ = 0;
    hasDecided_ = false;
  }
  // Stays None while the panel is still closing, so nobody acts on the answer behind a visible
  // menu.
  StageEndAnswer Answer() const { return hasDecided_ && !IsRunning() ? StageEndAnswer(answer_) : StageEndAnswer::None; }
  /// Whether it has begun to close behind the answer.
  bool CloseDecided() { return hasDecided_ && IsRunning() && panel_.Close(); }
  void CloseSoon() {
    if (IsRunning()) panel_.Close();
  }

 private:
  bool StepOpening() override {
    panel_.Init();
    panel_.Open(kPanel);
    return true;
  }
  bool StepRunning() override {
    panel_.Update();
    // Input counts only while the panel is fully open. Once it is closed, this step ends the
    // screen.
    if (!panel_.IsOpen()) return panel_.IsClosed();
    // A decision lasts for one step: if the panel is still open at the next one, it has to be made
    // again.
    hasDecided_ = false;
    // Moving the cursor goes before deciding, so a press of both in one step only moves it.
    if (PadCursorStep(answer_, std::size(kAnswers) - 1, false)) {
      SndPlayWhilePaused(kSoundCursor);
    } else if (PadFindDecide() >= 0) {
      SndPlayWhilePaused(kSoundDecide);
      hasDecided_ = true;
    }
    return false;
  }
  bool StepClosing() override {
    panel_.Destroy();
    return true;
  }

  void Draw() override {
    panel_.Draw();
    DrawMenuRows(panel_, kAnswers, answer_);
  }

  MenuWidget panel_;
  int32_t answer_ = 0;
  bool hasDecided_ = false;
};

// Leads the choice and the button caption through Opens, Asks and Closes, one state at a time.
class StageEndPrompt : public Screen {
 public:
  void Clear() { choice_.Clear(); }
  StageEndAnswer Answer() const { return choice_.Answer(); }

 private:
  enum class State { Opens, Asks, Closes };

  bool StepOpening() override {
    state_ = State::Opens;
    // Drops the answer of the last time, which would otherwise still be reported.
    choice_.Clear();
    PadSetEnabled(kPadCount);
    buttons_.content = {.text = kTextButtonsConfirm};
    return true;
  }
  bool StepRunning() override {
    switch (state_) {
      case State::Opens:
        // Tried again in each step until the choice can open.
        if (!choice_.Open()) break;
        buttons_.Open();
        state_ = State::Asks;
        break;
      case State::Asks:
        if (!choice_.CloseDecided()) break;
        buttons_.Close();
        state_ = State::Closes;
        break;
      case State::Closes:
        // The prompt runs on until the panel is gone, which is also when Answer() begins to tell
        // the result.
        return !choice_.IsRunning();
    }
    return false;
  }
  bool StepClosing() override {
    // Needed when the prompt is closed from outside before an answer; after a normal end the
    // choice no longer runs and this does nothing.
    choice_.CloseSoon();
    buttons_.Close();
    return true;
  }

  State state_ = State::Opens;
  StageEndChoice choice_;
  CaptionLabel buttons_;
};

StageEndPrompt stageEndPrompt;

}  // namespace

// True at step 5 or 13 of the route if the next one, 6 or 14, has a stage. No question is asked
// then, and StageRecHandleDialogResult goes on to the next stage without an answer.
bool GameIsMode5Or13() {
  const int32_t step = GameStateGetRoute();
  return (step == 5 || step == 13) && StageTableGet(step + 1) != kNoStage;
}
bool StageIsAlone() { return ModeScreenGetKind() == kStageSelect && !GameIsMode5Or13(); }

void StageEndPromptOpen() {
  if (!GameIsMode5Or13()) stageEndPrompt.Open(0);
}
void StageEndPromptClose() { stageEndPrompt.Close(); }
void StageEndPromptClearResult() { stageEndPrompt.Clear(); }
StageEndAnswer StageEndPromptGetResult() { return stageEndPrompt.Answer(); }

}  // namespace title
