/*
 * Checks the ranking screen, and the reads and writes beneath it, against a made-up network that
 * logs the requests by rank and the session steps. The fixture signs in user 0 and steps
 * notifications and screens by hand, so a test decides how much time passes. Expected log strings
 * show which pages were read and in what order.
 */
#include "title/game/menus/ranking_screen.h"

#include <gmock/gmock.h>

#include "runtime/console/error.h"
#include "runtime/console/network.h"
#include "runtime/console/notify.h"
#include "runtime/console/user.h"
#include "title/engine/console/live.h"
#include "title/engine/console/ranking.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad_test_util.h"
#include "title/engine/widgets/screen_manager.h"

namespace title {
namespace {

using console::Leaderboard;
using console::LeaderboardRow;
using console::Overlapped;
using console::SessionStep;

// The others have this plus their rank as id, so rank 7 is 1007; rank 23 carries the player's real
// id.
constexpr uint64_t kFirstXuid = 1000;

/// A network on which 35 players have played; ours is the 23rd, and knows twelve of the others.
class TestNetwork : public console::Network {
 public:
  explicit TestNetwork(uint64_t player) : player_(player) {
    for (uint32_t rank = 1; rank <= 35; ++rank) {
      // Scores fall with the rank: the first has 999, the player at rank 23 has 977. The entry of
      // rank r lies at index r - 1.
      all.push_back({rank == 23 ? player : kFirstXuid + rank, rank, 1000 - int64_t(rank), "P" + std::to_string(rank)});
    }
    console::ConnectNetwork(this);
  }
  ~TestNetwork() override { console::ConnectNetwork(nullptr); }

  std::vector<LeaderboardRow> all;
  std::string log;
  uint32_t error = console::kSuccess;

 private:
  // Completes the request at once but reports it as pending, so callers go the way of an
  // asynchronous call. A test sets error to make requests fail.
  uint32_t End(Overlapped* overlapped) {
    console::BeginOverlapped(overlapped);
    console::CompleteOverlapped(overlapped, error);
    return console::kErrorIoPending;
  }
  uint32_t ReadFriends(uint64_t, std::vector<uint64_t>* friends, Overlapped* overlapped) override {
    // Given from rank 12 down to 1, so a result that starts with rank 1 shows that the rows were
    // put in order.
    for (uint32_t rank = 12; rank > 0; --rank) friends->push_back(kFirstXuid + rank);
    return End(overlapped);
  }
  uint32_t ReadPlayers(std::span<const uint64_t> players, Leaderboard* board, Overlapped* overlapped) override {
    *board = {uint32_t(all.size())};
    for (const uint64_t player : players) {
      // Looks players up without a check, so each id asked for must be in the list.
      board->rows.push_back(*std::ranges::find(all, player, &LeaderboardRow::xuid));
    }
    return End(overlapped);
  }
  uint32_t ReadAround(uint64_t player, uint32_t rows, Leaderboard* board, Overlapped* overlapped) override {
    const auto own = std::ranges::find(all, player, &LeaderboardRow::xuid);
    // For the player at 23 and 19 rows this gives 23 - 9, so the read starts at 14.
    return ReadFrom(uint32_t(std::max<int64_t>(own->rank - rows / 2, 1)), rows, board, overlapped);
  }
  uint32_t ReadFrom(uint32_t rank, uint32_t rows, Leaderboard* board, Overlapped* overlapped) override {
    log += "from " + std::to_string(rank) + ";";
    // Cut off at the last player: 10 rows from rank 31 end at 35 and give five.
    const size_t end = std::min<size_t>(rank - 1 + rows, all.size());
    *board = {uint32_t(all.size()), {all.begin() + rank - 1, all.begin() + std::ptrdiff_t(end)}};
    return End(overlapped);
  }
  uint32_t StepSession(SessionStep step, const LeaderboardRow& score, Overlapped* overlapped) override {
    // One digit is logged per step, so the string shows which steps ran and in what order.
    log += char('0' + int(step));
    if (step == SessionStep::Write) {
      std::ranges::find(all, player_, &LeaderboardRow::xuid)->rating = score.rating;
    }
    return End(overlapped);
  }
  void Cancel(Overlapped*) override {}

