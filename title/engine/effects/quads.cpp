/*
 * Computes the corners of quads that turn to the camera or to a point, and writes them with one
 * color into reserved stream vertices. The facing quad, the beam and the ribbon work in camera
 * space, where the camera is the origin and a point's own position is the direction of view. The
 * other shapes are built in the space of a matrix and taken to camera space by it. Each builder
 * returns a direction for QuadSetNormals, which has to run afterwards because it reads the
 * finished positions.
 */
#include "title/engine/effects/quads.h"

#include <algorithm>
#include <cmath>

#include "title/engine/math/angle.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

/// A vector without a length has no direction, and stays as it is.
Vec3 DirectionOf(const Vec3& v) {
  const float x = v.x, y = v.y, z = v.z, length = std::sqrt(x * x + y * y + z * z);
  // Written as a negation so that a length that is not a number ends here as well. A zero vector
  // stays zero, which lets the shapes collapse instead of dividing by zero.
  if (!(length > 0)) return v;
  const float part = 1 / length;
  return {x * part, y * part, z * part};
}

void SetQuad(const StreamRecord& vertices, const Vec3 (&corners)[4], const Vec4& color) {
  std::ranges::copy(corners, vertices.positions);
  std::fill_n(vertices.colors, 4, color);
}
/// The corners are placed by the matrix stack's top.
void SetPlacedQuad(const StreamRecord& vertices, const Vec3 (&corners)[4], const Vec4& color) {
  std::ranges::transform(corners, vertices.positions, MatrixTransformPoint);
  std::fill_n(vertices.colors, 4, color);
}

}  // namespace

/// Without vectors, because there are tens of thousands of these in a frame.
Vec3 FacingQuadBuild(const StreamRecord& vertices, const FacingQuad& quad) {
  const float x = quad.center.x, y = quad.center.y, z = quad.center.z;
  const float across = std::sqrt(x * x + z * z), distance = std::sqrt(x * x + y * y + z * z);
  // Zero stands in for the reciprocal of a zero length. A center straight above or below the
  // camera has no horizontal part, so `left` and `up` become zero and all corners fall on the
  // center.
  const float perAcross = across > 0 ? 1 / across : 0, perDistance = distance > 0 ? 1 / distance : 0;
  const float view[] = {x * perDistance, y * perDistance, z * perDistance};
  const float left[] = {z * perAcross, 0, -x * perAcross};
  // This is the cross product of `view` and `left` with the zero y of `left` taken out. For a
  // center of (0, 0, -10), `view` is (0, 0, -1), `left` is (-1, 0, 0) and `up` is (0, 1, 0).
  const float up[] = {view[1] * left[2], view[2] * left[0] - view[0] * left[2], -view[1] * left[0]};
  const float cosine = std::cos(quad.angle), sine = std::sin(quad.angle);
  const float halfWidth = quad.size.x / 2, halfHeight = quad.size.y / 2;
  for (int axis = 0; axis < 3; ++axis) {
    const float center = quad.center[axis];
    const float width = (left[axis] * cosine + up[axis] * sine) * halfWidth;
    const float height = (up[axis] * cosine - left[axis] * sine) * halfHeight;
    // Corners run from the upper left over the upper right and lower right to the lower left. Size
    // (2, 3) at (0, 0, -10) without an angle starts at (-1, 1.5, -10).
    vertices.positions[0][axis] = center + width + height;
    vertices.positions[1][axis] = center - width + height;
    vertices.positions[2][axis] = center - width - height;
    vertices.positions[3][axis] = center + width - height;
  }
  std::fill_n(vertices.colors, 4, quad.color);
  return {view[0], view[1], view[2]};
}

Vec3 FacingBeamBuild(const StreamRecord& vertices, const FacingBeam& beam) {
  const Vec3 view = DirectionOf(beam.start);
  // Perpendicular to both the view of the start and the band. A band that points straight at the
  // camera, or whose ends coincide, gets a zero side.
  const Vec3 side = DirectionOf(Cross(view, beam.end - beam.start)) * beam.halfWidth;
  SetQuad(vertices, {beam.start - side, beam.start + side, beam.end + side, beam.end - side}, beam.color);
  return view;
}

