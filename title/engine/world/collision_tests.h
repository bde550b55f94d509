// What a way or a sphere hits of a single mesh. All places are the mesh's own.
#pragma once

#include <optional>

#include "title/engine/world/collision_file.h"

namespace title {

struct CollideFaceHit {
  int32_t face;
  Vec3 point;
};

/// Where a way first enters the mesh: faces are hit from their front only.
std::optional<CollideFaceHit> CollideSegmentNearestMesh(const CollideBlock& block, const Vec3& from, const Vec3& to);
/// Any place where it goes through a face, from either side.
std::optional<CollideFaceHit> CollideSegmentAnyMesh(const CollideBlock& block, const Vec3& from, const Vec3& to);

/// Any face that a sphere in front of it touches.
std::optional<CollideFaceHit> CollideSphereAnyMesh(const CollideBlock& block, const Vec3& center, float radius);
/// Moves the sphere away from one face after the other. The last one that it touched.
std::optional<CollideFaceHit> CollideSpherePushMesh(const CollideBlock& block, Vec3& center, float radius);
/// Moves the sphere away from one face after the other, but neither up nor down. The last one that it touched.
std::optional<CollideFaceHit> CollideCirclePushMesh(const CollideBlock& block, Vec3& center, float radius);

}  // namespace title
