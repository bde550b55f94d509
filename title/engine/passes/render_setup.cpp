/*
 * Builds the programs, passes and pools at start, puts the renderer into a known state, and keeps
 * the clear color and the global color in variables of its own. GfxSetGlobalColor keeps its copy
 * and the fragment constant equal. RenderPreDrawAlpha lets them differ, until RenderPostDrawAlpha
 * uploads the copy again.
 */
#include "title/engine/passes/render_setup.h"

#include "title/engine/effects/point_chains.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/fog.h"
#include "title/engine/math/color.h"
#include "title/engine/models/program_selection.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

constexpr uint32_t kColorConstant = 0;  ///< of fragment programs

Vec4 globalColor;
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
  GeomStreamBlocksAlloc();
  PointChainPoolAlloc();

  RenderSetStateDefaults();
  Task55Reset();
  RenderApplyFog();
  GfxSetGlobalColor({1, 1, 1, 1});
  // This is merely stored for later readers; the clear below uses the opaque black that
  // GfxClearColor sets.
  RenderSetClearColorRgb(0);
  GfxClearColor(0, 0, 0, 1);
  GfxClear(kGfxColor | kGfxDepth);
}

void RenderShutdown() {
  PointChainPoolFree();
  GeomStreamBlocksFree();
}

void RenderSetClearColorRgb(uint32_t color) { clearColor = ColorToFloat4(color); }
const Vec4& RenderGetClearColor() { return clearColor; }

void GfxColorPacked(uint32_t color) {
  // 0x80FF4000 is split into red 255, green 64, blue 0 and alpha 128.
  GfxColor4ub(uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), uint8_t(color >> 24));
}

void GfxSetGlobalColor(const Vec4& color) {
  globalColor = color;
  GfxSetProgramParam4f(kGfxFragmentProgram, kColorConstant, globalColor);
}
const Vec4& RenderGetGlobalColor() { return globalColor; }

void RenderApplyColorMul(const Vec4& color) {
  const auto& [red, green, blue, alpha] = globalColor;
  // The product is complete before the stored color is overwritten. Tints pile up: 0.5 applied
  // twice to white leaves 0.25.
  GfxSetGlobalColor({red * color.x, green * color.y, blue * color.z, alpha * color.w});
}

void RenderPreDrawAlpha(float alpha) {
  // globalColor itself stays untouched, which is what lets RenderPostDrawAlpha bring the old alpha
  // back.
  GfxSetProgramParam4f(kGfxFragmentProgram, kColorConstant, {globalColor.x, globalColor.y, globalColor.z, alpha});
}
void RenderPostDrawAlpha() { GfxSetGlobalColor(globalColor); }

}  // namespace title
