/*
 * Tests ways and spheres against the faces of one mesh, in the mesh's own coordinates. The grid
 * first narrows the search: a way walks through its cells in order, a sphere takes the cells of
 * the box around it. Solid faces listed there are then compared with their plane, and after that
 * with their edges. Indices are used unchecked, so a block has to have passed CollideFileConvert.
 * A face may be listed in several cells and so be looked at more than once.
 */
#include "title/engine/world/collision_tests.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace title {
namespace {

/// What is smaller is no length and no slope.
constexpr float kTiny = 1e-6f;

/// A face with the plane that it lies in.
class Face {
 public:
  Face(const CollideBlock& block, int32_t number)
      : block_(block),
        face_(block.faces[number]),
        normal_(block.normals[face_.normal]),
        distance_(block.distances[face_.distance]) {}

  bool IsSolid() const { return face_.flags & kFaceIsSolid; }
  const Vec3& Normal() const { return normal_; }
  /// How far a point is in front of its plane.
  float HeightOf(const Vec3& point) const { return Dot(normal_, point) - distance_; }

  int EdgeCount() const { return face_.corners[3] == +face_.corners[0] ? 3 : 4; }
  // The last edge of a quad asks for corner 4, which wraps to 0. That of a triangle asks for
  // corner 3, which repeats the first.
  Vec3 Corner(int number) const { return block_.vertices[face_.corners[number % 4]]; }

  /// For a point of its plane.
  bool Contains(const Vec3& point) const {
    for (int i = 0; i < EdgeCount(); ++i) {
      const Vec3 corner = Corner(i);
      // Each edge has the inside on its left, seen from the front; a point on the edge gives 0 and
      // counts as inside. This works for convex faces.
      if (Dot(normal_, Cross(Corner(i + 1) - corner, point - corner)) < 0) return false;
    }
    return true;
  }

 private:
  const CollideBlock& block_;
  const CollideFace& face_;
  const Vec3 normal_;
  const float distance_;
};

/// Calls `visit(number, face)` for the solid faces of a cell until it returns false.
template <class Visit>
bool ForFaces(const CollideBlock& block, int32_t cell, const Visit& visit) {
  for (const s16* number = block.cells[cell]; *number != -1; ++number) {
    const Face face(block, *number);
    if (face.IsSolid() && !visit(*number, face)) return false;
  }
  return true;
}

struct Cell {
  int32_t place[3];

