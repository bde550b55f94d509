/*
 * Builds triangle meshes out of round bodies, wings and flat faces, then merges, textures and
 * colors their vertices. Bodies and faces append to one shared mesh, and wings are put together
 * from faces. Indices have 16 bits, so a mesh can use no more than 65536 vertices. Smoothing and
 * both mappings work on the vertices that are there when they are called, so they belong behind
 * the shapes that they are meant for.
 */
#include "sample/writers/mesh_builder.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace sample {
namespace {

int ToCentimetres(float metres) { return int(std::lround(100 * metres)); }

}  // namespace

uint16_t MeshBuilder::AddVertex(const Vec3& position, const Vec3& normal) {
  mesh_.vertices.push_back({.position = position, .normal = normal});
  return uint16_t(mesh_.vertices.size() - 1);
}

void MeshBuilder::AddBody(const std::vector<Section>& sections, float x, int sides) {
  // Angle 0 is the top, and the angle grows towards positive x. Sections behind the last one count
  // as the last; sides below 0 or above `sides` simply go on round the circle.
  const auto corner = [&](size_t section, int side) -> Vec3 {
    const auto& [z, y, halfWidth, halfHeight] = sections[std::min(section, sections.size() - 1)];
    const float angle = kCircle * float(side) / float(sides);
    return {x + halfWidth * std::sin(angle), y + halfHeight * std::cos(angle), z};
  };
  const size_t first = mesh_.vertices.size();
  for (size_t i = 0; i < sections.size(); ++i) {
    // The first corner of a ring is there again as its last, so a ring has sides + 1 vertices. The
    // indices below count on that.
    for (int side = 0; side <= sides; ++side) {
      // The normal is across two directions on the surface, each taken from the neighbours on both
      // sides. The first and the last section have only one neighbour along the body and use
      // themselves for the other.
      const Vec3 along = corner(i + 1, side) - corner(i ? i - 1 : 0, side);
      const Vec3 around = corner(i, side + 1) - corner(i, side - 1);
      AddVertex(corner(i, side), title::Vec3Normalize(title::Cross(along, around)));
    }
  }
  for (size_t i = 0; i + 1 < sections.size(); ++i) {
    for (int side = 0; side < sides; ++side) {
      // With 20 sides and first = 0, section 1 and side 3 give here = 24 and behind = 45: the
      // triangles 24, 45, 46 and 24, 46, 25.
      const auto here = uint16_t(first + i * (sides + 1) + side), behind = uint16_t(here + sides + 1);
      for (const int index : {+here, +behind, behind + 1, +here, behind + 1, here + 1}) {
        mesh_.indices.push_back(uint16_t(index));
      }
    }
  }
}

void MeshBuilder::AddFace(std::span<const Vec3> corners, const Vec3& outwards) {
  // The first three corners must not lie on one line, or the normal would have no length to divide
  // by.
  Vec3 normal = title::Cross(corners[1] - corners[0], corners[2] - corners[0]);
  const bool isBackwards = title::Dot(normal, outwards) < 0;
  normal *= (isBackwards ? -1 : 1) / title::Length(normal);
  const size_t first = mesh_.vertices.size();
  for (const Vec3& corner : corners) AddVertex(corner, normal);
  // A fan around the first corner: four corners give the triangles 0, 1, 2 and 0, 2, 3. If the
  // corners run the wrong way round for `outwards`, the last two of each triangle change places,
  // so callers may list them in either direction.
  for (size_t i = 2; i < corners.size(); ++i) {
    const size_t previous = first + i - 1, next = first + i;
    for (const size_t index : {first, isBackwards ? next : previous, isBackwards ? previous : next}) {
      mesh_.indices.push_back(uint16_t(index));
    }
  }
}

