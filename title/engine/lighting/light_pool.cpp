/*
 * Shares a fixed set of lights among requests that must be repeated each frame. LtetWalk marks a
 * light as wanted at each place in reach; the task's update then switches lights on or off, clears
 * the marks and sorts what shines. LtetGetEntryWord reads that sorted list, so a request shows
 * only after the next update. Init takes the lights, and destroy gives them back by their tag.
 */
#include "title/engine/lighting/light_pool.h"

#include <algorithm>
#include <tuple>

#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/color.h"
#include "title/engine/math/math.h"
#include "title/engine/world/player_flight.h"

namespace title {

const Static<PoolLightKind[kPoolLightKinds]> poolLightKinds{0x8201EA80};
const Static<LightParams[kPoolLightKinds]> poolLights{0x82536F90};
const Static<LightPlace[kLightPlaces]> lightPlaces{0x8201EAA8};

namespace {

constexpr int kOwner = 3;

struct PooledLight {
  int light;
  int kind;
  int32_t fadeFrames;
  // As of the last update, so that a fade is started once and not again in each frame.
  bool isOn;
  bool isWanted;  ///< since the last update
  LightParams params;
  float weight;  ///< how bright it is at its place
};

struct Place {
  Vec3 position;
  Vector<PooledLight> lights;
  // Points into `lights`, which therefore must not grow once it has been listed.
  Vector<const PooledLight*> shining;  ///< the most important first
};
Place places[kLightPlaces];

float Luminance(const Vec4& color) { return float(ColorLuminance(color)); }

float LightWeightAt(const LightParams& light, const Vec3& position) {
  switch (light.type) {
    case kPointLight: {
      const float range = light.attenuationEnd;
      // Falls from 1 at the light to 0 at its range: 20 away with a range of 100 gives 0.8.
      const float nearness = (range - VecDistance(position, light.position)) / range;
      return std::clamp(nearness, 0.f, 1.f) * (Luminance(light.diffuse) + Luminance(light.specular));
    }
    case kDirectionalLight:
      return Luminance(light.diffuse) + Luminance(light.specular) + Luminance(light.sky);
    default:
      return 0;
  }
}

void AddLights(Place& place, int kind) {
  if (kind < 0 || kind >= kPoolLightKinds) return;
  for (int i = 0; i < poolLightKinds[kind].count; ++i) {
    const int light = LightAlloc(kOwner);
    // When no light is free, the place gets along with those it has.
    if (light == kNoLight) return;
    // Only one light of each kind fades; the others go out at once.
    place.lights.push_back({.light = light,
                            .kind = kind,
                            .fadeFrames = i == 0 ? +poolLightKinds[kind].fadeFrames : 0,
                            .params = poolLights[kind]});
  }
}

void Switch(PooledLight& light) {
  if (light.isWanted) {
    LightSetTarget(light.light, light.params, 0);
    LightSetActive(light.light, true);
  } else if (light.isOn) {
    LightFade(light.light, false, light.fadeFrames);
  }
  light.isOn = light.isWanted;
  light.isWanted = false;
}

void ListLights(Place& place) {
  place.shining.clear();
  for (PooledLight& light : place.lights) {
    // One that is fading is still on and stays in the list.
    if (!LightIsOn(light.light)) continue;
    light.weight = LightWeightAt(LightGetParams(light.light), place.position);
    place.shining.push_back(&light);
  }
  std::ranges::stable_sort(place.shining, {}, [](const PooledLight* light) {
    // A lower priority number comes first; among equals the brighter light does.
    return std::pair(+poolLightKinds[light->kind].priority, -light->weight);
  });
}

void LtetInit(void*) {
  for (int i = 0; i < kLightPlaces; ++i) {
    places[i] = {};
    // A count beyond the array's size is cut to what it holds.
    const int count = std::min<int>(lightPlaces[i].kindCount, std::size(lightPlaces[i].kinds));
    for (int k = 0; k < count; ++k) AddLights(places[i], lightPlaces[i].kinds[k]);
  }
}

void LtetUpdate(void*) {
  // Set before the lists are made, since weights depend on it.
  places[0].position = PlayerGetPosition();
  for (Place& place : places) {
    std::ranges::for_each(place.lights, Switch);
    ListLights(place);
  }
}

void LtetDestroy(void*) {
  LightFreeAllTagged(kOwner);
  for (Place& place : places) place = {};
}

/// One that nobody wants yet, or else the one farthest from the new position, if that is farther than the place itself.
PooledLight* ChooseLight(Place& place, int kind, const Vec3& position) {
  PooledLight* farthest = nullptr;
  // With the place at 0 and lights at 90 and 60, a request at 10 takes the first, which is 80
  // away. One at 70 then finds lights 60 and 10 away, both less than its 70 to the place, and gets
  // none.
  float distance = VecDistance(position, place.position);
  for (PooledLight& light : place.lights) {
    if (light.kind != kind) continue;
    if (!light.isWanted) return &light;
    const float lightDistance = VecDistance(position, light.params.position);
    if (lightDistance > distance) {
      distance = lightDistance;
      farthest = &light;
    }
  }
  return farthest;
}

}  // namespace

void LtetCreate() {
  TaskSetCallbacks(TaskCreateTagged(TaskTag("LTET"), 0, TaskClass::Stage),
                   {.init = LtetInit, .update = LtetUpdate, .destroy = LtetDestroy});
}

void LtetWalk(int kind, const Vec3& position) {
  for (int i = 0; i < kLightPlaces; ++i) {
    // The kind must be a valid index, 0 to 2.
    const float range = poolLights[kind].attenuationEnd + lightPlaces[i].extraRange;
    if (VecDistance(position, places[i].position) > range) continue;
    if (PooledLight* light = ChooseLight(places[i], kind, position)) {
      light->isWanted = true;
      light->params.position = position;
    }
  }
}

int LtetGetEntryWord(int place, int n) {
  const auto& shining = places[place].shining;
  return n >= 0 && n < std::ssize(shining) ? shining[n]->light : kNoLight;
}

void LtetSetGroupPos(int place, const Vec3& position) {
  // Place 0 is refused because each update sets it to the player.
  if (place > 0 && place < kLightPlaces) places[place].position = position;
}

}  // namespace title
