#include "title/stageobjects/manager.h"
#include "title/stageobjects/markers.h"
#include "title/stageobjects/sdcl_shadow.h"

namespace title {

void StageObjMgrCreate(uint32_t) {}
int32_t StageObjGetActiveSetId() { return -1; }
bool StageObjGetStatusByte() { return true; }

void Task9Create(uint32_t) {}

void SdclSetEntryWords(uint32_t) {}
void SdclPushState(int, const Vec3&) {}
void SdclPopState() {}

void StageObjStopSet() {}

}  // namespace title
