/*
 * Follows one game from its start to the saved profile as a chain of states, moved on by
 * StepRunning. While it records, the game reports stages, unlocks and finally a summary, which
 * ends the recording; reports at other times are ignored. The results then wait for Confirm, after
 * which the record screen, the ranking and the saving follow one another, each begun when the one
 * before is done. The play is held in play_ and is merged into the player's best only after the
 * record screen has closed.
 */
#include "title/game/menus/info_screen.h"

#include <algorithm>

#include "title/engine/console/ranking.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/picture_grid.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/awards/unlocks.h"
#include "title/game/menus/ranking_screen.h"
#include "title/game/menus/record_screen.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int kWaitPanel = 22, kWaitLayer = 15;

class InfoScreen : public Screen {
 public:
  const PlayRecord& Play() const { return play_; }
  bool IsRecording() const { return IsRunning() && state_ == State::Records; }
  bool IsWaiting() const { return IsRunning() && state_ == State::WaitsForNext; }
  bool IsShowingResults() const { return IsRunning() && state_ >= State::ShowsRecord; }

  // Only a play that has its summary can be confirmed; in an earlier state this closes the screen
  // and returns false. Once confirmed, later calls keep returning true while the screen runs.
  bool Confirm() {
    if (!IsRunning()) return false;
    isConfirmed_ |= state_ == State::HasResult;
    if (!isConfirmed_) Close();
    return isConfirmed_;
  }

  void Note(int32_t step, const PlayRecord::Stage& stage) {
    if (IsRecording() && step >= 0 && step < kRouteSteps) play_.stages[step] = stage;
  }
  // Leaves State::Records, so stages and unlocks have to be reported before this.
  void Finish(const PlaySummary& summary) {
    if (!IsRecording()) return;
    play_.aircraft = summary.aircraft;
    play_.variant = summary.variant;
    play_.score = summary.score;
    play_.kills = summary.kills;
    play_.longestChain = summary.longestChain;
    play_.frames = summary.frames;
    std::ranges::copy(summary.grades, play_.grades);
    state_ = State::HasResult;
  }
  void Unlock(uint32_t items) {
    if (!IsRecording()) return;
    for (int item = 0; item < kItemCount; ++item) {
      // Items that aren't pictures are dropped. The shift binds before the `&`, so item 3 is
      // tested with bit 8.
      if (kPictureItems[item]) play_.items = play_.items | (items & 1u << item);
    }
  }

 private:
  // The order matters: IsShowingResults takes everything from ShowsRecord on as results.
  enum class State {
    WaitsForFirst,
    WaitsForNext,
    Records,
    HasResult,
    ShowsRecord,
    WritesRanking,
    ShowsRanking,
    Saves,
    IsSaving
  };

  bool StepOpening() override {
    state_ = State::WaitsForFirst;
    isConfirmed_ = hasChanged_ = false;
    message_.Init();
    play_ = {};
    return true;
  }

  bool StepRunning() override {
    message_.Update();
    switch (state_) {
      case State::WaitsForFirst:
      case State::WaitsForNext:
        if (GameStateGetStep() != kStepPlay) break;
        Begin();
        state_ = State::Records;
        break;
      case State::Records:
        // The game is being loaded again, so the next start of play goes through Begin, which
        // discards what was noted so far.
        if (GameStateGetStep() == kStepReload) state_ = State::WaitsForNext;
        break;
      case State::HasResult:
        // If the record screen doesn't open, the state stays and the next step tries again.
        if (isConfirmed_ && RecordScreenOpen(&play_)) state_ = State::ShowsRecord;
        break;
      case State::ShowsRecord:
        if (RecordScreenIsRunning()) break;
        Keep();
        WriteRanking();
        state_ = State::WritesRanking;
        break;
      case State::WritesRanking:
        if (bool isRanked = false; RankingIsIdle(&isRanked)) {
          if (!message_.Close()) message_.Destroy();
          if (isRanked) ProfileSetAwardBit(ConsoleAward::Ranking);
          RankingWrapperOpen();
          state_ = State::ShowsRanking;
        }
        break;
      case State::ShowsRanking:
        if (!RankingWrapperIsRunning()) state_ = State::Saves;
        break;
      case State::Saves:
        if (hasChanged_) ProfileSaveAll(true);
        state_ = State::IsSaving;
        break;
      case State::IsSaving:
        // The only state that can return true, so the screen doesn't finish by itself before the
        // profile is idle.
        return ProfileSaveIdle();
    }
    return false;
  }

