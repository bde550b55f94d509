// A kind of actors with all that one can have: an aircraft with swinging wings, a mount that turns and a part that
// changes its model. The title's tests use it too.
#pragma once

#include <algorithm>

#include "title/game/actors/actor_motion.h"
#include "title/game/actors/actor_places.h"

namespace sample {

constexpr title::ActorMotionParams kAircraftMotion{
    .slowBelow = 0.3f,
    .fastAbove = 0.7f,
    .sweep = 1,
    .slowAngle = 0,
    .fastAngle = 35,
    .boostAngle = 50,
    .restAngle = 15,
    .rudder = 20,
    .tailRoll = 10,
    .tailPitch = 20,
    .brake = 60,
    .tailBrake = 60,
    .outerFlap = 15,
    .innerFlap = 15,
    .spoiler = 40,
    .aileron = 20,
};

/// The records of one kind. They point to each other, so they stay where they are.
struct ActorKind {
  title::ActorMotionParams motion;
  title::ActorModelNode nodes[7], farNodes[2];
  title::s32 frameModels[2];
  title::ModelFrameSet frames;
  title::ModelLevelSet models;
  title::ActorLaunchPoint launchPoints[3];
  title::LaunchDesc launch;
  title::SpinPivot pivots[2];
  title::TrailPoint trails[3];
  title::ActorEmitterPoint emitters[3];
  title::EffectPoint lights[4];
  title::ActorParamBlock lists[2];  ///< the second one holds for some variants
};

/// Its models are numbered from `body` on: the body, a wing, the mount, and two that take turns.
inline title::ActorKindEntry MakeActorKind(ActorKind& kind, int32_t body) {
  using namespace title;
  const int32_t wing = body + 1, mount = body + 2, flame = body + 3;
  constexpr int32_t kEnd = -1;
  constexpr Vec3 kNone{0, 0, 0};
  constexpr Vec3 kLeft{-2, 0, 0}, kRight{2, 0, 0}, kTop{0, 1, 0}, kTail{0, 0, 4}, kNose{0, 0, -4};
  constexpr Vec3 kLeftTip{-5, 0, 1}, kRightTip{5, 0, 1};

  kind.motion = kAircraftMotion;
  kind.frameModels[0] = flame;
  kind.frameModels[1] = flame + 1;
  kind.frames = {2, kind.frameModels};
  std::ranges::copy(std::initializer_list<ActorModelNode>{{body, kPartBounds, 0},
                                                          {wing, kPartLeftWing, 1, kLeft},
                                                          {wing, kPartRightWing, 1, kRight, {0, 0, 180}},
                                                          {mount, kPartMount, 1, kTop},
                                                          {flame, kPartAnimated, 2, kTail, kNone, &kind.frames},
                                                          {kEnd}},
                    kind.nodes);
  std::ranges::copy(std::initializer_list<ActorModelNode>{{body, kPartBounds, 1}, {kEnd}}, kind.farNodes);
  kind.models = {.levelFlags = 1, .farThreshold = 8, .nearThreshold = 40};
  kind.models.levels[0] = kind.models.levels[1] = kind.nodes;
  for (int level = 2; level < kActorLevelCount; ++level) kind.models.levels[level] = kind.farNodes;

  std::ranges::copy(std::initializer_list<ActorLaunchPoint>{{0, kNose, 1}, {0, kTop, 1}, {kEnd}}, kind.launchPoints);
  kind.launch = {kind.launchPoints, kind.launchPoints, kind.launchPoints};
  std::ranges::copy(std::initializer_list<SpinPivot>{{kPartRotatesY, kLeft}, {kPartRotatesY, kRight}}, kind.pivots);
  std::ranges::copy(std::initializer_list<TrailPoint>{{0, kLeftTip}, {0, kRightTip}, {kEnd}}, kind.trails);
  std::ranges::copy(std::initializer_list<ActorEmitterPoint>{{kEmitterExhaust | kEmitterEffect, kTail, {1, 1, 1}},
                                                             {kEmitterExhaust | kEmitterOtherEffect, kTail, {1, 1, 1}},
                                                             {kEnd}},
                    kind.emitters);
  std::ranges::copy(std::initializer_list<EffectPoint>{{kPointOnLeftWing, 0, kLeftTip, {-1, 0, 0}},
                                                       {kPointOnRightWing, 0, kRightTip, {1, 0, 0}, 2},
                                                       {2, 1, kTail, {0, 0, 1}, 1, 1},
                                                       {kEnd}},
                    kind.lights);
  kind.lists[0] = kind.lists[1] = {kind.pivots, kind.trails, kind.emitters, kind.lights};
  return {&kind.motion, &kind.models, nullptr, &kind.launch, kind.lists};
}

}  // namespace sample
