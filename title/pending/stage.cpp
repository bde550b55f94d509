/*
 * Gives every stage kind the same shared entry, with a score of 100, and lets a test set one
 * global to win.
 */
#include "title/pending/stand_in_stage_test_util.h"
#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"
#include "title/stage/stage_work.h"

namespace title {

void StagePlacementLoadStart() {}

const StageKindEntry& StageTableGetEntry(int32_t) {
  static const StageKindEntry entry{.score = 100};
  return entry;
}

bool standInStageIsWon = false;
bool StageTestFlag2() { return standInStageIsWon; }

}  // namespace title
