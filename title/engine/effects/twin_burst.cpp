// Smoke and sparks that come out in thrusts.
#include <algorithm>
#include <vector>

#include "title/engine/effects/burst.h"

namespace title {
namespace {

constexpr BurstEffect kSmoke = kFan, kSparks = kFront;
constexpr size_t kMostParts = 12;

struct TwinBurst : Burst {
  s32 nextSmoke, nextSparks;
};

// One part for each of the thrust's count, held between 0 and 12: -3 gives none, 20 gives 12.
// Without directions a part keeps its default one.
std::vector<EffectParams> PartsOf(const TwinBurst& burst, const Thrust& thrust, bool haveDirections) {
  const auto scatter = [](Vec3 vector, const Range& factors) {
    // Each axis draws its own factor, so a direction can turn as well as change its length; a
    // component of 0 stays 0.
    for (int axis = 0; axis < 3; ++axis) vector[axis] *= RandomIn(factors);
    return vector;
  };
  std::vector<EffectParams> parts(std::clamp<size_t>(std::max(+thrust.count, 0), 0, kMostParts));
  for (EffectParams& part : parts) {
    part.position = scatter(burst.position, thrust.placeFactors);
    if (haveDirections) part.direction = scatter(burst.direction, thrust.directionFactors);
    const float height = RandomIn(thrust.sizes), width = RandomIn(thrust.sizes);
    part.pair = Vec2{width, height};
  }
  return parts;
}

// Lets out thrust 0 of both lists at once, whatever its time, so the updates go on from 1.
bool SpawnInitTwinEffects(TwinBurst* burst) {
  burst->flags |= kObjectEndsWhenFinished;
  const auto& params = SpawnParamsOf<TwinBurstParams>(*burst);
  const auto show = [&](BurstEffect part, EffectKind effect, const Thrust& thrust, bool haveDirections) {
    const std::vector<EffectParams> parts = PartsOf(*burst, thrust, haveDirections);
    if (!parts.empty()) burst->effects[part] = EffectCreateMulti(effect, kNoObjectList, parts);
  };
  show(kSmoke, kEffectPlasmaRing, *params.smoke, true);
  show(kSparks, kEffectPlasmaSparks, *params.sparks, false);
  burst->nextSmoke = burst->nextSparks = 1;
  return true;
}

void SpawnUpdateTwinEffects(TwinBurst* burst) {
  if (burst->HasFinished()) return;
  const Vec3 drift = burst->Drift();
  // The burst moves before it feeds, so that new parts start from its new place; at time 0 it
  // stays where it was put.
  if (burst->time > 0) burst->position += drift;
  const auto& params = SpawnParamsOf<TwinBurstParams>(*burst);
  const auto feed = [&](BurstEffect part, const Thrust* thrusts, s32& next, bool haveDirections) {
    const Thrust& thrust = thrusts[next];
    // A negative time ends a list, as the index then stays on it. At most one thrust of each list
    // goes out per update; a second one already due waits for the next.
    if (thrust.time < 0 || thrust.time > burst->time) return;
    EffectApplyParamsMulti(burst->effects[part], PartsOf(*burst, thrust, haveDirections));
    ++next;
  };
  feed(kSmoke, params.smoke, burst->nextSmoke, true);
  feed(kSparks, params.sparks, burst->nextSparks, false);
  burst->Advance();
}

}  // namespace

const SpawnKind kTwinBurst{SpawnInitTwinEffects, SpawnUpdateTwinEffects, nullptr, SpawnReleaseTrailFx6};

}  // namespace title
