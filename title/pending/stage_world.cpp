/*
 * Keeps a world without entries: adding or finding one gives null, and there is no task work to
 * fetch. Only the object states are real, and they live in the work that the caller passes in.
 */
#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"
#include "title/stage/stage_task_work.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_task.h"

namespace title {

void StagePlacementLoadStart() {}

const StageKindEntry& StageTableGetEntry(int32_t) {
  static const StageKindEntry entry{.score = 100};
  return entry;
}

const StageDistanceFactor* StageListGetEntry(int32_t) { return nullptr; }
// Goes the given share of the way and ignores the last two parameters: from 10 toward 20 with a
// share of 0.25 gives 12.5, and a share of 1 lands on the target.
float StageStepToward(float current, float target, float share, float, float) {
  return current + (target - current) * share;
}

void StageTaskCreate(uint32_t) {}
StageTaskWork* StageTaskGetWork() { return nullptr; }
StageWorldEntry* StageWorldAddEntry(StageTaskWork&) { return nullptr; }
StageWorldEntry* StageWorldFind(int32_t) { return nullptr; }

StageObjState& StageObjStateGet(StageTaskWork& work, int32_t id) { return work.states[id]; }
bool StageObjIsGone(const StageWorldEntry&) { return false; }
void StageObjMarkGone(std::span<const int32_t>) {}
bool StageObjRetireById(int32_t) { return false; }
void StageRemoveAllIfRunning() {}
void StageObjStateClearNow(bool) {}
bool StageObjStateClearFor(int32_t) { return false; }

}  // namespace title
