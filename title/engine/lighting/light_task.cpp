// Moves the lights: takes those of the stage's environment, and lets all others change and fade.
#include <utility>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/lighting/light_table.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/math.h"

namespace title {
namespace {

// TakeSceneLights starts this count anew in each frame, so a light that the environment lacks
// loses a thirtieth of what is left and doesn't reach the end of the count: 1, then 0.967, then
// 0.934.
constexpr int32_t kFadeFrames = 30;

void LightTableReset() {
  const LightParams params{
      .type = kDirectionalLight, .direction = {-0.5f, 0.5f, -1}, .diffuse = {1, 1, 1, 1}, .specular = {1, 1, 1, 0}};
  for (Light& light : lights) light = {.params = params, .target = params};
  // A default LightSelection names light 0 as its first.
  lights[0].isOn = true;
}

void LightTaskInit(void*) {
  LightTableReset();
  LightSelectReset();
}

/// Lights that the environment no longer has go on, but lose a part of their colors in each frame.
void TakeSceneLights(const Environment& environment) {
  bool isListed[kSceneLights]{};
  for (const SceneLight& entry : environment.lights) {
    // A number from kSceneLights upwards, such as kNoLight, ends the list, and entries behind it
    // aren't read.
    if (entry.light >= kSceneLights) break;
    isListed[entry.light] = true;
    // With 0 frames the values hold at once, and a fade from earlier frames is called off.
    LightSetTarget(entry.light, entry.params, 0);
    LightSetActive(entry.light, true);
  }
  for (int i = 0; i < kSceneLights; ++i) {
    if (!isListed[i]) LightFade(i, false, kFadeFrames);
  }
}

/// `t`: the part of the way that is left.
void Approach(LightParams& params, const LightParams& target, float t) {
  // The type of `params` decides what is blended. The type itself and the fields of other kinds
  // stay as they are until Step copies the whole target.
  const auto approachColor = [&](Vec4 LightParams::*color) {
    params.*color = Vec4Lerp(target.*color, params.*color, t);
  };
  const auto approachVector = [&](Vec3 LightParams::*vector) {
    params.*vector = params.*vector * t + target.*vector * (1 - t);
  };
  const auto approach = [&](f32 LightParams::*value) { params.*value = params.*value * t + target.*value * (1 - t); };
  switch (params.type) {
    case kPointLight:
      approachVector(&LightParams::position);
      approach(&LightParams::attenuationStart);
      approach(&LightParams::attenuationEnd);
      break;
    case kDirectionalLight:
      approachVector(&LightParams::direction);
      approachColor(&LightParams::sky);
      approachColor(&LightParams::ambient);
      break;
    default:
      return;
  }
  approachColor(&LightParams::diffuse);
  approachColor(&LightParams::specular);
}

void Step(Light& light) {
  const int32_t frames = light.framesLeft--;
  // The shrinking divisor makes the steps equal: from 1 to 0 in 4 frames, the factors 3/4, 2/3,
  // 1/2 and 0 give 0.75, 0.5, 0.25 and 0.
  Approach(light.params, light.target, float(frames - 1) / float(frames));
  if (light.framesLeft > 0) return;
  light.params = light.target;
  if (std::exchange(light.fadesOut, false)) light.isOn = false;
}

void LightTaskUpdate(void*) {
  const Environment& environment = Task55StateGetBlock();
  TakeSceneLights(environment);
  for (Light& light : lights) {
    // A light that is off keeps its count, so its change waits until it is switched on.
    if (light.isOn && light.framesLeft > 0) Step(light);
  }
  SdclSetEntryLights(environment.shadowLight);
}

}  // namespace

void LightTaskCreate() {
  TaskSetCallbacks(TaskCreateById(TaskId::Lights, 0, TaskClass::Lights),
                   {.init = LightTaskInit, .update = LightTaskUpdate});
  LtetCreate();
}

}  // namespace title
