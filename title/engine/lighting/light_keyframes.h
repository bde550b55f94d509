// Lights that change in the course of a stage.
#pragma once

#include "title/engine/lighting/lights.h"

namespace title {

struct LightKey {
  u32 light;  ///< kNoLight ends the list
  f32 time;
};
struct LightTrack {
  u32 source;  ///< kNoLight ends the list
  Ptr<const LightKey> keys;
};
struct StageTracks {
  s32 stage;
  Ptr<const LightTrack> tracks;
};
extern const Static<StageTracks[2]> stageTracks;

/// Gives the light the parameters that `source` has at a time of the stage. Returns the light that it now equals, or
/// itself when it is between two.
int LightBlendForStage(int light, int source, float time);

/// Direction and colors between two lights. Its other parameters stay.
void LightBlend(LightParams& light, const LightParams& from, const LightParams& to, float t);

}  // namespace title
