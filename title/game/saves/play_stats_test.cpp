/*
 * Plays made-up games, runs and stages through the counting calls and reads the saved statistics
 * back. The tests look at the limits of the bins, at sums that have to survive being stored as
 * averages, at what counts only once in a run, and at places that aren't in the table.
 */
#include "title/game/saves/play_stats.h"

#include <gtest/gtest.h>

#include "title/engine/core/frame_timing.h"
#include "title/game/saves/profile.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/game_record.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

class Statistics : public testing::Test {
 protected:
  Statistics() {
    GameRecordReset();
    GameStateReset();
    ProfileInit();
    SaveLoad();
    // Comes after the load, because the run's sums are worked out from the saved averages.
    PlayStatsBeginRun();
  }
  static const PlayStatistics& All() { return SaveChangeStatistics(); }
};

TEST_F(Statistics, CountGamesByTheirLength) {
  const auto seconds = [](float count) { return uint32_t(FrameScale(count)); };
  // Only the last game counts as continued, so three of the four are first games.
  for (const float length : {10.f, 29.f, 30.f, 2000.f}) PlayStatsRecordPlay(seconds(length), length > 1000);
  EXPECT_EQ(All().games, 4u);
  EXPECT_EQ(All().runs, 1u);
  EXPECT_EQ(All().firstGames, 3u);
  EXPECT_EQ(All().shortestGame, seconds(10));
  EXPECT_EQ(All().longestGame, seconds(2000));
  // 2069 is the sum of the four lengths.
  EXPECT_FLOAT_EQ(All().averageGame, float(seconds(2069)) / 4);
  EXPECT_EQ(All().gamesByLength[0], 2u);
  EXPECT_EQ(All().gamesByLength[1], 1u);
  EXPECT_EQ(All().gamesByLength[30], 1u);

  // Adding 100 would overflow from here.
  SaveChangeStatistics().allGames = UINT32_MAX - 1;
  PlayStatsRecordPlay(100, false);
  EXPECT_EQ(All().allGames, UINT32_MAX) << "and stays there";
}

TEST_F(Statistics, KeepSumsAsAverages) {
  const auto play = [](int rolls) {
    // The sums are restored while the number of games is still the one that the averages were made
    // with. Recording the game first would make them too large.
    PlayStatsBeginRun();
    PlayStatsRecordPlay(100, false);
    for (int i = 0; i < rolls; ++i) PlayStatsCountA();
    for (const int32_t length : {9, 10, 39, 40, 69, 70}) PlayStatsCountBand(length);
    PlayStatsEndGame();
    // The second call must add nothing, as the run is already finished.
    PlayStatsEndGame();
  };
  play(7);
  play(2);
  play(0);
  // 7, 2 and 0 rolls are 9 in 3 games. On the way they are stored as averages of 7 and 4.5.
  EXPECT_FLOAT_EQ(All().rolls, 3);
  // 40 and 69 share a band, the other four lengths have one each.
  const float chains[] = {1, 1, 1, 2, 1};
  for (int i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(All().chains[i], chains[i]) << i;
}

TEST_F(Statistics, CountRunsWithOthersOnce) {
  PlayStatsSetRunFlagA();
  PlayStatsSetRunFlagA();
  PlayStatsEndGame();
  PlayStatsEndGame();
  EXPECT_EQ(All().sharedRuns, 1u);
  EXPECT_EQ(All().sessionRuns, 0u);
  // A new run clears the flag that the last one set.
  PlayStatsBeginRun();
  PlayStatsSetRunFlagB();
  PlayStatsEndGame();
  EXPECT_EQ(All().sharedRuns, 1u) << "the next run is played alone";
  EXPECT_EQ(All().sessionRuns, 1u);
}

TEST_F(Statistics, CountStages) {
  const auto result = [](int32_t stage, uint32_t kills, int32_t icons, int32_t aircraft) {
    PlayStatsStageRecordCell({.score = 1000, .kills = kills, .stageRow = stage, .icons = icons, .aircraft = aircraft});
  };
  result(2, 30, 7, 2);
  result(3, 90, 0, 0);
  // The places just before and just after the table. Nothing may be counted for them, and the
  // refused continue doesn't use up the run's first one.
  for (const int32_t stage : {-1, 21}) {
    result(stage, 1, 0, 0);
    PlayStatsStageBegin(stage);
    PlayStatsStageEnd(stage);
    PlayStatsStageCount(stage);
    PlayStatsStageMark(stage);
  }
  // One icon too many, and then one aircraft too many: stage 2 keeps its single result.
  result(2, 1, 8, 0);
  result(2, 1, 0, 3);
  EXPECT_EQ(All().stages[2].results, 1u);
  EXPECT_EQ(All().stages[2].cells[14], 1u);
  EXPECT_FLOAT_EQ(All().stages[2].cellScores[14], 1000);

  PlayStatsStageBegin(3);
  PlayStatsStageEnd(5);  // he has come to another stage while he was asked
  EXPECT_EQ(All().stages[3].continues, 1u);
  EXPECT_EQ(All().stages[5].continues, 0u);
  EXPECT_EQ(All().stages[3].firstByKills[0], 1u) << "120 kills, without the last result's stage";
  PlayStatsStageMark(4);
  PlayStatsStageMark(4);
  EXPECT_EQ(All().stages[4].marks, 1u) << "once in a run";
}

}  // namespace
}  // namespace title
