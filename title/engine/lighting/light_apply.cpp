// Gives selected lights to the renderer: a directional one with the light of sky and ground, and two point lights.
#include "title/engine/lighting/lights.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

/// Constants of vertex programs. The point lights have one each of the latter two, in a row.
enum LightConstant : uint32_t {
  kLightDirection = 1,
  kSkyLight = 4,
  kGroundLight = 5,
  kPointPositions = 6,
  kPointFalloffs = 8,
};
constexpr uint32_t kFragmentLightDirection = 2;

Vec4 WithZero(const Vec3& v) { return {v.x, v.y, v.z, 0}; }
Vec4 WithoutAlpha(const Vec4& color) { return {color.x, color.y, color.z, 0}; }

void SetVertexConstant(uint32_t index, const Vec4& value) { GfxSetProgramParam4f(kGfxVertexProgram, index, value); }

void ApplyDirectionalLight(const LightParams& light) {
  const Vec4 direction = WithZero(Vec3Normalize(light.direction));
  SetVertexConstant(kLightDirection, direction);
  GfxSetProgramParam4f(kGfxFragmentProgram, kFragmentLightDirection, direction);
  GfxLightfv(kGfxLight0, kGfxPosition, direction);
  GfxLightfv(kGfxLight0, kGfxDiffuse, light.diffuse);
  GfxLightfv(kGfxLight0, kGfxSpecular, light.specular);
  GfxLightfv(kGfxLight0, kGfxAmbient, light.ambient);

  // Programs add so much of the first as a surface looks up, from -1 to 1.
  const Vec4 difference = WithoutAlpha((light.sky - light.ambient) * 0.5f);
  SetVertexConstant(kSkyLight, difference);
  SetVertexConstant(kGroundLight, WithoutAlpha(light.ambient + difference));
}

void ApplyPointLight(uint32_t number, int index) {
  const LightParams& light = LightGetParams(index);
  if (light.type != kPointLight || !LightIsOn(index)) return SetVertexConstant(kPointFalloffs + number, {});
  SetVertexConstant(kPointPositions + number, WithZero(light.position));
  GfxLightfv(kGfxLight0 + 1 + number, kGfxDiffuse, light.diffuse);
  GfxLightfv(kGfxLight0 + 1 + number, kGfxSpecular, light.specular);
  const float end = light.attenuationEnd, range = end - light.attenuationStart;
  SetVertexConstant(kPointFalloffs + number, {1, -1 / range, end / range, 0});
}

}  // namespace

void LightApplySelection(const LightSelection& selection) {
  const LightParams& first = LightGetParams(selection.first);
  if (first.type == kDirectionalLight) ApplyDirectionalLight(first);
  for (uint32_t i = 0; i < std::size(selection.extra); ++i) ApplyPointLight(i, selection.extra[i]);
}

}  // namespace title