  const uint64_t player_;
};

class Rankings : public PadTest {
 protected:
  Rankings() {
    console::SetSigninState(0, console::SigninState::SignedInToLive);
    LiveStartup();
    PadSetActiveIfNone(0);
    // Sent after LiveStartup, and dispatched by the Step below, so that the tests begin connected.
    console::XNotifyBroadcast(console::kNotifyConnectionChanged, console::kConnectionEstablished);
    Step();
  }
  ~Rankings() override {
    PadSetActiveIfNone(-1);
    console::SetSigninState(0, console::SigninState::SignedInLocally);
  }

  static uint64_t OwnXuid() {
    console::SigninInfo info{};
    console::XamUserGetSigninInfo(0, false, &info);
    return info.xuid;
  }
  static void Step() {
    LiveDispatchNotifications();
    ScreenManagerStep();
  }
  static bool Finish() {
    bool hasResult = false;
    while (!RankingIsIdle(&hasResult)) Step();
    return hasResult;
  }
  // Held for one step, then released for twenty, which gives reads and panels time to finish
  // before the next press.
  void Press(SDL_GameControllerButton button) {
    controller_.Press(button, true);
    Poll();
    Step();
    controller_.Press(button, false);
    Poll();
    for (int i = 0; i < 20; ++i) Step();
  }
  static uint32_t FirstRank() { return LiveQueryGetResult() ? +LiveQueryGetResult()->rows.front().rank : 0; }
};

TEST_F(Rankings, PageThroughAllViews) {
  TestNetwork network(OwnXuid());
  RankingWrapperOpen();
  for (int i = 0; i < 50; ++i) Step();
  ASSERT_NE(LiveQueryGetResult(), nullptr);
  EXPECT_EQ(LiveQueryGetResult()->rows.size(), 13u) << "twelve friends, and the player";
  EXPECT_EQ(LiveQueryGetResult()->own, 12);
  EXPECT_EQ(FirstRank(), 1u);
  // Friends are read by their ids, which the network doesn't log.
  EXPECT_EQ(network.log, "");

  Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
  EXPECT_EQ(network.log, "from 14;") << "around the player";
  Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
  network.log.clear();
  // Thirty presses lead from rank 1 to 31 and four more to 35; the last six must change nothing.
  for (int i = 0; i < 40; ++i) Press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
  EXPECT_EQ(network.log, "from 11;from 21;from 31;") << "to the last page, and no further";
  network.log.clear();
  // Starts on rank 35. The 5th press reads from 21, the 15th from 11 and the 25th from 1; the rest
  // end on the first row.
  for (int i = 0; i < 40; ++i) Press(SDL_CONTROLLER_BUTTON_DPAD_UP);
  EXPECT_EQ(network.log, "from 21;from 11;from 1;");

  Press(SDL_CONTROLLER_BUTTON_DPAD_LEFT);
  network.log.clear();
  for (int i = 0; i < 9; ++i) Press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
  EXPECT_EQ(network.log, "from 31;") << "from the page that has the player on its third row";
  Press(SDL_CONTROLLER_BUTTON_B);
  EXPECT_FALSE(RankingWrapperIsRunning());
}

TEST_F(Rankings, KeepTheBetterScore) {
  TestNetwork network(OwnXuid());
  EXPECT_TRUE(RankingWrite(500, 0, 1));
  EXPECT_FALSE(RankingRead(10, 1)) << "one at a time";
  EXPECT_TRUE(Finish());
  // 500 is less than the 977 he has, so step 3, the write, is left out.
  EXPECT_EQ(network.log, "012456");
  network.log.clear();
  EXPECT_TRUE(RankingWrite(2000, 0, 1));
  EXPECT_TRUE(Finish());
  // 2000 is more than 977, so the write takes place between steps 2 and 4.
  EXPECT_EQ(network.log, "0123456");
  EXPECT_EQ(network.all[22].rating, 2000);
}

TEST_F(Rankings, HaveNoResultWithoutANetwork) {
  {
    TestNetwork network(OwnXuid());
    // The request is accepted and fails on completion, which must leave no result behind.
    network.error = console::kErrorFunctionFailed;
    EXPECT_TRUE(RankingRead(10, 1));
    EXPECT_FALSE(Finish());
    EXPECT_EQ(LiveQueryGetResult(), nullptr);
  }
  // The network has been disconnected at the end of the block. Reading can still be started, but
  // brings nothing.
  EXPECT_TRUE(RankingReadFriends());
  EXPECT_FALSE(Finish());
}

}  // namespace
}  // namespace title