  int32_t IndexIn(const CollideGrid& grid) const {
    // With counts of 4, 2 and 3 along x, y and z, the cell (1, 1, 2) is 1 + 4 * (2 + 3 * 1) = 21.
    return place[0] + ToInt(grid.counts.x) * (place[2] + ToInt(grid.counts.z) * place[1]);
  }
};

/// Calls `visit(cell, end)` for the cells on a way until it returns false. `end` is how much of the way lies before or
/// in the cell.
template <class Visit>
void ForCellsOnSegment(const CollideBlock& block, const Vec3& from, const Vec3& to, const Visit& visit) {
  if (!block.grid) return void(visit(0, 1.f));
  const CollideGrid& grid = *block.grid;
  float start[3], way[3];  // in cells
  float begin = 0, end = 1;
  for (int axis = 0; axis < 3; ++axis) {
    start[axis] = (from[axis] - grid.low[axis]) * grid.cellsPerUnit;
    way[axis] = (to[axis] - from[axis]) * grid.cellsPerUnit;
    // Without movement along this axis these are infinite or no numbers, so they are used after
    // the check alone.
    const float toLow = -start[axis] / way[axis], toHigh = (grid.counts[axis] - start[axis]) / way[axis];
    if (way[axis] != 0) {
      // Narrows the way to its part within the grid. From -2 to 8 along four cells, it enters at
      // 0.2 and leaves at 0.6.
      begin = std::max(begin, std::min(toLow, toHigh));
      end = std::min(end, std::max(toLow, toHigh));
    } else if (!(start[axis] >= 0 && start[axis] <= grid.counts[axis])) {
      return;
    }
  }
  if (!(begin <= end)) return;

  Cell cell;
  float next[3];  // where the way leaves the cell
  const auto findNext = [&](int axis) {
    // A way that rises leaves through the cell's upper border, one that falls through its lower
    // one.
    const float border = static_cast<float>(cell.place[axis] + (way[axis] > 0));
    next[axis] = way[axis] != 0 ? (border - start[axis]) / way[axis] : std::numeric_limits<float>::infinity();
  };
  for (int axis = 0; axis < 3; ++axis) {
    const int32_t place = ToInt(start[axis] + begin * way[axis]);
    // A way that enters from the high side starts on the outer border, at 4 of four cells, and
    // belongs to cell 3.
    cell.place[axis] = std::clamp(place, 0, ToInt(grid.counts[axis]) - 1);
    findNext(axis);
  }
  while (true) {
    int axis = 0;
    for (const int other : {1, 2}) {
      if (next[other] <= next[axis]) axis = other;
    }
    // The cell is visited before the end is checked, so the last one counts too. A way without
    // length has infinite borders and stops after its one cell.
    if (!visit(cell.IndexIn(grid), next[axis]) || next[axis] > end) return;
    cell.place[axis] += way[axis] > 0 ? 1 : -1;
    if (cell.place[axis] < 0 || cell.place[axis] >= ToInt(grid.counts[axis])) return;
    findNext(axis);
  }
}

/// Calls `visit(number, face)` for the solid faces in the cells of a box.
template <class Visit>
void ForFacesInBox(const CollideBlock& block, const Vec3& low, const Vec3& high, const Visit& visit) {
  if (!block.grid) return void(ForFaces(block, 0, visit));
  const CollideGrid& grid = *block.grid;
  int32_t first[3], last[3];
  for (int axis = 0; axis < 3; ++axis) {
    // Cuts the box to the grid. One that begins at 5 with four cells gets 5 and 3 as its limits,
    // so the loops don't run.
    first[axis] = std::max(ToInt((low[axis] - grid.low[axis]) * grid.cellsPerUnit), 0);
    last[axis] = std::min(ToInt((high[axis] - grid.low[axis]) * grid.cellsPerUnit), ToInt(grid.counts[axis]) - 1);
  }
  for (int32_t y = first[1]; y <= last[1]; ++y) {
    for (int32_t z = first[2]; z <= last[2]; ++z) {
      for (int32_t x = first[0]; x <= last[0]; ++x) {
        if (!ForFaces(block, Cell{{x, y, z}}.IndexIn(grid), visit)) return;
      }
    }
  }
}

/// Where a sphere touches a face, and where its center belongs.
struct Contact {
  Vec3 point, center;
};

/// The first edge that is nearer than the radius.
std::optional<Contact> TouchEdges(const Face& face, const Vec3& center, float radius) {
  for (int i = 0; i < face.EdgeCount(); ++i) {
    const Vec3 corner = face.Corner(i), edge = face.Corner(i + 1) - corner;
    const float length = LengthSquared(edge);
    // An edge without length has no direction, and would divide by nearly 0 below.
    if (length < kTiny) continue;
    const float part = Dot(center - corner, edge) / length;
    // Past the ends of the edge there is no touch, so a corner alone doesn't stop a sphere.
    if (!(part >= 0 && part <= 1)) continue;
    const Vec3 nearest = corner + edge * part, away = center - nearest;
    const float distance = Length(away);
    if (distance >= radius) continue;
    // A center right on the edge has no direction away from it, so the face's normal serves
    // instead.
    return Contact{nearest, nearest + (distance > 0 ? away * (radius / distance) : face.Normal() * radius)};
  }
  return {};
}

std::optional<Contact> TouchFace(const Face& face, const Vec3& center, float radius) {
  const float height = face.HeightOf(center);
  // A center behind the plane doesn't touch the face, however near it is.
  if (!(height >= 0 && height < radius)) return {};
  const Vec3 below = center - face.Normal() * height;
  if (face.Contains(below)) return Contact{below, below + face.Normal() * radius};
  return TouchEdges(face, center, radius);
}

/// Looks for the face on the same height, and says where the center belongs on this height.
std::optional<Contact> TouchFaceBeside(const Face& face, const Vec3& center, float radius) {
  const float height = face.HeightOf(center);
  const Vec3 aside{face.Normal().x, 0, face.Normal().z};
  const float slope = LengthSquared(aside);
  // Floors and ceilings have no sideways slope, so they can't push aside.
  if (!(height >= 0 && slope >= kTiny)) return {};
  // Going sideways by this much uses up the height. For a normal of (0.6, 0.8, 0) and a height of
  // 0.72 the slope is 0.36, so the center moves by 2 * 0.6 = 1.2.
  const Vec3 beside = center - aside * (height / slope);
  if (LengthSquared(beside - center) >= radius * radius) return {};
  if (face.Contains(beside)) return Contact{beside, beside + aside * (radius / std::sqrt(slope))};
  std::optional<Contact> contact = TouchEdges(face, center, radius);
  // The edge pushes in all directions; the height is put back afterwards.
  if (contact) contact->center.y = center.y;
  return contact;
}

/// Moves the center away from one face after the other, in the order of the cells.
std::optional<CollideFaceHit> Push(const CollideBlock& block, Vec3& center, float radius, const Vec3& reach,
                                   std::optional<Contact> (*touch)(const Face& face, const Vec3&, float)) {
  std::optional<CollideFaceHit> hit;
  // The box is fixed before the first push, while later faces see the moved center. The hit that
  // remains is that of the last face touched.
  ForFacesInBox(block, center - reach, center + reach, [&](int32_t number, const Face& face) {
    if (const auto contact = touch(face, center, radius)) {
      hit = {number, contact->point};
      center = contact->center;
    }
    return true;
  });
  return hit;
}

}  // namespace

