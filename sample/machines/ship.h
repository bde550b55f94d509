// Puts steel together: ships, and what stands on them. Every part has a color of its own.
#pragma once

#include <array>
#include <vector>

#include "sample/writers/mesh_builder.h"

namespace sample {

// Collects one colored mesh from simple solids, with the bow towards -z and y upwards. Each public
// Add method builds its part with a MeshBuilder or takes a finished mesh, and ends in the private
// Add, which paints the part in a single color and appends it. Parts aren't joined or cut where
// they meet, so they may overlap. Finish gives the mesh as it is at that moment.
class Ship {
 public:
  /// Between two corners of a deck, `taper` narrower at its lower end.
  void AddBox(const Vec3& low, const Vec3& high, const Vec4& color, float taper = 0) {
    // The bits of i choose the corner: 1 for x, 2 for y, 4 for z. Corner 5 has high x, low y and
    // high z; being a low one, it moves inwards by `taper` on both x and z.
    const auto corner = [&](int i) -> Vec3 {
      const float narrow = i & 2 ? 0 : taper;
      return {i & 1 ? high.x - narrow : low.x + narrow, i & 2 ? +high.y : +low.y,
              i & 4 ? high.z - narrow : low.z + narrow};
    };
    // The corners go around the edge of each face: 0, 1, 3, 2, because 0, 1, 2, 3 would cross over
    // itself.
    const struct {
      std::array<int, 4> corners;
      Vec3 outwards;
    } kFaces[] = {{{0, 1, 3, 2}, {0, 0, -1}}, {{4, 5, 7, 6}, {0, 0, 1}}, {{0, 2, 6, 4}, {-1, 0, 0}},
                  {{1, 3, 7, 5}, {1, 0, 0}},  {{2, 3, 7, 6}, {0, 1, 0}}, {{0, 1, 5, 4}, {0, -1, 0}}};
    for (const auto& [corners, outwards] : kFaces) {
      AddFace({corner(corners[0]), corner(corners[1]), corner(corners[2]), corner(corners[3])}, outwards, color);
    }
  }
  void AddFace(const std::array<Vec3, 4>& corners, const Vec3& outwards, const Vec4& color) {
    MeshBuilder builder(0);
    builder.AddFace(corners, outwards);
    Add(builder.Finish(), color);
  }
  /// Painted on the deck.
  void AddLine(float left, float right, float front, float rear, const Vec4& color, float height = 0.02f) {
    AddFace({{{left, height, front}, {right, height, front}, {right, height, rear}, {left, height, rear}}}, {0, 1, 0},
            color);
  }
  void AddMast(float x, float z, float from, float to, float radius, const Vec4& color) {
    MeshBuilder builder(0);
    // Built lying along z and then set upright, so `from` and `to` become heights, and z goes in
    // negated to allow for that turn. A radius of 0.5 shrinks to 0.35 at the top.
    builder.AddBody({{from, -z, radius, radius}, {to, -z, radius * 0.7f, radius * 0.7f}}, x, 8);
    Add(Standing(builder.Finish()), color);
  }

  /// Its axis lies across the ship.
  void AddWheel(Mesh wheel, const Vec3& place, const Vec4& color) {
    for (MeshVertex& vertex : wheel.vertices) {
      // A quarter turn around y: the axis (0, 0, 1) becomes (1, 0, 0). It is no mirror image, so
      // faces keep their winding. Normals turn as well, but only positions are moved to the place.
      for (Vec3* const vector : {&vertex.position, &vertex.normal}) *vector = {vector->z, vector->y, -vector->x};
      vertex.position += place;
    }
    Add(wheel, color);
  }

  // The mesh still belongs to the ship: the reference is valid as long as the ship is, and shows
  // parts that are added later.
  const Mesh& Finish() const { return mesh_; }

  /// Straight sides between cross-sections, front to back, with a flat deck.
  struct Section {
    float z, deck, halfWidth;
    float keel, keelHalfWidth;
  };
  void AddHull(const std::vector<Section>& sections, const Vec4& color, const Vec4& deckColor) {
    const auto side = [](const Section& at, float x) -> std::array<Vec3, 2> {
      return {{{x * at.halfWidth, at.deck, at.z}, {x * at.keelHalfWidth, at.keel, at.z}}};
    };
    // Two neighbors make one piece of the hull, so three sections give two pieces. The list must
    // not be empty, since its first and last sections are closed below.
    for (size_t i = 1; i < sections.size(); ++i) {
      const Section &front = sections[i - 1], &rear = sections[i];
      for (const float x : {-1.f, 1.f}) {
        const auto [high, low] = side(front, x);
        const auto [rearHigh, rearLow] = side(rear, x);
        // Where the hull widens towards the rear, as at a bow, its sides look slightly forwards,
        // so z is negative.
        AddFace({high, rearHigh, rearLow, low}, {x, 0, front.halfWidth < rear.halfWidth ? -0.3f : 0.3f}, color);
      }
      const auto left = side(front, -1), right = side(front, 1), rearLeft = side(rear, -1), rearRight = side(rear, 1);
      AddFace({left[0], right[0], rearRight[0], rearLeft[0]}, {0, 1, 0}, deckColor);
      AddFace({left[1], right[1], rearRight[1], rearLeft[1]}, {0, -1, 0}, color);
    }
    const Section &bow = sections.front(), &stern = sections.back();
    const auto close = [&](const Section& at, float z) {
      const auto left = side(at, -1), right = side(at, 1);
      AddFace({left[0], right[0], right[1], left[1]}, {0, 0, z}, color);
    };
    close(bow, -1);
    close(stern, 1);
  }
  /// Round along z.
  void AddBody(const std::vector<MeshBuilder::Section>& sections, const Vec4& color, float x = 0, int sides = 12) {
    MeshBuilder body(0);
    body.AddBody(sections, x, sides);
    Add(body.Finish(), color);
  }
  /// A pair of them.
  void AddWings(const MeshBuilder::Profile& root, const MeshBuilder::Profile& tip, const Vec4& color) {
    MeshBuilder wings(0);
    wings.AddWingPair(root, tip);
    Add(wings.Finish(), color);
  }

 private:
  void Add(const Mesh& part, const Vec4& color) {
    // A part counts its vertices from 0, so its indices move up by what is already there: index 2
    // of a part added after 24 vertices becomes 26. Indices have 16 bits, so a ship has room for
    // 65536 vertices.
    const size_t first = mesh_.vertices.size();
    for (MeshVertex vertex : part.vertices) {
      vertex.color = color;
      mesh_.vertices.push_back(vertex);
    }
    for (const uint16_t index : part.indices) mesh_.indices.push_back(uint16_t(first + index));
  }

  Mesh mesh_;
};

}  // namespace sample