Vec3 RibbonPairBuild(const StreamRecord& vertices, const RibbonPair& pair) {
  const Vec3 view = DirectionOf(pair.point);
  // Spans both neighbors, so that the ribbon bends evenly at the point. At an end the point takes
  // the place of the missing neighbor, and without both the two vertices coincide.
  const Vec3 along = (pair.next ? *pair.next : pair.point) - (pair.previous ? *pair.previous : pair.point);
  const Vec3 side = DirectionOf(Cross(view, along)) * (pair.swapped ? -pair.halfWidth : pair.halfWidth);
  vertices.positions[0] = pair.point - side;
  vertices.positions[1] = pair.point + side;
  std::fill_n(vertices.colors, 2, pair.color);
  return view;
}

Vec3 AnchoredQuadBuild(const StreamRecord& vertices, const AnchoredQuad& quad) {
  const Vec3 direction = DirectionOf(quad.facedPoint - quad.start);
  Vec3 faced{}, axis{};
  VecToAngles(direction, &faced);
  // Just the angles of the axis are used, so it need not have unit length; `size.y` decides how
  // far the quad reaches.
  VecToAngles({quad.axis.x, -quad.axis.z, -quad.axis.y}, &axis);
  MatrixPushLoad(quad.matrix);
  MatrixTranslate(quad.start);
  MatrixRotateZ(axis.y);
  MatrixRotateY(faced.y);
  MatrixRotateX(axis.x);
  // The last call acts on the corners first: they are scaled, then turned, then moved to the
  // start. The unit quad spans y from 0 to 1, so the start stays on its lower edge.
  MatrixScale({quad.size.x, quad.size.y, 1});
  SetPlacedQuad(vertices, {{-0.5f, 1, 0}, {0.5f, 1, 0}, {0.5f, 0, 0}, {-0.5f, 0, 0}}, quad.color);
  MatrixPop();
  return quad.matrix.TransformVector(direction);
}

Vec3 UprightQuadBuild(const StreamRecord& vertices, const UprightQuad& quad) {
  const Vec3 way = quad.facedPoint - quad.center;
  // The height difference to the faced point is ignored. From (1, 2, 3) towards (4, 6, 3) the way
  // is (3, 4, 0), and a width of 2 makes `x` (-0.8, 0.6, 0).
  const Vec3 x = DirectionOf({-way.y, +way.x, 0}) * (quad.size.x / 2), y{0, 0, quad.size.y / 2};
  Vec3 corners[] = {quad.center + x + y, quad.center - x + y, quad.center - x - y, quad.center + x - y};
  for (Vec3& corner : corners) corner = quad.matrix.TransformPoint(corner);
  SetQuad(vertices, corners, quad.color);
  // Taken from the corners after the matrix has moved them, so the normal is already in the same
  // space as they are.
  return DirectionOf(Cross(corners[1] - corners[0], corners[3] - corners[0]));
}

Vec3 PointFacingQuadBuild(const StreamRecord& vertices, const PointFacingQuad& quad) {
  // Runs from the faced point to the center, the reverse of AnchoredQuadBuild, so the returned
  // normal points away from the faced point.
  const Vec3 direction = DirectionOf(quad.center - quad.facedPoint);
  Vec3 angles{};
  VecToAngles(direction, &angles);
  MatrixPushLoad(quad.matrix);
  MatrixTranslate(quad.center);
  MatrixRotateZ(quad.angle);
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
  MatrixScale({quad.size.x, quad.size.y, 1});
  SetPlacedQuad(vertices, {{-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}, {-0.5f, -0.5f, 0}}, quad.color);
  MatrixPop();
  return quad.matrix.TransformVector(direction);
}

void QuadSetNormals(const StreamRecord& vertices, const Vec3& normal, int count) {
  std::fill_n(vertices.normals, count, normal);
  std::fill_n(vertices.tangents, count, DirectionOf(vertices.positions[0] - vertices.positions[1]));
}

}  // namespace title
