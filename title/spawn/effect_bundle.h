// Several effects that burn together at one place.
#pragma once

#include <cstdint>

#include "title/models/display_object.h"

namespace title {

/// The first word of ObjectSetKindParams for a bundle. Its values are a position and a direction.
enum EffectBundleFlag : uint32_t {
  kBundleMoves = 0x1,  ///< with a matrix
  kBundleHolds = 0x2,  ///< no new particles
  kBundleGrows = 0x4,  ///< with the distance from the camera
};

struct EffectBundleParams {
  Vec3 position, direction;
  const Matrix* matrix = nullptr;
  uint32_t flags = 0;  ///< EffectBundleFlag bits
};

/// The handle is null when there is no room for the bundle, and becomes null when it ends by itself.
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle);

}  // namespace title
