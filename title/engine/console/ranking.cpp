/*
 * Runs one ranking request at a time as a state machine in a Screen, so that no frame waits for
 * the network. The functions at the end call Request, which stores the arguments and opens the
 * screen. StepOpening looks up the player; then StepRunning alternates between Start, which sends
 * what the state asks for, and Finish, which takes the answer and names the next state. Reads end
 * in Collect, while a write wraps its score in a whole session. The requests share overlapped_, so
 * one must be over before the next starts.
 */
#include "title/engine/console/ranking.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "runtime/console/error.h"
#include "runtime/console/user.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/widgets/screen.h"

namespace title {
namespace {

using console::SessionStep;

constexpr size_t kMostRows = 101;        // a hundred friends, and the player
constexpr int32_t kFramesToSettle = 60;  // until a new score can be read

class Ranking : public Screen {
 public:
  // The order from CreateSession to DeleteSession matters: where Finish has no case for a state it
  // adds one, as from JoinSession to StartSession.
  enum class State {
    ReadFriends,
    ReadFriendScores,
    ReadAround,
    ReadFrom,
    CreateSession,
    JoinSession,
    StartSession,
    ReadOwnScore,
    WriteScore,
    EndSession,
    LeaveSession,
    DeleteSession,
    Settle,
    Done,
  };

  // Refuses before it touches a member, so a running request keeps its arguments. StepOpening
  // fills in the xuid of `score`.
  bool Request(State first, uint32_t rows = 0, uint32_t start = 0, const console::LeaderboardRow& score = {}) {
    if (IsOpen()) return false;
    state_ = first;
    rows_ = rows;
    start_ = start;
    score_ = score;
    return Open();
  }
  bool HasResult() const { return hasResult_; }
  const RankingResults& GetResults() const { return results_; }

 private:
  bool StepOpening() override {
    isBusy_ = hasResult_ = hasSession_ = false;
    const int user = PadGetActiveIndex();
    console::SigninInfo info{};
    if (!ProfileIsSignedIn(user) || console::XamUserGetSigninInfo(uint32_t(user), false, &info) != console::kSuccess) {
      state_ = State::Done;
      return true;
    }
    score_.xuid = info.xuid;
    players_ = {info.xuid};
    // A write leaves the rows of an earlier read alone, so LiveQueryGetResult can give them out
    // again once the write has succeeded.
    if (state_ != State::CreateSession) results_ = {};
    return true;
  }

  bool StepRunning() override {
    if (isBusy_) {
      if (!console::HasOverlappedIoCompleted(overlapped_)) return false;
      isBusy_ = false;
      // Finish only chooses the next state; its request is sent one step later. A failure ends the
      // run whatever the state.
      state_ = overlapped_.status == console::kSuccess ? Finish() : State::Done;
      return state_ == State::Done;
    }
    if (!LiveActiveUserOnline()) state_ = State::Done;
    if (state_ == State::Settle) {
      hasResult_ = ++settled_ == kFramesToSettle;
      if (hasResult_) state_ = State::Done;
    } else if (state_ != State::Done) {
      isBusy_ = Start() == console::kErrorIoPending;
      if (!isBusy_) state_ = State::Done;
    }
    return state_ == State::Done;
  }

  bool StepClosing() override {
    if (!isBusy_ && !hasSession_) return true;
    if (!console::HasOverlappedIoCompleted(overlapped_)) console::GetNetwork().Cancel(&overlapped_);
    isBusy_ = std::exchange(hasSession_, false) && Start(SessionStep::Delete) == console::kErrorIoPending;
    return !isBusy_;
  }

  uint32_t Start(SessionStep step) { return console::GetNetwork().StepSession(step, score_, &overlapped_); }
  uint32_t Start() {
    console::Network& network = console::GetNetwork();
    switch (state_) {
      case State::ReadFriends:
        return network.ReadFriends(score_.xuid, &friends_, &overlapped_);
      case State::ReadFriendScores:
      // players_ makes the difference: for a write it holds just the player, as StepOpening left
      // it, since ReadFriends hasn't run.
      case State::ReadOwnScore:
        return network.ReadPlayers(players_, &board_, &overlapped_);
      case State::ReadAround:
        return network.ReadAround(score_.xuid, rows_, &board_, &overlapped_);
      case State::ReadFrom:
        return network.ReadFrom(start_, rows_, &board_, &overlapped_);
      case State::CreateSession:
        return Start(SessionStep::Create);
      case State::JoinSession:
        return Start(SessionStep::Join);
      case State::StartSession:
        return Start(SessionStep::Start);
      case State::WriteScore:
        return Start(SessionStep::Write);
      case State::EndSession:
        return Start(SessionStep::End);
      case State::LeaveSession:
        return Start(SessionStep::Leave);
      case State::DeleteSession:
        return Start(SessionStep::Delete);
      default:
        return console::kErrorFunctionFailed;
    }
  }

