/*
 * Keeps one table of lights and the selection of those that shine. Setters only write a target and
 * a count of frames; values move towards the target when the light task steps the table, unless
 * the count is 0, which applies them at once. The table has one entry more than there are lights,
 * so that a number that is no light still has parameters to refer to. Selections are saved in a
 * small stack, which needs a pop for each push.
 */
#include "title/engine/lighting/lights.h"

#include <algorithm>
#include <span>

#include "title/engine/lighting/light_table.h"

namespace title {

Light lights[kNoLight + 1];

namespace {

// Entries 48 to 254, which are 207 lights; the spare entry at kNoLight is left out.
std::span<Light> OwnedLights() { return std::span(lights).subspan(kFirstOwnedLight, kNoLight - kFirstOwnedLight); }

constexpr LightSelection kNothing{kNoLight};

/// Callers may keep any other number for "no light".
bool IsLight(int light) { return light >= 0 && light < kNoLight; }

LightSelection selection;
LightSelection savedSelections[16];
int savedCount;

LightSelection& SavedSelection() {
  return savedSelections[std::clamp<int>(savedCount, 0, std::size(savedSelections) - 1)];
}

}  // namespace

int LightAlloc(int owner) {
  const auto owned = OwnedLights();
  const auto free = std::ranges::find(owned, false, &Light::isTaken);
  if (free == owned.end()) return kNoLight;
  free->isTaken = true;
  free->owner = int8_t(owner);
  // The light still has the parameters of whoever had it before, so a new owner has to set them.
  return int(&*free - lights);
}

void LightFree(int owner, int light) {
  if (light < kFirstOwnedLight || light >= kNoLight || lights[light].owner != owner) return;
  Light& freed = lights[light];
  freed.isOn = freed.isTaken = freed.fadesOut = false;
  freed.owner = 0;
  freed.framesLeft = 0;
}
void LightFreeAllTagged(int owner) {
  for (int light = kFirstOwnedLight; light < kNoLight; ++light) LightFree(owner, light);
}
void LightFreeUntagged() { LightFreeAllTagged(0); }

void LightSetActive(int light, bool on) {
  if (IsLight(light)) lights[light].isOn = on;
}
bool LightIsOn(int light) { return IsLight(light) && lights[light].isOn; }
// Writes through the reference for a number that is no light land in the spare entry, which such
// numbers share.
LightParams& LightGetParams(int light) { return lights[IsLight(light) ? light : kNoLight].params; }

void LightSetTarget(int light, const LightParams& params, int32_t frames) {
  if (!IsLight(light)) return;
  Light& changed = lights[light];
  changed.target = params;
  // Without this, a light wanted again during its fade would still go out at the end of the count.
  changed.fadesOut = false;
  changed.framesLeft = std::max(frames, 0);
  if (frames <= 0) changed.params = params;
}

void LightFade(int light, bool on, int32_t frames) {
  if (!IsLight(light)) return;
  Light& fading = lights[light];
  // A change that is under way stops here: the fade starts from, or leads back to, the values of
  // this moment.
  fading.target = fading.params;
  fading.fadesOut = false;
  fading.framesLeft = std::max(frames, 0);
  if (frames < 1) {
    fading.isOn = on;
  } else if (on) {
    fading.params = Darkened(fading.params);
    fading.isOn = true;
  } else {
    fading.target = Darkened(fading.target);
    fading.fadesOut = true;
  }
}

LightParams Darkened(const LightParams& light) {
  LightParams dark = light;
  dark.diffuse = {0, 0, 0, 1};
  dark.specular = dark.sky = dark.ambient = {};
  return dark;
}

void LightSelect(int light) { selection = {uint8_t(light)}; }
bool LightSelectAdd(int light) {
  const auto free = std::ranges::find(selection.extra, kNoLight);
  if (free == std::end(selection.extra)) return false;
  *free = uint8_t(light);
  return true;
}
LightSelection LightSelectGet() { return selection; }

void LightSelectPush() {
  SavedSelection() = selection;
  ++savedCount;
}
void LightSelectPushSet(int light) {
  LightSelectPush();
  LightSelect(light);
}
void LightSelectPop() {
  // After 17 pushes the count is 17, and the pops read slots 15, 15, 14 and so on, since
  // SavedSelection clamps the index.
  --savedCount;
  selection = SavedSelection();
}
void LightSelectReset() {
  selection = {};
  savedCount = 0;
  std::ranges::fill(savedSelections, kNothing);
}

}  // namespace title
