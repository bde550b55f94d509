// Quads that effects and the scenery draw in the geometry streams, of several shapes that face the camera in their own
// ways. A shape is written into vertices that were reserved for it:
//
//   if (const auto vertices = GeomStreamReserve(4)) {
//     FacingQuadBuild(*vertices, {.center = place, .size = {2, 1}, .color = color});
//     QuadSetTexCoords(*vertices, picture.coordinates);
//     RenderQueueDrawObject({.header = picture.header, .firstVertex = vertices->first, .depth = place.z, .count = 4},
//     layer);
//   }
#pragma once

#include <cstdint>

#include "title/engine/effects/draw_keys.h"

namespace title {

// The shapes. Each writes the positions and colors of four vertices, and gives the direction that is their normal.
// Points are in camera space, or in that of `matrix`, which leads there. What has no direction because its points
// coincide has no area either.

/// Faces the camera.
struct FacingQuad {
  Vec3 center;
  Vec2 size;
  float angle = 0;  ///< radians, clockwise as it is seen
  Vec4 color;
};
Vec3 FacingQuadBuild(const StreamRecord& vertices, const FacingQuad& quad);

/// A band between two points that shows its broad side to the camera.
struct FacingBeam {
  Vec3 start, end;
  float halfWidth;
  Vec4 color;
};
Vec3 FacingBeamBuild(const StreamRecord& vertices, const FacingBeam& beam);

/// Two vertices: the sides of a ribbon at one of its points. `previous` and `next` are null at its ends.
struct RibbonPair {
  const Vec3* previous;
  Vec3 point;
  const Vec3* next;
  float halfWidth;
  bool swapped;  ///< the other side first
  Vec4 color;
};
Vec3 RibbonPairBuild(const StreamRecord& vertices, const RibbonPair& pair);

/// Stretches from a point along an axis, and turns about it towards another point.
struct AnchoredQuad {
  Vec3 start, axis;
  Vec3 facedPoint;
  Vec2 size;
  const Matrix& matrix;
  Vec4 color;
};
Vec3 AnchoredQuadBuild(const StreamRecord& vertices, const AnchoredQuad& quad);

/// Lies along the z axis, and turns about it towards a point.
struct UprightQuad {
  Vec3 center;
  Vec3 facedPoint;
  Vec2 size;
  const Matrix& matrix;
  Vec4 color;
};
Vec3 UprightQuadBuild(const StreamRecord& vertices, const UprightQuad& quad);

/// Faces a point.
struct PointFacingQuad {
  Vec3 center;
  Vec3 facedPoint;
  Vec2 size;
  float angle = 0;  ///< radians
  const Matrix& matrix;
  Vec4 color;
};
Vec3 PointFacingQuadBuild(const StreamRecord& vertices, const PointFacingQuad& quad);

/// Normals and tangents, for headers with kGeomStreamNormals. `count` is that of the shape's vertices.
void QuadSetNormals(const StreamRecord& vertices, const Vec3& normal, int count = 4);

}  // namespace title