/// The thickest line lies behind the front edge; faces go from there to both edges, above and below.
void MeshBuilder::AddWing(const Profile& root, const Profile& tip) {
  const Vec3 across{tip.x - root.x, tip.y - root.y, 0};
  // At right angles to the wing, seen along z. It points up for a wing to the right and down for
  // one to the left, which does no harm as both sides are built. Root and tip must differ in x or
  // y.
  const Vec3 up = title::Vec3Normalize({-across.y, across.x, 0});
  // `part` goes from 0 at the front edge to 1 at the rear one. With front -1, rear 1 and thickness
  // 0.2, part 0.35 on side 1 lies at z = -0.3, raised by 0.1.
  const auto point = [&up](const Profile& profile, float part, float side) -> Vec3 {
    const Vec3 onEdge{profile.x, profile.y, profile.front + part * (profile.rear - profile.front)};
    return onEdge + up * (side * profile.thickness / 2);
  };
  constexpr float kRidge = 0.35f;
  for (const float side : {-1.f, 1.f}) {
    const Vec3 front[] = {point(root, 0, 0), point(tip, 0, 0), point(tip, kRidge, side), point(root, kRidge, side)};
    const Vec3 rear[] = {point(root, kRidge, side), point(tip, kRidge, side), point(tip, 1, 0), point(root, 1, 0)};
    AddFace(front, up * side);
    AddFace(rear, up * side);
  }
  // A tip without thickness has its four end points on one line, from which AddFace could get no
  // normal. The root stays open in any case.
  if (tip.thickness == 0) return;
  const Vec3 end[] = {point(tip, 0, 0), point(tip, kRidge, 1), point(tip, 1, 0), point(tip, kRidge, -1)};
  AddFace(end, across);
}

void MeshBuilder::AddWingPair(const Profile& root, const Profile& tip) {
  const auto mirrored = [](Profile profile) {
    profile.x = -profile.x;
    return profile;
  };
  AddWing(root, tip);
  AddWing(mirrored(root), mirrored(tip));
}

void MeshBuilder::Smooth() {
  // About 53 degrees: sharper edges keep separate vertices and stay hard.
  constexpr float kAlike = 0.6f;  // cosine of the angle between their normals
  std::map<std::array<int, 3>, std::vector<uint16_t>> places;
  std::vector<MeshVertex> vertices;
  // The new number of each old vertex, by its old number.
  std::vector<uint16_t> moved;
  for (const MeshVertex& vertex : mesh_.vertices) {
    std::vector<uint16_t>& there =
        places[{ToCentimetres(vertex.position.x), ToCentimetres(vertex.position.y), ToCentimetres(vertex.position.z)}];
    // Compares with the sum of the normals merged so far, so the result can depend on the order of
    // the vertices.
    const auto same = std::ranges::find_if(there, [&](uint16_t other) {
      return title::Dot(title::Vec3Normalize(vertices[other].normal), vertex.normal) > kAlike;
    });
    if (same == there.end()) {
      moved.push_back(there.emplace_back(uint16_t(vertices.size())));
      vertices.push_back(vertex);
    } else {
      moved.push_back(*same);
      // Only the normal is added up; position, coordinates and color stay those of the first
      // vertex. The sums get their length of 1 back after the loop.
      vertices[*same].normal += vertex.normal;
    }
  }
  for (MeshVertex& vertex : vertices) vertex.normal = title::Vec3Normalize(vertex.normal);
  for (uint16_t& index : mesh_.indices) index = moved[index];
  mesh_.vertices = std::move(vertices);
}

void MeshBuilder::MapTexture(const std::function<Vec2(const MeshVertex&)>& place) {
  for (MeshVertex& vertex : mesh_.vertices) vertex.coordinates = place(vertex);
}

void MeshBuilder::MapColor(const std::function<Vec4(const MeshVertex&)>& color) {
  for (MeshVertex& vertex : mesh_.vertices) vertex.color = color(vertex);
}

Mesh Standing(Mesh mesh) {
  for (MeshVertex& vertex : mesh.vertices) {
    // A quarter turn about x: (0, 0, 1) becomes (0, 1, 0), and (0, 1, 0) becomes (0, 0, -1). Being
    // a rotation, it leaves the triangles' direction as it was, so the indices need no change.
    for (Vec3* const vector : {&vertex.position, &vertex.normal}) *vector = {vector->x, vector->z, -vector->y};
  }
  return mesh;
}

}  // namespace sample