  /// Deals with what a request has brought. Returns the next state.
  State Finish() {
    switch (state_) {
      case State::ReadFriends:
        players_.insert(players_.end(), friends_.begin(), friends_.end());
        // The player comes first in players_, so the cut never drops him: with 120 friends, 121
        // entries become 101 and the last 20 go.
        players_.resize(std::min(players_.size(), kMostRows));
        return State::ReadFriendScores;
      case State::ReadFriendScores:
        std::erase_if(board_.rows, [](const console::LeaderboardRow& row) { return row.rank == 0; });
        std::ranges::sort(board_.rows, std::greater(), &console::LeaderboardRow::rating);
        [[fallthrough]];
      case State::ReadAround:
      case State::ReadFrom:
        Collect();
        return State::Done;
      case State::CreateSession:
        // From now on a step that fails goes to Done with hasSession_ still set, which tells
        // StepClosing to ask for the deletion.
        hasSession_ = true;
        return State::JoinSession;
      case State::ReadOwnScore:
        // An equal or better score in the ranking counts as success: the write is skipped, but the
        // session is still ended, left and deleted, and no settling follows.
        hasResult_ = HasBetterScore();
        return hasResult_ ? State::EndSession : State::WriteScore;
      case State::DeleteSession:
        hasSession_ = false;
        settled_ = 0;
        return hasResult_ ? State::Done : State::Settle;
      default:
        return State(int(state_) + 1);
    }
  }

  bool HasBetterScore() const {
    return std::ranges::any_of(board_.rows, [this](const console::LeaderboardRow& row) {
      return row.xuid == score_.xuid && row.rank != 0 && row.rating >= score_.rating;
    });
  }

  void Collect() {
    if (board_.rows.size() > kMostRows) board_.rows.resize(kMostRows);
    const auto own = std::ranges::find(board_.rows, score_.xuid, &console::LeaderboardRow::xuid);
    // Must come before the move below, which takes the rows away. The cut came first, so a player
    // beyond row 101 gets -1.
    results_.own = own == board_.rows.end() ? -1 : int32_t(own - board_.rows.begin());
    results_.total = board_.total;
    results_.rows = std::move(board_.rows);
    hasResult_ = true;
  }

  State state_ = State::Done;
  bool isBusy_ = false, hasResult_ = false, hasSession_ = false;
  uint32_t rows_ = 0, start_ = 0;
  int32_t settled_ = 0;
  console::LeaderboardRow score_;
  console::Overlapped overlapped_;
  std::vector<uint64_t> friends_, players_;
  console::Leaderboard board_;
  RankingResults results_;
};
Ranking ranking;

}  // namespace

bool RankingReadFriends() { return ranking.Request(Ranking::State::ReadFriends); }
bool RankingRead(uint32_t rows, uint32_t start) {
  return ranking.Request(start > 0 ? Ranking::State::ReadFrom : Ranking::State::ReadAround, rows, start);
}
bool RankingWrite(uint32_t score, int32_t, int32_t aircraft) {
  return ranking.Request(Ranking::State::CreateSession, 0, 0, {.rating = score, .column = uint32_t(aircraft)});
}

bool RankingIsIdle(bool* hasResult) {
  if (ranking.IsOpen()) return false;
  if (hasResult) *hasResult = ranking.HasResult();
  return true;
}
void RankingClose() { ranking.Close(); }

// Points into the one Ranking object, whose rows the next read clears as it opens, so copy what
// must last longer.
const RankingResults* LiveQueryGetResult() {
  return !ranking.IsOpen() && ranking.HasResult() ? &ranking.GetResults() : nullptr;
}

}  // namespace title
