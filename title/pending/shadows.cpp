#include "title/stageobjects/sdcl_shadow.h"

namespace title {

void SdclRecordCreate() {}
void SdclDestroy() {}
void SdclSetEntryLights(int) {}
void SdclSetEntryWords(uint32_t) {}
void SdclPushState(int, const Vec3&) {}
void SdclPopState() {}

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
