// Lights that change in the course of a stage.
#pragma once

#include "title/pipeline/lights.h"

namespace title {

/// Gives the light the parameters that `source` has at a time of the stage. Returns the light that it now equals, or
/// itself when it is between two.
int LightBlendForStage(int light, int source, float time);

/// Direction and colours between two lights. Its other parameters stay.
void LightBlend(LightParams& light, const LightParams& from, const LightParams& to, float t);

}  // namespace title
