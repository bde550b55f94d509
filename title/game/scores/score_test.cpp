/*
 * Runs the score functions on a live task system whose frames are counted by hand. The fixture
 * resets the game state and the record of player 0, then creates the time scale task and the score
 * task. Points and hits reach the record inside the call, while the timeout of a chain and a
 * change of icons need a frame of the task. The tests therefore mix calls with exact numbers of
 * frames, and read the results from the record or through the getters.
 */
#include "title/game/scores/score.h"

#include <gtest/gtest.h>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

class Score : public testing::Test {
 protected:
  Score() {
    GameStateReset();
    PlayerRecordsInit(0);
    ScoreRecordReset(0);
    TaskSystemInit(nullptr, nullptr);
    TimeScaleCreateTask();
    ScoreTaskCreate(0);
    RunFrames(1);
  }
  // Leaves no task of this test running for the next one.
  ~Score() { TaskDestroyAll(); }

  static void RunFrames(int count) {
    while (count-- > 0) TaskRunFrame();
  }

  const ScoreRecord& score = PlayerGetSubRecord(0);
};

TEST_F(Score, ChainsPayAtCertainLengths) {
  struct Case {
    uint32_t hits, total;
  };
  // The hits run on from case to case, so the totals are cumulative: the 80th hit alone lifts
  // 30'000 to 45'000, and hits 999 and 1000 pay 100'000 each.
  uint32_t hits = 0;
  for (const Case& wanted : {Case{9, 0},
                             {10, 5'000},
                             {60, 30'000},
                             {79, 30'000},
                             {80, 45'000},
                             {200, 135'000},
                             {249, 135'000},
                             {250, 185'000},
                             {950, 885'000},
                             {998, 885'000},
                             {999, 985'000},
                             {1000, 1'085'000}}) {
    for (; hits < wanted.hits; ++hits) ScoreAddTally(-1, false);
    EXPECT_EQ(score.total, wanted.total) << hits;
  }
  RunFrames(1);
  EXPECT_EQ(score.chain, 0u) << "the longest chain ends at once";
  EXPECT_EQ(ScoreGetWord24(0), 999u);
}

TEST_F(Score, ChainEndsWhenNoHitFollows) {
  ScoreAddTally(0, false);
  RunFrames(100);
  ScoreAddTally(0, false);
  // The second hit restarts the timer: the chain is still there 219 frames after the first hit,
  // and ends 120 frames after the second.
  RunFrames(119);
  EXPECT_EQ(score.chain, 2u);
  RunFrames(1);
  EXPECT_EQ(score.chain, 0u);
  EXPECT_EQ(score.bestChain, 2u);

  ScoreAddTally(0, false);
  ScoreChainEnd();
  RunFrames(1);
  EXPECT_EQ(score.chain, 0u);
}

TEST_F(Score, PointsStopAtTheHighestScore) {
  ScoreAddPoints(0, 1'234);
  ScoreLockStage(0);
  ScoreAddPoints(0, 100);
  EXPECT_EQ(ScoreRoundedTens(0), 1'230u);
  EXPECT_EQ(ScoreRoundedTensPlayer(0), 1'330u);
  // A plain 32-bit sum would wrap around to 1'333 here, so the limit has to hold for overflow too.
  ScoreAddPoints(0, UINT32_MAX);
  EXPECT_EQ(score.total, 9'999'999u);
  ScoreAddPoints(1, 10);
  EXPECT_EQ(ScoreRoundedTensPlayer(1), 0u) << "only the current player earns points";

  // The reset also lifts the lock, or the next 50 points would count for the game only.
  ScoreResetStage(0);
  ScoreAddPoints(0, 50);
  EXPECT_EQ(ScoreRoundedTens(0), 50u);
}

TEST_F(Score, IconsWaitUntilTheyCanBeTakenOrAdded) {
  EXPECT_FALSE(ScoreSetEntryMark(4, 1));
  ScoreSetEntryMark(kMarkTakeIcons, 2);
  RunFrames(2);
  // The request outlives the frames before and is applied just once: 6 - 2 = 4, even after two
  // more frames.
  GameStateSetLevel(6);
  RunFrames(2);
  EXPECT_EQ(GameStateGetLevel(), 4);
  // Of the nine only two fit, as the row ends at six.
  ScoreSetEntryMark(kMarkAddIcons, 9);
  RunFrames(1);
  EXPECT_EQ(GameStateGetLevel(), 6);
  ScoreSetEntryMark(kMarkLoseIcons, 0);
  RunFrames(1);
  EXPECT_EQ(GameStateGetLevel(), 0);
  EXPECT_EQ(ScoreGetWord40(0), 6);
}

TEST_F(Score, TwoPlayersHaveTheSameIcons) {
  PartnerJoin();
  // Each call starts again from four icons of his own, so the result shows whether the partner's
  // lower count was taken over.
  const auto iconsAfter = [](uint32_t announced, int32_t partners) {
    GameStateSetLevel(4);
    PartnerTell({.isReady = true, .announced = announced}, {.icons = partners});
    RunFrames(1);
    return GameStateGetLevel();
  };
  constexpr uint32_t kFlies = kPartnerCanPlay | kPartnerMayJoin;
  EXPECT_EQ(iconsAfter(kFlies, 2), 2);
  EXPECT_EQ(iconsAfter(kFlies, -5), 0);
  EXPECT_EQ(iconsAfter(kFlies, 6), 4);
  EXPECT_EQ(iconsAfter(kFlies | kPartnerShowsResult, 2), 4) << "he may get one more";
  EXPECT_EQ(iconsAfter(kPartnerCanPlay, 2), 4) << "he isn't there yet";
  PartnerLeave();
}

}  // namespace
}  // namespace title
