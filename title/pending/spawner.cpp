// The other bursts: a ball of fire.
#include "title/effects/effect.h"
#include "title/spawn/spawn_kinds.h"

namespace title {
namespace {

// Starts four effects at the object's position and lets them drift along its direction. All the
// work is done here, as the kind's other three entries are null.
bool BurstInit(SpawnObject* object) {
  constexpr int32_t kSparks = 45, kFlash = 47, kFireball = 48, kRing = 49;
  for (const int32_t part : {kFireball, kSparks, kRing, kFlash}) {
    DisplayObject* const effect = EffectCreate(part, kNoObjectList, {.position = object->position});
    EffectSetDrift(effect, object->direction);
    EffectStop(effect, false);
  }
  return false;
}

}  // namespace

const SpawnKind kAnyBurst{BurstInit, nullptr, nullptr, nullptr};

}  // namespace title
