/*
 * Draws the queued scenes and 2D layers as a fixed row of passes, each of which can be switched
 * off. Shadow maps and the mirror come first because the main view reads them. ClearScene() binds
 * the scene's record, and the backdrop and main view then draw into it without binding one
 * themselves. MeasureExposure() leaves that record before the screen effects and the elements over
 * the scene.
 */
#include "title/engine/frame/render_passes.h"

#include <algorithm>

#include "title/engine/frame/render_setup.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/fog.h"
#include "title/engine/lighting/projector.h"
#include "title/engine/lighting/shadow_maps.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"
#include "title/engine/screen_effects/exposure.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

const Constant<float> kMirrorAlpha{0x82024F3C, 0.125f};

constexpr uint32_t kMirrorUnit = kGfxTexture0 + 6;

bool isEnabled[kFramePassCount];

void DrawShadowMaps() {
  SdclPrepareFrame();
  for (int map = 0; map < 3; ++map) {
    // A map that doesn't begin is skipped whole, its end included.
    if (!SdclBeginShadowMap(map)) continue;
    RenderApplyFog();
    RenderDrawQueuedScene(kSceneShadowMap0 + map);
    GfxProgramsDisable();
    SdclEndShadowMap(map);
  }
}

/// From now on the record is drawn to, except for its alpha.
void BeginPicture(RenderPassRecord* record, float alpha) {
  const Vec4& color = RenderGetClearColor();
  RenderBindTargetRecord(record);
  GfxClearColor(color.x, color.y, color.z, alpha);
  // Clearing obeys the mask, so alpha has to be open for it. Afterwards it stays closed, also for
  // the passes that follow.
  GfxColorMask(true, true, true, true);
  GfxClear(kGfxColor | kGfxDepth | kGfxStencil);
  GfxColorMask(true, true, true, false);
}

void BrmvScenePass() {
  if (!Task55StateGetBlock().hasScenePass) return;
  BeginPicture(RenderPassGet(kMirrorRecord), kMirrorAlpha);
  // A mirrored view turns the winding of triangles round, so front faces are clockwise until the
  // pass ends.
  GfxFrontFace(kGfxClockwise);
  RenderApplyFog();
  ViewApply(kMirrorView);
  SdclProjectorBind();
  for (const RenderScene scene : {kSceneSky, kSceneMirrored}) RenderDrawQueuedScene(scene);
  GfxProgramsDisable();
  SdclProjectorUnbind();
  GfxFrontFace(kGfxCounterClockwise);
  RenderBindTargetRecord(nullptr);
}

void ClearScene() { BeginPicture(RenderPassGet(kSceneRecord), RenderGetClearColor().w); }

void BindMirror(const RenderPassRecord& mirror) {
  // The mirror has a unit of its own. Unit 0 is made active again so that later texture calls
  // don't change the mirror's.
  GfxActiveTexture(kMirrorUnit);
  GfxBindTexture(mirror.target, mirror.id);
  GfxTexParameter(mirror.target, kGfxTextureWrapS, kGfxClampToEdge);
  GfxTexParameter(mirror.target, kGfxTextureWrapT, kGfxClampToEdge);
  GfxTexParameter(mirror.target, kGfxTextureMagFilter, kGfxLinear);
  GfxTexParameter(mirror.target, kGfxTextureMinFilter, kGfxLinear);
  GfxActiveTexture(kGfxTexture0);
}
void UnbindMirror(const RenderPassRecord& mirror) {
  // The mirror is drawn to again in the next frame and mustn't still be bound as a texture then.
  GfxActiveTexture(kMirrorUnit);
  GfxBindTexture(mirror.target, 0);
  GfxActiveTexture(kGfxTexture0);
}

void BrmvMainViewPass() {
  GfxFrontFace(kGfxCounterClockwise);
  RenderApplyFog();
  RenderPassCaptureReset();
  ViewApply(kMainView);
  const RenderPassRecord& mirror = *RenderPassGet(kMirrorRecord);
  BindMirror(mirror);
  SdclBindShadowsForScene();
  SdclProjectorBind();
  // The sky comes first and the blended scenes after the solid one, which has to be there already
  // to show through them.
  for (const RenderScene scene : {kSceneSky, kSceneMain, kSceneAlpha, kSceneFlares}) RenderDrawQueuedScene(scene);
  GfxProgramsDisable();
  SdclProjectorUnbind();
  SdclUnbindShadows();
  UnbindMirror(mirror);
}

void MeasureExposure() {
  RenderBindTargetRecord(nullptr);
  ExposureMeasureDraw();
}

/// Draws by pixels, blended.
void DrawFlat(void (*draw)()) {
  // These are switched on again afterwards whatever they were before, so the passes rely on all
  // four being on and blending being off in between.
  constexpr GfxCapability kSceneState[] = {kGfxLighting, kGfxFog, kGfxDepthTest, kGfxCullFace};
  ViewApply(kScreenView);
  std::ranges::for_each(kSceneState, GfxDisable);
  GfxEnable(kGfxBlend);
  draw();
  GfxDisable(kGfxBlend);
  std::ranges::for_each(kSceneState, GfxEnable);
}

}  // namespace

void BrmvPassesReset() {
  std::ranges::fill(isEnabled, true);
  SdclRecordCreate();
}
void BrmvPassesShutdown() { SdclDestroy(); }

// `pass` is used as an index unchecked and must be below kFramePassCount.
void BrmvSetFlag(int pass, bool on) { isEnabled[pass] = on; }

void BrmvDrawPasses() {
  if (isEnabled[kShadowPass]) DrawShadowMaps();
  if (isEnabled[kMirrorPass]) BrmvScenePass();
  // This also binds the scene's record, so switching it off changes where the next passes draw.
  if (isEnabled[kClearPass]) ClearScene();
  // Without the depth test no depth is written either, so the scene covers the backdrop wherever
  // it draws.
  if (isEnabled[kBackdropPass]) DrawFlat([] { Draw2DDrawLayers(Draw2DStage::BehindScene); });
  if (isEnabled[kScenePass]) BrmvMainViewPass();
  if (isEnabled[kExposurePass]) MeasureExposure();
  if (isEnabled[kScreenFxPass]) DrawFlat(ScreenFxDrawScene);
  if (isEnabled[kElementsPass]) DrawFlat([] { Draw2DDrawLayers(Draw2DStage::OverScene); });
}

}  // namespace title
