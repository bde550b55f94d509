/*
 * Runs the menu from which games start, as a state machine over two lists, a question and several
 * screens that live elsewhere. A choice opens such a screen, and StepRunning then polls it each
 * frame until it has ended and goes back to the list it came from. Choosing a game leaves its kind
 * in the shared game kind and raises a flag; the menu closes once ModeScreenTakeDone has taken
 * that flag. When the menu opens again, the kind still set tells which list the player returns to.
 */
#include "title/game/menus/mode_screen.h"

#include <utility>

#include "title/engine/console/system_ui.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/labeled_screen.h"
#include "title/engine/widgets/menu_list.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/awards_menu.h"
#include "title/game/awards/gallery.h"
#include "title/game/awards/unlocks.h"
#include "title/game/menus/config_hub.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/presence.h"
#include "title/game/menus/ranking_screen.h"
#include "title/game/menus/record_screen.h"
#include "title/game/saves/profile.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_record.h"

namespace title {
namespace {

// The values index kRows, so both must keep the same order. Quit is 8 because the blank row that
// sets it apart takes 7.
enum Row : int32_t { kPlay, kAwards, kScores, kStages, kRanking, kAchievements, kOptions, kQuit = 8 };
constexpr MenuRow kRows[] = {
    {kTextPlay, kTextPlayHelp},
    {kTextAwards, kTextAwardsHelp, false, [] { return AwardIsUnseen(); }},
    {kTextScoreAttack, kTextScoreAttackHelp},
    {kTextStageChoice, kTextStageChoiceHelp},
    {kTextRankings, kTextRankingsHelp},
    {kTextAchievements, kTextAchievementsHelp},
    {kTextOptions, kTextOptionsHelp},
    {},
    {kTextQuit, kTextQuitHelp},
};

// The main list adds both gaps, 2 + 6 = 8, while the score list uses the 2 alone.
const Constant<float> kRowGap{0x82000F34, 2}, kWideRowGap{0x82001998, 6}, kBadgeX{0x82001990, 200},
    kScoreBadgeX{0x820019AC, 150};

class MainList : public MenuList {
 public:
  MainList() : MenuList(kPictureMenuHeading) {}

 private:
  static constexpr int kPanel = 11;

  bool StepOpening() override { return ShowRows(kRows, kPanel, kRowGap + kWideRowGap, kBadgeX); }
};

enum ScoreRow : int32_t { kAttack, kRecord, kGallery };
constexpr MenuRow kScoreRows[] = {
    {kTextStartScoreAttack, kTextStartScoreAttackHelp},
    {kTextBestFlight, kTextBestFlightHelp},
    {kTextGallery, kTextGalleryHelp, false, [] { return UnlockIsNew(OptGetBlock308()); }},
};

/// About games in which only points count.
class ScoreList : public MenuList {
 public:
  ScoreList() : MenuList(kPictureScoresHeading) {}

 private:
  static constexpr int kPanel = 3;

  bool StepOpening() override { return ShowRows(kScoreRows, kPanel, kRowGap, kScoreBadgeX); }
};

class ModeScreen : public Screen {
 public:
  // Reading clears the flag, so one choice starts one game. It also ends the wait in
  // State::Chosen, which holds the screen open until then.
  bool TakeDone() { return std::exchange(isDone_, false); }
  // Has to be called before the screen opens again, since opening sets the kind back to kNoGame. A
  // mark once set stays until then, whatever later calls find.
  void MarkSave() { saves_ |= ModeScreenGetKind() == kNormalGame; }
  // Unlike an ordinary reopening, this also puts the main list's cursor back on the first row.
  void Reset() {
    state_ = State::OpensList;
    list_.rows.cursor = kPlay;
    isDone_ = saves_ = false;
    ModeScreenSetKind(kNoGame);
  }

 private:
  enum class State {
    OpensList,
    List,
    Awards,
    OpensScores,
    Scores,
    Record,
    Gallery,
    Result,
    Ranking,
    Achievements,
    Options,
    Question,
    Chosen
  };

  bool StepOpening() override {
    if (ModeScreenGetKind() == kScoreAttack) {
      state_ = InfoScreenConfirm() ? State::Result : State::OpensScores;
      scores_.rows.cursor = kAttack;
    } else {
      // The save begins before the list is opened, and State::OpensList waits until it is over, so
      // the player can't choose while the profiles are being written.
      if (saves_) ProfileSaveAll(true);
      state_ = State::OpensList;
    }
    isDone_ = saves_ = false;
    // Cleared last, as the branches above still need the kind and the mark of the game before.
    ModeScreenSetKind(kNoGame);
    return true;
  }

