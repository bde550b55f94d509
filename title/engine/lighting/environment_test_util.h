// For tests that look at what the environment does.
#pragma once

#include "title/engine/lighting/environment_tables.h"

namespace title {

/// The environment of every mode and stage. What is changed in it holds after Task55Reset.
inline Environment& OnlyEnvironment() {
  environmentRules[0] = {kAnyMode, kOneEnvironment, &environmentPresets[0]};
  return environmentPresets[0].environment;
}

}  // namespace title
