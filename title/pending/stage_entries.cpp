#include "title/pending/stand_in_stage.h"
#include "title/stage/stage_work.h"

namespace title {

bool standInStageIsWon = false;

bool StageTestFlag1() { return false; }
bool StageTestFlag2() { return standInStageIsWon; }
void StageSetFlag7() {}
void StageSetFlag8(bool) {}

int32_t StageGetWorkU16() { return 0; }
int32_t StageGetWorkU16At496() { return 0; }
int32_t StageGetWorkU16At502() { return 0; }
int32_t StageGetWorkU16At504() { return 0; }
int32_t StageGetWorkU16At506() { return 0; }
int32_t StageGetWorkU16At508() { return 0; }
int32_t StageGetWorkU16At510() { return 0; }
float StageGetFloat804() { return 1; }

int32_t StageListLowestPendingId() { return -1; }
void StageListFreezeCounters() {}
StageWorldEntry* StageObjFindByWord208(int32_t) { return nullptr; }

int32_t StageTargetQuery(Vec3*) { return kNoPursuer; }
void StageTargetMark27() {}
void StageTargetMark29() {}
void StageTargetMark29_30() {}

}  // namespace title
