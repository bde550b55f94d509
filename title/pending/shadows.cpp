#include "title/stageobjects/manager.h"
#include "title/stageobjects/sdcl_shadow.h"

namespace title {

int32_t StageObjGetActiveSetId() { return -1; }

uint8_t SdclGetMode() { return 255; }
void SdclBindShadowEntry(uint8_t) {}

}  // namespace title
