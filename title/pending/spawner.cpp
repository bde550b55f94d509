// What is destroyed bursts in a ball of fire; nothing else breaks off.
#include <algorithm>

#include "title/effects/effect.h"
#include "title/spawn/spawner.h"

namespace title {

DisplayObject* SpawnCreateWithMatrix(int32_t kind, const SpawnParams& params) {
  constexpr int32_t kBursts[] = {5, 6, 8, 9, 10, 15, 16};
  constexpr int32_t kSparks = 45, kFlash = 47, kFireball = 48, kRing = 49;
  if (std::ranges::find(kBursts, kind) == std::end(kBursts)) return nullptr;
  for (const int32_t part : {kFireball, kSparks, kRing, kFlash}) {
    DisplayObject* const effect = EffectCreate(part, kNoObjectList, {.position = params.position});
    EffectSetDrift(effect, params.direction);
    EffectStop(effect, false);
  }
  return nullptr;
}
void ObjectSetParams(DisplayObject*, const SpawnMove&) {}

}  // namespace title
