/*
 * Brings the renderer to a known state before the first frame and frees its pools at the end.
 * RenderBootSetup first builds what drawing needs, then sets the graphics state, fog and global
 * color, and clears color and depth once. The clear color kept here is only stored and handed out;
 * whoever clears the scene has to fetch it.
 */
#include "title/engine/frame/render_setup.h"

#include "title/engine/effects/point_chains.h"
#include "title/engine/effects/screen_copy.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/fog.h"
#include "title/engine/math/color.h"
#include "title/engine/models/program_selection.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

Vec4 clearColor;

void RenderSetStateDefaults() {
  GfxClearDepth(1);
  GfxClearStencil(0);
  GfxColorMask(true, true, true, true);
  GfxEnable(kGfxDepthTest);
  GfxDisable(kGfxDither);
  GfxShadeModel(kGfxSmooth);
  GfxPolygonMode(kGfxFrontAndBack, kGfxFillSolid);
  GfxEnable(kGfxCullFace);
  GfxCullFace(kGfxBack);
  GfxFrontFace(kGfxCounterClockwise);
  GfxDisable(kGfxBlend);
  // Takes effect once something turns blending on: color is mixed by source alpha, while the
  // factors zero and one keep the target's alpha as it was.
  GfxBlendFuncSeparate(kGfxSourceAlpha, kGfxInverseSourceAlpha, kGfxZero, kGfxOne);
  GfxEnable(kGfxLight0);
  GfxEnable(kGfxLighting);
  GfxDisable(kGfxFog);
  for (uint32_t constant = 10; constant < 14; ++constant) GfxSetProgramParam4f(kGfxVertexProgram, constant, {});
}

}  // namespace

void RenderBootSetup() {
  ProgramSelectReset();
  ResourceSetsBuild();
  RenderPassesSetup();
  GeomStreamProgramsCreate();
  ScreenCopyProgramsCreate();
  GeomStreamBlocksAlloc();
  PointChainPoolAlloc();

  RenderSetStateDefaults();
  Task55Reset();
  RenderApplyFog();
  GfxSetGlobalColor({1, 1, 1, 1});
  RenderSetClearColorRgb(0);
  // Set directly, with alpha 1, and not from the stored color.
  GfxClearColor(0, 0, 0, 1);
  GfxClear(kGfxColor | kGfxDepth);
}

void RenderShutdown() {
  PointChainPoolFree();
  GeomStreamBlocksFree();
}

void RenderSetClearColorRgb(uint32_t color) { clearColor = ColorToFloat4(color); }
const Vec4& RenderGetClearColor() { return clearColor; }

}  // namespace title
