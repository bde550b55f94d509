// Spheres and capsules, and whether they overlap.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

struct Sphere {
  Vec3 center;
  f32 radius;
};
static_assert(sizeof(Sphere) == 16);

/// All points within `radius` of the line from start to end.
struct Capsule {
  Vec3 start;
  f32 radius;
  Vec3 end;
};
static_assert(sizeof(Capsule) == 28);

/// Touching counts.
bool SphereOverlap(const Sphere& a, const Sphere& b);
/// Touching doesn't count. A capsule without length is tested at its end.
bool SphereSegmentOverlap(const Sphere& sphere, const Capsule& capsule);

}  // namespace title
