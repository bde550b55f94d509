/*
 * Builds camera and flat projections on top of the current matrix functions.
 */
#include "title/render/view_transforms.h"

#include "title/render/matrix.h"

namespace title {
namespace {

Vec3 Normalized(const Vec3& v) { return v * (1 / Length(v)); }

}  // namespace

// The eye and the centre must differ, and up must not be parallel to the view, or Normalized
// divides by zero.
void GfxLookAt(const Vec3& eye, const Vec3& center, const Vec3& up) {
  const Vec3 forward = Normalized(center - eye);
  const Vec3 side = Normalized(Cross(forward, up));
  const Vec3 top = Cross(side, forward);
  GfxMultTransposeMatrix(
      {{{side.x, side.y, side.z, 0}, {top.x, top.y, top.z, 0}, {-forward.x, -forward.y, -forward.z, 0}, {0, 0, 0, 1}}});
  GfxTranslate(-eye);
}

void GfxOrtho2D(float left, float right, float bottom, float top) { GfxOrtho(left, right, bottom, top, 0, 1); }

}  // namespace title
