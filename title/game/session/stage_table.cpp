/*
 * Looks stages up in the route table, both by step and branch and by a running number. The rows
 * before the end marker are the steps, and FindStage walks their stages in order, which gives each
 * stage its number. StageTableLocate uses StageTableFind to accept a number only if it is the
 * stage's first.
 */
#include "title/game/session/stage_table.h"

#include <algorithm>
#include <span>

namespace title {

const Static<StageTableRow[16]> stageTable{0x82020510};

namespace {

std::span<const StageTableRow> Rows() {
  const auto isEnd = [](const StageTableRow& row) { return row.key == -1; };
  // The search starts at the second row, so the first one counts whatever its key is. Without an
  // end marker all 16 rows count.
  return {stageTable.begin(), std::find_if(stageTable.begin() + 1, stageTable.end(), isEnd)};
}

/// Calls `visit(step, branch, stage)` for every stage of the table until it answers true. Whether it did.
template <class Visit>
bool FindStage(Visit visit) {
  int32_t step = 0;
  for (const StageTableRow& row : Rows()) {
    for (int32_t branch = 0; branch < 3 && row.stages[branch] != kNoStage; ++branch) {
      if (visit(step, branch, row.stages[branch])) return true;
    }
    // A row whose list is empty still counts as a step.
    ++step;
  }
  return false;
}

}  // namespace

int32_t StageTableGet(int32_t step, int32_t branch) {
  const auto rows = Rows();
  const bool exists = step >= 0 && step < std::ssize(rows) && (branch == 0 || branch == 1);
  return exists ? +rows[step].stages[branch] : kNoStage;
}

int32_t StageTableFind(int32_t stage) {
  int32_t index = 0;
  FindStage([&](int32_t, int32_t, int32_t candidate) {
    if (candidate == stage) return true;
    ++index;
    return false;
  });
  return index;
}

StageTablePlace StageTableLocate(int32_t index) {
  StageTablePlace place{};
  int32_t count = 0;
  FindStage([&](int32_t step, int32_t branch, int32_t stage) {
    if (count++ != index || StageTableFind(stage) != index) return false;
    place = {step, branch};
    return true;
  });
  return place;
}

}  // namespace title
