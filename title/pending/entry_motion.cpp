#include "title/stage/entry_steps.h"
#include "title/stagestate/stage_entries.h"

namespace title {

void StageEntryUpdate(StageWorldEntry&) {}
void StageEntryRetire(StageWorldEntry& entry) { entry.flags |= kEntryRemoved; }

bool StageWorldEntryPlace(StageWorldEntry&) { return true; }
bool StageEntryProjectAndTest(StageWorldEntry&) { return true; }
void StageWorldEntryBuildMatrix(StageWorldEntry&) {}
void StageWorldEntryActorUpdate(StageWorldEntry&) {}

bool StageObjAdvanceMotion(int32_t, float) { return false; }
bool StageObjAdvanceToDistance(int32_t, float) { return false; }

}  // namespace title
