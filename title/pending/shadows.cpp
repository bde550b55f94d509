#include "title/stageobjects/manager.h"
#include "title/stageobjects/point_chains.h"
#include "title/stageobjects/sdcl_shadow.h"

namespace title {

void PointChainPoolAlloc() {}
void PointChainPoolFree() {}

void SdclRecordCreate() {}
void SdclDestroy() {}
void SdclSetEntryLights(int) {}

uint8_t SdclGetMode() { return 255; }
void SdclBindShadowEntry(uint8_t) {}
void SdclPrepareFrame() {}
bool SdclBeginShadowMap(int) { return false; }
void SdclEndShadowMap(int) {}
void SdclBindShadowsForScene() {}
void SdclUnbindShadows() {}
void SdclProjectorBind() {}
void SdclProjectorUnbind() {}

}  // namespace title