  bool StepRunning() override {
    switch (state_) {
      case State::OpensList:
        if (!ProfileSaveIdle() || !list_.Open()) break;
        LiveUpdatePresence(-1);
        state_ = State::List;
        break;
      case State::List:
        if (list_.IsRunning()) break;
        // Backing out of the main list closes the whole screen. The flag stays down and the kind
        // stays kNoGame, so no game begins.
        if (!list_.HasDecided()) return true;
        Choose(list_.rows.cursor);
        break;
      case State::Awards:
        if (!AwardsMenuScreenIsRunning()) state_ = State::OpensList;
        break;
      case State::OpensScores:
        if (ProfileSaveIdle() && scores_.Open()) state_ = State::Scores;
        break;
      case State::Scores:
        if (scores_.IsRunning()) break;
        if (scores_.HasDecided()) {
          ChooseScores(scores_.rows.cursor);
        } else {
          state_ = State::OpensList;
        }
        break;
      case State::Record:
        if (!RecordScreenIsRunning()) state_ = State::OpensScores;
        break;
      case State::Gallery:
        if (!GalleryScreenIsRunning()) state_ = State::OpensScores;
        break;
      case State::Result:
        if (!InfoScreenIsRunning()) state_ = State::OpensScores;
        break;
      case State::Ranking:
        if (!RankingWrapperIsRunning()) state_ = State::OpensList;
        break;
      case State::Achievements:
        if (LiveRequestIdle()) state_ = State::OpensList;
        break;
      case State::Options:
        if (!ConfigHubIsRunning()) state_ = State::OpensList;
        break;
      case State::Question:
        if (question_.GetResult() == LabeledScreen::kNo) state_ = State::OpensList;
        // No leaves here too, with its new state set just above, and so does a question not
        // answered yet. Yes alone goes on to the quit request.
        if (question_.GetResult() != LabeledScreen::kYes) break;
        GameRecordRequestQuit();
        return true;
      case State::Chosen:  // the game begins when the title lets the player in
        return !isDone_;
    }
    return false;
  }

  bool StepClosing() override {
    // ModeScreenClose may come in any state, so everything that could be open is closed, not just
    // what the current state stands for.
    RankingWrapperClose();
    ConfigHubClose();
    AwardsMenuScreenClose();
    RecordScreenClose();
    GalleryScreenClose();
    // ChooseScores opened the info screen for the score attack about to begin, so it has to
    // outlive this menu. StepOpening asks it for the result afterwards.
    if (ModeScreenGetKind() != kScoreAttack) InfoScreenClose();
    scores_.Close();
    list_.Close();
    question_.Close();
    return true;
  }

  void Start(GameKind kind) {
    ModeScreenSetKind(kind);
    isDone_ = true;
    state_ = State::Chosen;
  }

  void ChooseScores(int32_t row) {
    switch (row) {
      case kAttack:
        InfoScreenOpen();
        Start(kScoreAttack);
        break;
      case kRecord:
        RecordScreenOpen();
        state_ = State::Record;
        break;
      case kGallery:
        GalleryScreenOpen();
        state_ = State::Gallery;
        break;
    }
  }

  void Choose(int32_t row) {
    switch (row) {
      case kPlay:
        Start(kNormalGame);
        break;
      case kStages:
        Start(kStageSelect);
        break;
      case kScores:
        // Coming from the main list starts at the top; coming back from the record or the gallery
        // keeps the row.
        scores_.rows.cursor = kAttack;
        state_ = State::OpensScores;
        break;
      case kAwards:
        AwardsMenuScreenOpen();
        state_ = State::Awards;
        break;
      case kRanking:
        RankingWrapperOpen();
        state_ = State::Ranking;
        break;
      case kAchievements:
        SysUiShowAchievements();
        state_ = State::Achievements;
        break;
      case kOptions:
        ConfigHubOpen();
        state_ = State::Options;
        break;
      case kQuit:
        // The question starts on No, so pressing confirm twice by mistake does not end the title.
        question_.Ask(StrGetById(kTextWantsToQuit), LabeledScreen::kNo);
        question_.Open();
        state_ = State::Question;
        break;
    }
  }

  State state_ = State::OpensList;
  bool isDone_ = false;
  bool saves_ = false;
  MainList list_;
  ScoreList scores_;
  LabeledScreen question_;
};

ModeScreen modeScreen;

}  // namespace

void ModeScreenOpen() { modeScreen.Open(); }
void ModeScreenClose() { modeScreen.Close(); }
bool ModeScreenIsOpen() { return modeScreen.IsOpen(); }
void ModeScreenReset() { modeScreen.Reset(); }

bool ModeScreenTakeDone() { return modeScreen.TakeDone(); }
void ModeScreenMarkSave() { modeScreen.MarkSave(); }

}  // namespace title
