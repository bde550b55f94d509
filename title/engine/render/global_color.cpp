/*
 * Keeps the shared color and sends it to a fragment program constant when it is set.
 * RenderPreDrawAlpha sends its alpha without storing it, so RenderPostDrawAlpha only has to send
 * the stored color again.
 */
#include "title/engine/render/global_color.h"

#include "title/engine/render/gfx.h"

namespace title {
namespace {

constexpr uint32_t kColorConstant = 0;  ///< of fragment programs

Vec4 globalColor;

}  // namespace

void GfxSetGlobalColor(const Vec4& color) {
  globalColor = color;
  GfxSetProgramParam4f(kGfxFragmentProgram, kColorConstant, globalColor);
}
const Vec4& RenderGetGlobalColor() { return globalColor; }

void RenderApplyColorMul(const Vec4& color) {
  const auto& [red, green, blue, alpha] = globalColor;
  // The product is complete before `globalColor`, which the names above refer to, is overwritten.
  GfxSetGlobalColor({red * color.x, green * color.y, blue * color.z, alpha * color.w});
}

void RenderPreDrawAlpha(float alpha) {
  GfxSetProgramParam4f(kGfxFragmentProgram, kColorConstant, {globalColor.x, globalColor.y, globalColor.z, alpha});
}
void RenderPostDrawAlpha() { GfxSetGlobalColor(globalColor); }

void GfxColorPacked(uint32_t color) {
  GfxColor4ub(uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), uint8_t(color >> 24));
}

}  // namespace title
