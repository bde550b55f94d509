/*
 * Turns blocks into faces and gives two views of them that have to agree: the renderer draws them
 * through Camera::Use and DrawFaces, and Camera::Find works out by a ray which face lies at a
 * pixel. Both take the same eye, near plane and picture proportions.
 */
#include "gallery/solids.h"

using namespace title;

namespace gallery {
namespace {

constexpr float kNear = 1, kFar = 100;
constexpr float kHalfHeight = 0.5f, kHalfWidth = kHalfHeight * kWidth / kHeight;  // of the picture, at kNear

}  // namespace

Vec3 Face::Normal() const { return Vec3Normalize(Cross(down, right)); }

std::vector<Face> FacesOf(std::span<const Block> blocks) {
  std::vector<Face> faces;
  for (const Block& block : blocks) {
    for (int axis = 0; axis < 3; ++axis) {
      const Vec3 &out = block.axes[axis], a = block.axes[(axis + 1) % 3], b = block.axes[(axis + 2) % 3];
      for (const Vec3& normal : {out, -out}) {
        // The two edges are swapped where needed so that Cross(down, right), and with it
        // Face::Normal, points out of the block on all six sides.
        const bool flipped = Dot(Cross(a, b), normal) < 0;
        const Vec3 &right = flipped ? a : b, &down = flipped ? b : a;
        // A side that faces straight up gets 1, one that faces down 0.44.
        const float light = 0.72f + 0.28f * Vec3Normalize(normal).y + 0.1f * Vec3Normalize(normal).x;
        faces.push_back({block.center + normal - right - down, right * 2, down * 2, block.color * light});
      }
    }
  }
  return faces;
}

// The center must not lie straight above or below the eye: the cross product with the upward axis
// would be zero and right_ would have no direction.
Camera::Camera(const Vec3& eye, const Vec3& center) : eye_(eye), center_(center) {
  forward_ = Vec3Normalize(center - eye);
  right_ = Vec3Normalize(Cross(forward_, {0, 1, 0}));
  up_ = Cross(right_, forward_);
}

void Camera::Use() const {
  GfxMatrixMode(kGfxProjection);
  GfxLoadIdentity();
  GfxFrustum(-kHalfWidth, kHalfWidth, -kHalfHeight, kHalfHeight, kNear, kFar);
  GfxMatrixMode(kGfxModelView);
  GfxLookAt(eye_, center_, {0, 1, 0});
}

std::optional<Camera::Hit> Camera::Find(std::span<const Face> faces, float x, float y, Side side) const {
  // The ray goes exactly 1 along forward_, so the multiple of it that reaches a face is the depth
  // along the camera's axis, not the distance from the eye.
  const Vec3 ray =
      forward_ + right_ * (kHalfWidth * (2 * x / kWidth - 1)) + up_ * (kHalfHeight * (1 - 2 * y / kHeight));
  std::optional<Hit> nearest;
  for (const Face& face : faces) {
    const Vec3 normal = Cross(face.down, face.right);
    const float approach = Dot(ray, normal);
    if (side == (approach < 0 ? Side::Back : Side::Front)) continue;
    const float depth = Dot(face.corner - eye_, normal) / approach;
    // Written as a negation so that a depth that isn't a number, from a face seen edge-on, is
    // dropped as well.
    if (!(depth > kNear) || (nearest && depth > nearest->depth)) continue;
    const Vec3 place = eye_ + ray * depth - face.corner;
    // With place = s * right + t * down these are s and t times the normal's squared length, so a
    // place inside the face has both between 0 and size, without a division.
    const float across = Dot(Cross(face.down, place), normal), along = Dot(Cross(place, face.right), normal);
    const float size = LengthSquared(normal);
    if (across >= 0 && across <= size && along >= 0 && along <= size) nearest = Hit{&face, depth};
  }
  return nearest;
}

void DrawFaces(std::span<const Face> faces) {
  GfxBegin(kGfxQuads);
  for (const Face& face : faces) {
    const auto& [corner, right, down, color] = face;
    const Vec3 normal = face.Normal();
    for (const Vec3& place : {corner, corner + down, corner + down + right, corner + right}) {
      GfxNormal3f(normal.x, normal.y, normal.z);
      GfxColor4f(color.x, color.y, color.z, 1);
      GfxVertex3f(place.x, place.y, place.z);
    }
  }
  GfxEnd();
}

}  // namespace gallery
