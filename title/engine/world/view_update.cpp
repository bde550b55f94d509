/*
 * Derives the matrices and side planes of a camera view from its settings. ViewUpdate finds the
 * camera's place, then the lens, the camera matrices and the projection, all in the same record.
 * The order matters: the camera matrices read the position and angles that Place leaves, and the
 * projection reads the focal length and center from BuildLens.
 */
#include "title/engine/world/view_update.h"

#include "title/engine/core/display.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/render/matrix.h"
#include "title/engine/render/state_queries.h"
#include "title/engine/render/view_transforms.h"

namespace title {
namespace {

/// Half the picture, in pixels: what the focal length is to the distance.
struct Extent {
  float x, y;
};
Extent HalfScreen() { return {DisplayGetWidth() * 0.5f, DisplayGetHeight() * 0.5f}; }

void PlaceLookingAt(ViewRecord& view) {
  const Vec3 d = view.aim - view.anchor;
  view.position = view.anchor;
  // With angles of 0 the camera looks along -z, so a target towards -x gives a yaw of +90 degrees.
  // In this mode extent holds the roll, not a distance.
  view.angles = {std::atan2(+d.y, std::sqrt(d.x * d.x + d.z * d.z)), std::atan2(-d.x, -d.z), view.extent};
}

void PlaceInOrbit(ViewRecord& view) {
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, view.anchor);
  MatrixApplyRotateY(place, view.aim.y);
  MatrixApplyRotateX(place, view.aim.x);
  MatrixApplyRotateZ(place, view.aim.z);
  view.position = place.TransformPoint({0, 0, view.extent});
  view.angles = view.aim;
}

void Place(ViewRecord& view) {
  switch (view.mode) {
    case ViewMode::Fixed:
      view.position = view.anchor;
      view.angles = view.aim;
      break;
    case ViewMode::LookAt:
      PlaceLookingAt(view);
      break;
    case ViewMode::Orbit:
      PlaceInOrbit(view);
      break;
    case ViewMode::Screen:
      // LoadScreenProjection puts the camera's place into position and into the projection.
      // Without the reset the next view matrix would apply it once more.
      view.position = {};
      break;
    case ViewMode::Owner:
    case ViewMode::OwnerFlat:
      break;
  }
}

void BuildLens(ViewRecord& view) {
  const Extent half = HalfScreen();
  const Vec2 center{view.centerOffset.x * half.x, view.centerOffset.y * half.y};
  // The distance in pixels at which half the height fills half the angle: a half height of 240 at
  // 90 degrees gives 240. fovY has to lie above 0 and below pi.
  const float focal = half.y / std::tan(view.fovY * 0.5f);
  view.centerOffsetPixels = center;
  view.focalLength = focal;
  // The planes go through the camera, with normals that point into the picture. As these have unit
  // length, a dot product with a point gives its distance, which can be compared with a radius.
  view.sidePlanes[0] = Vec3Normalize({focal, 0, -half.x - center.x});
  view.sidePlanes[1] = Vec3Normalize({-focal, 0, center.x - half.x});
  view.sidePlanes[2] = Vec3Normalize({0, focal, -half.y - center.y});
  view.sidePlanes[3] = Vec3Normalize({0, -focal, center.y - half.y});
}

void BuildCameraMatrices(ViewRecord& view) {
  Matrix matrix = Matrix::Identity();
  MatrixApplyRotateZ(matrix, -view.angles.z);
  MatrixApplyRotateX(matrix, -view.angles.x);
  MatrixApplyRotateY(matrix, -view.angles.y);
  MatrixApplyTranslate(matrix, -view.position);
  view.viewMatrix = matrix;
  view.cameraMatrix = MatrixInverse(matrix);
  view.direction = view.cameraMatrix.TransformVector({0, 0, -1});
}

/// Looks at the plane z = 0 from where a pixel of it is one long.
void LoadScreenProjection(ViewRecord& view) {
  const Extent half = HalfScreen();
  const float scale = view.nearClip / view.focalLength;
  view.position = {half.x, half.y, view.focalLength};
  GfxFrustum(-half.x * scale, half.x * scale, half.y * scale, -half.y * scale, view.nearClip, view.farClip);
  GfxLookAt(view.position, {half.x, half.y, 0}, {0, 1, 0});
}

void LoadPerspective(const ViewRecord& view) {
  const Extent half = HalfScreen();
  const Vec2 center = view.centerOffsetPixels;
  const float scale = view.nearClip / view.focalLength;
  // The offset shifts the borders: a half width of 320 and a center of 160 give -480 to 160 before
  // scaling, so straight ahead lies at 3/4 of the width.
  GfxFrustum(-(half.x + center.x) * scale, (half.x - center.x) * scale, -(half.y + center.y) * scale,
             (half.y - center.y) * scale, view.nearClip, view.farClip);
}

void BuildProjection(ViewRecord& view) {
  GfxMatrixMode(kGfxProjection);
  // The stack only serves to calculate, so the result has to be read before the pop brings back
  // the former projection.
  GfxPushMatrix();
  GfxLoadIdentity();
  if (view.mode == ViewMode::OwnerFlat) {
    GfxOrtho2D(0, DisplayGetWidth(), DisplayGetHeight(), 0);
  } else if (view.mode == ViewMode::Screen) {
    LoadScreenProjection(view);
  } else {
    LoadPerspective(view);
  }
  GfxGetFloats(kGfxTransposedProjectionMatrix, view.projMatrix[0]);
  GfxPopMatrix();
}

}  // namespace

void ViewUpdate(ViewRecord& view) {
  if (!view.inUse) return;
  Place(view);
  BuildLens(view);
  BuildCameraMatrices(view);
  BuildProjection(view);
}

}  // namespace title
