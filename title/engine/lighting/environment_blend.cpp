/*
 * Mixes two environments into a third by a share `t`, where 0 is the first and 1 the second.
 * Lights are paired by their number, while fog and levels are interpolated and switches are taken
 * from the second at once. The result must be a separate object, since it is written while both
 * sources are still being read.
 */
#include "title/engine/lighting/environment_blend.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/math/math.h"

namespace title {
namespace {

// Stops before kNoLight, or takes the whole array if that is absent.
std::span<const SceneLight> Lights(const Environment& environment) {
  const auto end =
      std::ranges::find(environment.lights, kNoLight, [](const SceneLight& light) { return +light.light; });
  return {environment.lights, end};
}
const SceneLight* Find(const Environment& environment, uint32_t light) {
  const auto lights = Lights(environment);
  const auto found = std::ranges::find(lights, light, [](const SceneLight& candidate) { return +candidate.light; });
  return found == lights.end() ? nullptr : &*found;
}

/// A light without its colors.
LightParams Darken(LightParams light) {
  light.diffuse = light.specular = light.sky = light.ambient = {};
  return light;
}

/// Lights that only one of them has fade in or out.
void BlendLights(Environment& result, const Environment& a, const Environment& b, float t) {
  size_t count = 0;
  const auto add = [&](uint32_t index, const LightParams& from, const LightParams& to) {
    // Keeps one slot for kNoLight: of 29 slots, 28 can hold lights, and further ones are dropped.
    if (count + 1 == std::size(result.lights)) return;
    SceneLight& light = result.lights[count++];
    light = {index, from};
    LightBlend(light.params, from, to, t);
  };
  for (const SceneLight& light : Lights(a)) {
    // Left for the end, as the shadow light has to be the last of the list.
    if (light.light == kShadowLight) continue;
    const SceneLight* next = Find(b, light.light);
    add(light.light, light.params, next ? next->params : Darken(light.params));
  }
  for (const SceneLight& light : Lights(b)) {
    if (light.light != kShadowLight && !Find(a, light.light)) add(light.light, Darken(light.params), light.params);
  }
  const SceneLight* from = Find(a, kShadowLight);
  const SceneLight* to = Find(b, kShadowLight);
  // If only one side has a shadow light, it is blended with itself and so doesn't fade.
  if (from || to) add(kShadowLight, (from ? from : to)->params, (to ? to : from)->params);
  result.lights[count].light = kNoLight;
}

// From 1 to 3 with `t` at 0.25 gives 1.5.
float Lerp(float a, float b, float t) { return a + (b - a) * t; }

}  // namespace

void SceneToneBlend(SceneTone& result, const SceneTone& a, const SceneTone& b, float t) {
  // What isn't blended below, such as glare and flashes, comes from `b` at once.
  result = b;
  // These levels are mixed only when both tones are adaptive or both fixed; otherwise those of `b`
  // hold from the start.
  if (a.isAdaptive == +b.isAdaptive) {
    for (const auto value : {&SceneTone::targetLuminance, &SceneTone::measureWeight, &SceneTone::lowestLevel,
                             &SceneTone::highestLevel, &SceneTone::fixedLevel}) {
      result.*value = Lerp(a.*value, b.*value, t);
    }
  }
  result.luminanceScale = Lerp(a.luminanceScale, b.luminanceScale, t);
  for (size_t i = 0; i < std::size(a.targets); ++i) result.targets[i] = Lerp(a.targets[i], b.targets[i], t);
}

// Fields that aren't written here, such as the sky, the tone and the fog's mode, stay as they were
// in `result`.
void EnvironmentBlend(Environment& result, const Environment& a, const Environment& b, float t) {
  BlendLights(result, a, b, t);
  result.fogColor = Vec4Lerp(a.fogColor, b.fogColor, t);
  for (const auto value :
       {&Environment::fogStart, &Environment::fogEnd, &Environment::fogDensity, &Environment::glowLevel}) {
    result.*value = Lerp(a.*value, b.*value, t);
  }
  result.shadowLight = b.shadowLight;
  std::ranges::copy(b.colorParams, result.colorParams);
  result.shadowBlurPasses = b.shadowBlurPasses;
  result.shadowBlur = b.shadowBlur;
  result.hasScenePass = b.hasScenePass;
  result.constantsRow = b.constantsRow;
}

}  // namespace title
