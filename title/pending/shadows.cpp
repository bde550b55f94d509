#include "title/stageobjects/sdcl_shadow.h"

namespace title {

uint8_t SdclGetMode() { return 255; }
void SdclBindShadowEntry(uint8_t) {}

}  // namespace title