std::optional<CollideFaceHit> CollideSegmentNearestMesh(const CollideBlock& block, const Vec3& from, const Vec3& to) {
  std::optional<CollideFaceHit> hit;
  float nearest = std::numeric_limits<float>::infinity();
  ForCellsOnSegment(block, from, to, [&](int32_t cell, float end) {
    ForFaces(block, cell, [&](int32_t number, const Face& face) {
      const float height = face.HeightOf(from), depth = -face.HeightOf(to);
      // The start must be in front or on the plane and the end behind it, so faces aren't hit from
      // behind.
      if (height < 0 || depth <= 0 || height + depth < kTiny) return true;
      const float part = height / (height + depth);
      const Vec3 point = from + (to - from) * part;
      if (part < nearest && face.Contains(point)) {
        nearest = part;
        hit = {number, point};
      }
      return true;
    });
    // A face can reach beyond this cell, and its hit may lie in a later one where another face is
    // nearer. The walk goes on until the hit is within the cells already seen.
    return nearest > end;
  });
  return hit;
}

std::optional<CollideFaceHit> CollideSegmentAnyMesh(const CollideBlock& block, const Vec3& from, const Vec3& to) {
  std::optional<CollideFaceHit> hit;
  ForCellsOnSegment(block, from, to, [&](int32_t cell, float) {
    return ForFaces(block, cell, [&](int32_t number, const Face& face) {
      const float begin = face.HeightOf(from), end = face.HeightOf(to);
      if ((begin >= 0) == (end >= 0) || std::abs(begin - end) < kTiny) return true;
      // The signs cancel, so this works from both sides: -4 / (-4 - 4) is 0.5.
      const Vec3 point = from + (to - from) * (begin / (begin - end));
      if (face.Contains(point)) hit = {number, point};
      // Stops at the first hit found, which need not be the nearest.
      return !hit;
    });
  });
  return hit;
}

std::optional<CollideFaceHit> CollideSphereAnyMesh(const CollideBlock& block, const Vec3& center, float radius) {
  const Vec3 reach{radius, radius, radius};
  std::optional<CollideFaceHit> hit;
  ForFacesInBox(block, center - reach, center + reach, [&](int32_t number, const Face& face) {
    if (const auto contact = TouchFace(face, center, radius)) hit = {number, contact->point};
    return !hit;
  });
  return hit;
}

std::optional<CollideFaceHit> CollideSpherePushMesh(const CollideBlock& block, Vec3& center, float radius) {
  return Push(block, center, radius, {radius, radius, radius}, TouchFace);
}

std::optional<CollideFaceHit> CollideCirclePushMesh(const CollideBlock& block, Vec3& center, float radius) {
  // Without reach in height, the search keeps to the cells level with the center.
  return Push(block, center, radius, {radius, 0, radius}, TouchFaceBeside);
}

}  // namespace title
