// Aircraft with swinging wings: the player's three, and two that attack them.
#pragma once

#include <vector>

#include "sample/banks.h"

namespace sample {

enum Aircraft { kSwallow, kTern, kRaven, kHornet, kShrike };
/// The numbers of the attackers' actors.
constexpr int kHornetActor = 10, kShrikeActor = 4;

/// In the order that MakeActorKind wants.
enum AircraftModel { kBody, kWing, kGun, kFlames, kRightWing = kFlames + 2 };
enum AircraftMaterial { kMetal, kGlass, kFire };
constexpr float kWingJoint = 2;  ///< how far the wings' joints are from the middle
Bank MakeAircraft(Aircraft aircraft);

struct Engine {
  title::Vec3 nozzle;
  float radius;
};
/// What the actor of an aircraft has to know beside its models.
struct AircraftPlan {
  int bank;
  std::vector<Engine> engines;  ///< one or two
  title::Vec3 wingTip;          ///< from the joint of the left wing
  float mountPitch;             ///< degrees: missiles leave along the y of the mount
};
AircraftPlan PlanOf(Aircraft aircraft);

}  // namespace sample
