// How the parts of an aircraft follow its controls.
#pragma once

#include "title/game/actors/actor.h"

namespace title {

/// How a kind moves its parts. What isn't an angle in degrees is a gain: by how many degrees a part turns at most.
struct ActorMotionParams {
  // Wings that sweep back with the throttle, which goes from 0 to 1 here.
  f32 slowBelow, fastAbove;
  f32 sweep;
  f32 slowAngle, fastAngle, boostAngle, restAngle;

  f32 rudder;
  f32 tailRoll, tailPitch;
  f32 brake, tailBrake;
  f32 outerFlap, innerFlap;
  f32 spoiler;
  f32 aileron;
};
static_assert(sizeof(ActorMotionParams) == 64);

/// Sets the actor's part slots as its motion wants them. For kinds whose parts move by themselves.
void ActorPoseParts(Actor& actor);

}  // namespace title