  bool StepClosing() override {
    message_.Destroy();
    RecordScreenClose();
    return true;
  }

  void Draw() override {
    message_.Draw();
    if (message_.IsOpen()) DrawPanelText(message_, kTextSendsResult, kWaitLayer + 1);
  }

  /// The play is compared with what the player had before.
  void Begin() {
    const PlayRecord& best = OptGetBlock308();
    play_ = {};
    std::ranges::copy(best.bestScores, play_.bestScores);
    // Keeps the items owned before this play, so that they can be told from those it adds.
    play_.seenItems = best.items;
  }

  /// What is better than before.
  void Keep() {
    PlayRecord best = OptGetBlock308();
    // A higher total replaces the whole record, except for the best scores of the stages and the
    // items, which have been gathered over many plays and are carried over. An equal score changes
    // nothing.
    if (play_.score > best.score) {
      PlayRecord record = play_;
      std::ranges::copy(best.bestScores, record.bestScores);
      record.items = best.items;
      record.seenItems = best.seenItems;
      best = record;
      hasChanged_ = true;
    }
    for (int32_t step = 0; step < kRouteSteps; ++step) {
      const PlayRecord::Stage& stage = play_.stages[step];
      const int32_t cell = RouteCellOf(step, stage.branch);
      // Each cell of the route is judged by itself, so a play with a poor total can still raise
      // the best score of a stage.
      if (stage.branch < 0 || cell == kNoCell || stage.score <= best.bestScores[cell]) continue;
      best.bestScores[cell] = stage.score;
      hasChanged_ = true;
    }
    // Only bits that are new count as a change: with 0101 kept and 0110 from the play, 0010 is new
    // and 0111 is stored.
    if (play_.items & ~best.items) {
      best.items = best.items | play_.items;
      hasChanged_ = true;
    }
    if (hasChanged_) OptSetBlock308(best);
  }

  /// Sends the ranking the player's best play, whichever that is.
  void WriteRanking() {
    // Read after Keep, so a new best is already in it.
    const PlayRecord& best = OptGetBlock308();
    RankingWrite(best.score, best.frames, best.aircraft);
    message_.SetLayer(kWaitLayer);
    message_.Open(kWaitPanel);
  }

  State state_ = State::WaitsForFirst;
  bool isConfirmed_ = false, hasChanged_ = false;
  MenuWidget message_;
  PlayRecord play_{};
};

InfoScreen infoScreen;

}  // namespace

bool InfoScreenOpen() { return infoScreen.OpenChild(nullptr); }
void InfoScreenClose() { infoScreen.Close(); }
bool InfoScreenIsRunning() { return infoScreen.IsRunning(); }

bool InfoScreenIsWaiting() { return infoScreen.IsWaiting(); }
bool InfoScreenIsShowingResults() { return infoScreen.IsShowingResults(); }
bool InfoScreenConfirm() { return infoScreen.Confirm(); }

void InfoScreenSetValue(const PlaySummary& summary) { infoScreen.Finish(summary); }
const PlayRecord& InfoScreenGetPlayRecord() { return infoScreen.Play(); }
void InfoScreenSetPairEntry(int32_t step, int32_t branch, uint32_t score, uint32_t kills) {
  infoScreen.Note(step, {branch, score, kills});
}
void InfoScreenAddUnlocks(uint32_t items) { infoScreen.Unlock(items); }

}  // namespace title
