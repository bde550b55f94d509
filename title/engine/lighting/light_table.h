// The records of the lights.
#pragma once

#include <cstdint>

#include "title/engine/lighting/lights.h"

namespace title {

struct Light {
  bool isOn = false;
  bool isTaken = false;
  bool fadesOut = false;  ///< goes out when it has changed
  int8_t owner = 0;
  LightParams params, target;
  int32_t framesLeft = 0;  ///< until `params` are those of `target`
};

/// The environment's lights come first, and those for owners last.
constexpr int kSceneLights = 28, kFirstOwnedLight = 48;
extern Light lights[kNoLight + 1];

/// Without its colors.
LightParams Darkened(const LightParams& light);

void LightSelectReset();

}  // namespace title
