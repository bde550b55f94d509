/*
 * Fills the table with a small route and checks the lookups in both directions, including repeated
 * stages, empty lists and places outside the route.
 */
#include "title/game/session/stage_table.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace title {
namespace {

TEST(StageTable, FindsStagesByStepAndByNumber) {
  // The 9 stands behind a -1 and the 3s stand in the end row, so neither may be found. The third
  // row has no stages but still takes up step 2, which puts stage 6 at step 3.
  const StageTableRow rows[] = {{0, {4, -1, 9}}, {1, {7, 4, 8}}, {0, {-1, 5, -1}}, {0, {6, -1, -1}}, {-1, {3, 3, 3}}};
  std::ranges::copy(rows, stageTable.begin());

  const struct {
    int32_t step, branch, stage;
  } steps[] = {{0, 0, 4}, {0, 1, kNoStage}, {1, 1, 4},        {1, 2, kNoStage},
               {3, 0, 6}, {4, 0, kNoStage}, {99, 0, kNoStage}};
  for (const auto& [step, branch, stage] : steps)
    EXPECT_EQ(StageTableGet(step, branch), stage) << step << " " << branch;

  // In order: 4, 7, 4 again, 8, 6.
  const struct {
    int32_t stage, index, step, branch;
  } stages[] = {{4, 0, 0, 0}, {7, 1, 1, 0}, {8, 3, 1, 2}, {6, 4, 3, 0}, {9, 5, 0, 0}};
  // Stage 9 isn't found, so its index is 5, the number of listed stages, and its place stays 0, 0.
  for (const auto& [stage, index, step, branch] : stages) {
    EXPECT_EQ(StageTableFind(stage), index);
    const StageTablePlace place = StageTableLocate(index);
    EXPECT_EQ(place.step, step) << stage;
    EXPECT_EQ(place.branch, branch) << stage;
  }
  EXPECT_EQ(StageTableLocate(2).step, 0);  // stage 4 is found at its first place
}

}  // namespace
}  // namespace title
