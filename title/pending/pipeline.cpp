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
#include "title/pipeline/display_cues.h"
#include "title/pipeline/input_snapshot.h"
#include "title/pipeline/pause.h"
#include "title/pipeline/program_switches.h"
#include "title/pipeline/render_queue.h"

namespace title {

void InputSnapshotReset() {}
void InputSnapshotFrame() {}
int32_t InputSnapshotGetOwner() { return 0; }
int32_t InputSnapshotClaim(int32_t) { return 0; }

void DisplayCueTaskCreate() {}
void DisplayCueStart(int32_t, int32_t) {}
void DisplayCueStartKind2(int32_t, int32_t) {}
void DisplayCueSuppressBlink(bool) {}
void DisplayCueSetFlags(uint32_t) {}

}  // namespace title
