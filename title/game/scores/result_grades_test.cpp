/*
 * Writes known limits into the tables and checks grades on both sides of some borders, then how
 * the party and the ending choose the row. The tables are global, so later steps build on the
 * limits written by earlier ones.
 */
#include "title/game/scores/result_grades.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/world/player_flight.h"
#include "title/game/player/player.h"
#include "title/game/scores/result_displays.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

TEST(ResultGrades, BetterFiguresGetBetterGrades) {
  TaskSystemInit(nullptr, nullptr);
  // The grade of a time is stored only while this task exists, and the check of timeGrade below
  // depends on that.
  ScoreTaskCreate(0);
  TaskRunFrame();
  constexpr int kRow = 2;  // of the last chart
  const int counts[] = {50, 40, 30, 20, 10, 0}, seconds[] = {60, 70, 80, 90, 100, 110};
  std::ranges::copy(counts, killGrades[kRow]);
  std::ranges::copy(seconds, timeGrades[kRow]);
  const auto scores = [](ResultDisplayKind kind, ResultParty party = ResultParty::Solo) {
    return ResultScores{.kind = kind, .party = party};
  };
  // At 60 frames a second, 3599 frames are just under the 60 seconds of the best grade and 3600
  // just miss it.
  const struct {
    uint32_t kills;
    int32_t killGrade;
    int32_t frames, timeGrade;
  } cases[] = {{60, 0, 3599, 0}, {50, 0, 3600, 1}, {49, 1, 4199, 1},
               {10, 4, 5999, 4}, {9, 5, 6000, 5},  {0, 5, 99999, 5}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    EXPECT_EQ(Task47GradeTally16(scores(kLastChartElement), each.kills), each.killGrade);
    EXPECT_EQ(Task47GradeTime(scores(kLastChartElement), each.frames), each.timeGrade);
    EXPECT_EQ(PlayerGetSubRecord(kCurrentPlayer).timeGrade, uint32_t(each.timeGrade));
  }
  EXPECT_EQ(Task47GradeTally16(scores(kResultElement), 1000), 5) << "it has no grades";

  killGrades[kRow + 1][0] = 100;
  for (const ResultParty party : {ResultParty::Alone, ResultParty::Pair}) {
    // 99 misses the 100 of the row for two, although the row for one asks for only 50.
    EXPECT_NE(Task47GradeTally16(scores(kLastChartElement, party), 99), 0) << "more is expected of two";
    EXPECT_EQ(Task47GradeTally16(scores(kLastChartElement, party), 100), 0);
  }

  timeGrades[4][0] = 10;
  timeGrades[6][0] = 20;
  stageRecord.ending = 1;
  // 900 frames are under the 20 seconds of row 6, but not under the 10 seconds of row 4.
  EXPECT_EQ(Task47GradeTime(scores(kEndingElement), 15 * 60), 0) << "later endings take longer";
  stageRecord.ending = 0;
  EXPECT_NE(Task47GradeTime(scores(kEndingElement), 15 * 60), 0);
  TaskDestroyAll();
}

}  // namespace
}  // namespace title
