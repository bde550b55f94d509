// Several effects that burn together at one place.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/world/display_object.h"

namespace title {

enum EffectBundleKind : int32_t {
  kBundleOnHull = 0,  ///< what guns leave there
  kBundleMissileOnHull = 1,
  kBundleOnWater = 2,
  kBundleMissileOnWater = 3,
  kBundleOnRock = 4,
  kBundleScrape = 5,  ///< an aircraft grazes something
  kBundlePlasma = 6,
  kBundleOnEarth = 10,
  kBundleMissileOnEarth = 11,
  kBundleOnIce = 12,
  kBundleMissileOnIce = 13,
  kBundleOnMetal = 14,
  kBundleMissileOnMetal = 15,
};

enum EffectBundleFlag : uint32_t {
  kBundleHolds = 0x2,  ///< no new particles
  kBundleGrows = 0x4,  ///< with the distance from the camera
};

/// What is left out stays as it was, or starts at the origin; `flags` always hold.
struct EffectBundleParams {
  std::optional<Vec3> position, direction;
  std::optional<Matrix> matrix;  ///< places both, for bundles that move with their owner. The others drift
  uint32_t flags = 0;            ///< EffectBundleFlag bits
};

/// Null without room.
DisplayObject* EffectBundleCreate(int32_t kind, const EffectBundleParams& params);
/// The handle becomes null when the bundle ends by itself. Without room it stays as it is.
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle);
void ObjectSetParams(DisplayObject* object, const EffectBundleParams& params);

}  // namespace title
