#include "title/core/application.h"
#include "title/pipeline/display_cues.h"
#include "title/pipeline/exposure.h"
#include "title/pipeline/frame_draw.h"
#include "title/pipeline/geometry_streams.h"
#include "title/pipeline/input_snapshot.h"
#include "title/pipeline/lights.h"
#include "title/pipeline/pause.h"
#include "title/pipeline/program_switches.h"
#include "title/pipeline/render_pass.h"
#include "title/pipeline/render_setup.h"
#include "title/pipeline/screen_fx.h"
#include "title/render/gfx.h"
#include "title/stagestate/view.h"
#include "title/tasks/display.h"
#include "title/tasks/game_start.h"
#include "title/tasks/task_manager.h"
#include "title/transform/draw2d_layers.h"

namespace title {

bool PauseIsActive() { return false; }
bool PauseSecondIsActive() { return false; }

void PauseStateInit() {}
void PauseTaskCreate() {}

void RenderBootSetup() {}
void RenderSetClearColorRgb(uint32_t) {}
void GfxColorPacked(uint32_t color) {
  GfxColor4ub(uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), uint8_t(color >> 24));
}

RenderPassRecord* RenderPassGet(int) { return nullptr; }
void RenderBindTargetRecord(RenderPassRecord*) {}
RenderPassRecord* RenderGetTargetRecord() { return nullptr; }
bool RenderPushTargetRecord(RenderPassRecord*) { return true; }
bool RenderPopTargetRecord() { return true; }
void RenderPassComposite(RenderPassRecord*) {}
void RenderPassCaptureReset() {}
void RenderPassCaptureScreen() {}
void RenderPassDrawScreenCopy() {}

void RenderInstallAppHooks() {
  AppSetDrawHook([] {
    GfxClear(kGfxColor | kGfxDepth | kGfxStencil);
    TaskDrawFrame();
    GfxMatrixMode(kGfxProjection);
    GfxLoadIdentity();
    GfxOrtho2D(0, DisplayGetWidth(), DisplayGetHeight(), 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
    Draw2DDrawLayers(Draw2DStage::BehindScene);
    Draw2DDrawLayers(Draw2DStage::OverScene);
  });
  AppSetFrameHook(GameFrameHook);
}
void RenderShutdown() {}

void InputSnapshotReset() {}
void InputSnapshotFrame() {}
int32_t InputSnapshotGetOwner() { return 0; }
int32_t InputSnapshotClaim(int32_t) { return 0; }

void ScreenFxTaskCreate() {}
void ScreenFxPackageLoadStart() {}
bool ScreenFxPackagePoll() { return true; }
void LightTaskCreate() {}
void ExposureTaskCreate() {}

void RenderPreDrawAlpha(float alpha) { GfxSetProgramParam4f(kGfxFragmentProgram, 0, {1, 1, 1, alpha}); }
void RenderPostDrawAlpha() { RenderPreDrawAlpha(1); }
const Matrix& RenderGetFrameViewMatrix() { return ViewGetViewMatrix(); }

LightSelection LightSelectGet() { return {}; }
void LightApplySelection(const LightSelection&) {}

void GfxSlotSetWord(int, int32_t) {}
void GfxSlotSetLocked(int, int32_t) {}
void GfxSlotSetUnlocked(int, int32_t) {}
void GfxSlotsReset() {}
void GfxProgramsDisable() {
  GfxDisable(kGfxVertexProgram);
  GfxDisable(kGfxFragmentProgram);
}

Static<u16[1000]> streamIndices;
int32_t streamIndexCount = 0;
std::span<u16> GeomStreamIndexPtr() { return std::span<u16>(streamIndices).subspan(streamIndexCount); }
void GeomStreamIndexAdvance(int32_t count) { streamIndexCount += count; }
void GeomStreamDraw(const GeomStreamBatch&, const GeomStreamBatch*, const GeomStreamBatch*) {}

void DisplayCueTaskCreate() {}
void DisplayCueStart(int32_t, int32_t) {}
void DisplayCueSuppressBlink(bool) {}

}  // namespace title
