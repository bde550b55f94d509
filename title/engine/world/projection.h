// Points between the world, the current view's camera space and the screen. The camera looks along -z, so a point in
// front of it has a negative depth. On the screen plane x points right and y up, from the picture's center.
#pragma once

#include "title/engine/math/shapes.h"
#include "title/engine/math/vector.h"

namespace title {

Vec3 ViewTransformPoint(const Vec3& world);

/// A point on the screen plane with its depth, and how many pixels a unit of length takes there: below 0 for a point
/// behind the camera, which lies mirrored. All 0 for one in the camera's plane.
struct Projected {
  Vec3 point;
  float scale;
};
Projected ViewProjectPoint(const Vec3& world);
Projected ViewProjectCameraPoint(const Vec3& camera);
/// As above, with the point measured from the picture's top left corner, y down.
Projected ViewProjectToScreen(const Vec3& world);
Sphere ViewProjectSphere(const Sphere& world);

/// From the screen plane, with the depth in z, back to the world.
Vec3 ViewUnprojectPoint(const Vec3& projected);
/// From the screen plane to the picture's top left corner, y down.
Vec3 LevelPointFromCentre(const Vec3& point);

/// Where the camera stands, as an angle about the z axis of what the matrix stack places.
float CameraHeadingLocal();

}  // namespace title
