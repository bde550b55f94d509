// Turns one environment into another.
#pragma once

#include "title/engine/lighting/environment.h"

namespace title {

/// The lights, the fog and the shadows at `t` between two environments. What can't be blended is that of `b`; the sky
/// and the projected texture stay as they are.
void EnvironmentBlend(Environment& result, const Environment& a, const Environment& b, float t);
void SceneToneBlend(SceneTone& result, const SceneTone& a, const SceneTone& b, float t);

}  // namespace title
