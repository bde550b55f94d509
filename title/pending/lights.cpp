/*
 * Keeps the lights in one table and lends them out by owner. LightAlloc returns an index that the
 * other calls use directly, without a range check, until LightFreeAllTagged clears the owner's
 * lights.
 */
#include "title/pipeline/lights.h"

namespace title {
namespace {

struct Light {
  LightParams params;
  u32 isOn;
  s32 owner;  ///< 0: free
};
const Static<Light[256]> lights;

}  // namespace

// The owner must not be 0, or the light still counts as free and the next call returns it again.
int LightAlloc(int owner) {
  // The search leaves out the indices below 48.
  for (int i = 48; i < kNoLight; ++i) {
    if (lights[i].owner) continue;
    lights[i].owner = owner;
    return i;
  }
  return kNoLight;
}
void LightFreeAllTagged(int owner) {
  for (Light& light : lights) {
    if (light.owner == owner) light = {};
  }
}

void LightSetActive(int light, bool on) { lights[light].isOn = on; }
// Switches at once; the last argument isn't used.
void LightFade(int light, bool on, int32_t) { lights[light].isOn = on; }
bool LightIsOn(int light) { return lights[light].isOn; }
void LightSetTarget(int light, const LightParams& params, int32_t) { lights[light].params = params; }
LightParams& LightGetParams(int light) { return lights[light].params; }

void LightSelectPushSet(int) {}
void LightSelectPop() {}

}  // namespace title
