/*
 * Makes no shadows: setup, state, binding and projector calls do nothing, and SdclBeginShadowMap
 * returns false for every index.
 */
#include "title/stageobjects/sdcl_shadow.h"

namespace title {

void SdclCreate(uint32_t) {}
void SdclRecordCreate() {}
void SdclDestroy() {}
void SdclSetEntryLights(int) {}
void SdclSetEntryWords(uint32_t) {}
void SdclPushState(int, const Vec3&) {}
void SdclPopState() {}
void SdclPushMode(int) {}
void SdclSetEnable(bool) {}
void SdclSelectEntry(int) {}
void SdclSetLevel(float) {}

// Fixed at 255, the largest value the type holds, whatever was passed to SdclPushMode.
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
