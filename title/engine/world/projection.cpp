/*
 * Carries points from the world through the current view's camera space onto its screen plane, and
 * back, by that view's matrices, focal length and center offset. Results therefore follow ViewPush
 * and ViewPop, and are as old as the view's last update.
 */
#include "title/engine/world/projection.h"

#include <numbers>

#include "title/engine/core/display.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"

namespace title {

Vec3 ViewTransformPoint(const Vec3& world) { return ViewGetViewMatrix().TransformPoint(world); }

Projected ViewProjectPoint(const Vec3& world) { return ViewProjectCameraPoint(ViewTransformPoint(world)); }

Projected ViewProjectCameraPoint(const Vec3& camera) {
  // Keeps a depth near 0 out of the division; ViewProjectToScreen knows the result by its scale of
  // 0.
  if (IsNearZero(camera.z)) return {};
  // With a focal length of 1000, a point at z = -500 gets a scale of 2.
  const float scale = ViewGetFocalLength() / -camera.z;
  const Vec2 center = ViewGetCenterOffsetPixels();
  return {{std::fma(camera.x, scale, center.x), std::fma(camera.y, scale, center.y), camera.z}, scale};
}

Projected ViewProjectToScreen(const Vec3& world) {
  const auto [point, scale] = ViewProjectPoint(world);
  // Otherwise the zeroed point would land in the middle of the picture.
  if (IsNearZero(scale)) return {{}, scale};
  return {LevelPointFromCentre(point), scale};
}

Sphere ViewProjectSphere(const Sphere& world) {
  const auto [center, scale] = ViewProjectPoint(world.center);
  // The radius takes the scale's sign, so it is negative behind the camera.
  return {center, world.radius * scale};
}

Vec3 ViewUnprojectPoint(const Vec3& projected) {
  // The inverse of the projecting scale, so z must be the camera-space depth that ViewProjectPoint
  // gave.
  const float scale = -projected.z / ViewGetFocalLength();
  const Vec2 center = ViewGetCenterOffsetPixels();
  const Vec3 camera{(projected.x - center.x) * scale, (projected.y - center.y) * scale, projected.z};
  return ViewGetCameraMatrix().TransformPoint(camera);
}

Vec3 LevelPointFromCentre(const Vec3& point) {
  // On a display of 1280 by 720, (100, 50) becomes (740, 310).
  return {std::fma(DisplayGetWidth(), 0.5f, point.x), std::fma(DisplayGetHeight(), 0.5f, -point.y), point.z};
}

float CameraHeadingLocal() {
  const Matrix place = MatrixStore();
  const Vec3 away = ViewGetPosition() - place.Translation();
  // The dot products measure the camera's offset along the placed y and x axes. The quarter turn
  // makes a camera on the -y side read 0.
  return static_cast<float>(MathAtan2(Dot(place.Column(1), away), Dot(place.Column(0), away)) + std::numbers::pi / 2);
}

}  // namespace title
