#include "title/pipeline/exposure.h"
#include "title/pipeline/screen_copies.h"
#include "title/pipeline/screen_fx.h"

namespace title {

void ScreenFxTaskCreate() {}
void ScreenFxPackageLoadStart() {}
bool ScreenFxPackagePoll() { return true; }
void ScreenFxDrawScene() { RenderPassDrawScreenCopy(); }
void ScreenFxFade(uint32_t, uint32_t, int32_t, int32_t) {}

void ExposureTaskCreate() {}
void ExposureMeasureDraw() {}

}  // namespace title
