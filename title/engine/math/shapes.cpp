/*
 * Tests overlap by comparing squared distances with the squared sum of the radii, which needs no
 * square root.
 */
#include "title/engine/math/shapes.h"

#include "title/engine/math/math.h"

namespace title {

bool SphereOverlap(const Sphere& a, const Sphere& b) {
  const float reach = a.radius + b.radius;
  return !(VecDistanceSq(a.center, b.center) > reach * reach);
}

bool SphereSegmentOverlap(const Sphere& sphere, const Capsule& capsule) {
  const float reach = sphere.radius + capsule.radius;
  const auto touches = [&](const Vec3& point) { return VecDistanceSq(point, sphere.center) < reach * reach; };

  if (touches(capsule.end)) return true;
  const Vec3 line = capsule.start - capsule.end;
  // Guards the division below. The end has already been tested.
  if (IsNearZero(line)) return false;
  if (touches(capsule.start)) return true;

  // 0 is the end and 1 the start. Outside that range the nearest point is one of those two, tested
  // already.
  const float nearest = Dot(sphere.center - capsule.end, line) / LengthSquared(line);
  return nearest >= 0 && nearest <= 1 && touches(capsule.end + line * nearest);
}

}  // namespace title
