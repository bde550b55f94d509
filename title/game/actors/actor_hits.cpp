/*
 * Picks the effect bundle that shows a hit from the kind of shot, and passes a bundle its flags
 * and place.
 */
#include "title/game/actors/actor_hits.h"

#include <algorithm>

#include "title/engine/effects/effect_bundle.h"

namespace title {
namespace {

constexpr int32_t kShotKinds = 15;
constexpr AttachChoice kBullet{kBundleOnHull, 0}, kBurst{kBundleMissileOnHull, 1}, kPlasma{kBundlePlasma, 1};
constexpr AttachChoice kDefaultChoices[kShotKinds] = {
    kBullet, kBullet, kBurst, kBullet, kBullet, kBullet, kBurst,  kBurst,
    kBurst,  kBurst,  kBurst, kBurst,  kPlasma, kBullet, kBullet,
};

}  // namespace

const AttachChoice& ActorChooseHit(const AttachChoice* choices, int32_t shotKind) {
  // Kinds out of range take the nearest entry: -1 reads entry 0, 15 reads entry 14. A table passed
  // in therefore needs all 15 entries.
  const int32_t kind = std::clamp(shotKind, 0, kShotKinds - 1);
  return (choices ? choices : kDefaultChoices)[kind];
}

void SetBundleFlags(DisplayObject* bundle, uint32_t flags, const Matrix& world) {
  ObjectSetParams(bundle, EffectBundleParams{.matrix = world, .flags = flags});
}

}  // namespace title
