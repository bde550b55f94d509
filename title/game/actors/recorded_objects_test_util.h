// Effects and other objects that take the place of those of the scene in all tests of this program. They only remember
// what they are told.
#pragma once

#include <any>
#include <map>
#include <string>
#include <vector>

#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/quads.h"

namespace title::recorded {

/// An object as its maker wants it now.
struct Shown {
  std::string name;
  EffectParams params;     ///< of effects, bundles, and what flies away
  Vec3 drift{};            ///< of effects
  bool isStopped = false;  ///< an effect that is to die out
  std::any model;          ///< the params of what shows a model
  Fn<void(void*)> ended;
  void* argument = nullptr;
};
extern std::map<DisplayObject*, Shown> shown;

extern std::vector<Shown> flashes, flying;  // what nobody keeps
extern std::vector<FacingBeam> beams;
extern std::vector<std::pair<int, Vec3>> lights;

// What the makers of objects ask for.
extern bool isSceneRunning;
extern uint32_t environment;
extern float timeScale;
constexpr Vec3 kStagePoint{0.5f, 0, 7};  ///< every one

/// Forgets all that isn't an object.
void Reset();

}  // namespace title::recorded
