/*
 * Keeps stage objects and their shadows out of the picture: no set is active, and binding, pushing
 * or popping state has no effect.
 */
#include "title/stageobjects/manager.h"
#include "title/stageobjects/markers.h"
#include "title/stageobjects/point_chains.h"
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

void PointChainPoolAlloc() {}
void PointChainPoolFree() {}

void SdclRecordCreate() {}
void SdclDestroy() {}
void SdclSetEntryLights(int) {}

// The same value in each frame, as no call here changes the mode.
uint8_t SdclGetMode() { return 255; }
void SdclBindShadowEntry(uint8_t) {}
void SdclPrepareFrame() {}
// False for any map, so a caller that heeds it draws none.
bool SdclBeginShadowMap(int) { return false; }
void SdclEndShadowMap(int) {}
void SdclBindShadowsForScene() {}
void SdclUnbindShadows() {}
void SdclProjectorBind() {}
void SdclProjectorUnbind() {}

}  // namespace title
