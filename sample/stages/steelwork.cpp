/*
 * Gathers parts in two meshes, one of steel and one of light, and makes a model of them. Blocks,
 * bodies and towers are built on their own, get colors and texture coordinates in metres, and are
 * then appended to the steel. Finish comes last and only once, since it rescales the steel's
 * coordinates in place.
 */
#include "sample/stages/steelwork.h"

#include <array>
#include <cmath>

namespace sample {
namespace {

void Append(Mesh& mesh, const Mesh& part) {
  const size_t first = mesh.vertices.size();
  mesh.vertices.insert(mesh.vertices.end(), part.vertices.begin(), part.vertices.end());
  // A part counts its vertices from 0: behind 24 others, its index 3 becomes 27. Indices of 16
  // bits limit a mesh to 65536 vertices.
  for (const uint16_t index : part.indices) mesh.indices.push_back(uint16_t(first + index));
}

Vec4 Shaded(const Vec4& color, float light) { return {color.x * light, color.y * light, color.z * light, color.w}; }

constexpr float kFoot = 0.5f;  ///< of the light

/// Around a body that has so many sides, in metres.
void WrapTexture(Mesh& body, const std::vector<MeshBuilder::Section>& sections, int sides) {
  float radius = 0;
  for (const MeshBuilder::Section& section : sections) radius = std::max(radius, section.halfWidth);
  for (size_t i = 0; i < body.vertices.size(); ++i) {
    // Relies on sides + 1 vertices for each section, so that the texture can close. With 12 sides,
    // vertex 12 ends the first ring at turn 1, and vertex 13 begins the second one at 0.
    const float turn = float(i % size_t(sides + 1)) / float(sides);
    body.vertices[i].coordinates = {kCircle * radius * turn, sections[i / size_t(sides + 1)].z};
  }
}

}  // namespace

void Steelwork::AddBlock(const Vec3& low, const Vec3& high, const Slopes& slopes, const Vec4& color) {
  // Bit 0 of a corner's number means right, bit 1 top, bit 2 back. Corner 3 is right, top and
  // front, moved inwards by slopes.right and slopes.front.
  const auto corner = [&](int i) -> Vec3 {
    if (!(i & 2)) return {i & 1 ? +high.x : +low.x, low.y, i & 4 ? +high.z : +low.z};
    return {i & 1 ? high.x - slopes.right : low.x + slopes.left, high.y,
            i & 4 ? high.z - slopes.back : low.z + slopes.front};
  };
  const struct {
    std::array<int, 4> corners;
    Vec3 outwards;
  } kFaces[] = {{{0, 1, 3, 2}, {0, 0, -1}}, {{4, 5, 7, 6}, {0, 0, 1}}, {{0, 2, 6, 4}, {-1, 0, 0}},
                {{1, 3, 7, 5}, {1, 0, 0}},  {{2, 3, 7, 6}, {0, 1, 0}}, {{0, 1, 5, 4}, {0, -1, 0}}};
  const bool stands = low.y < 1;
  MeshBuilder block(0);
  for (const auto& [corners, outwards] : kFaces) {
    if (stands && outwards.y < 0) continue;
    block.AddFace(std::array{corner(corners[0]), corner(corners[1]), corner(corners[2]), corner(corners[3])}, outwards);
  }
  const float middle = (low.y + high.y) / 2;
  // Vertices lie only at the two heights, so a standing block from 0 to 20 has half the light at
  // 0, all of it at 20, and a gradient between.
  block.MapColor([&](const MeshVertex& vertex) -> Vec4 {
    if (vertex.normal.y < -0.5f) return Shaded(color, kFoot);
    return Shaded(color, stands && vertex.position.y < middle ? kFoot : 1);
  });
  // Leaves out the axis that a face looks along most. A slope counts as level up to about 41
  // degrees.
  block.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    const Vec3 &place = vertex.position, &normal = vertex.normal;
    if (std::abs(normal.y) > 0.75f) return {place.x, place.z};
    return {std::abs(normal.x) > std::abs(normal.z) ? +place.z : +place.x, place.y};
  });
  AddMesh(block.Finish());
}

void Steelwork::AddBody(const std::vector<MeshBuilder::Section>& sections, float x, int sides, const Vec4& color) {
  MeshBuilder body(0);
  body.AddBody(sections, x, sides);
  body.MapColor([&](const MeshVertex& vertex) { return Shaded(color, 0.8f + 0.2f * vertex.normal.y); });
  Mesh mesh = body.Finish();
  WrapTexture(mesh, sections, sides);
  AddMesh(mesh);
}

void Steelwork::AddTower(float x, float z, const std::vector<Ring>& rings, int sides, const Vec4& color) {
  std::vector<MeshBuilder::Section> sections;
  // Built lying down, with the heights along z, until Standing turns it upright. The first ring
  // has to be the foot.
  for (const auto& [height, radius] : rings) sections.push_back({height, -z, radius, radius});
  MeshBuilder tower(0);
  tower.AddBody(sections, x, sides);
  Mesh mesh = tower.Finish();
  WrapTexture(mesh, sections, sides);
  mesh = Standing(mesh);
  for (MeshVertex& vertex : mesh.vertices) {
    vertex.color = Shaded(color, vertex.position.y < rings.front().height + 1 ? kFoot : 1);
  }
  AddMesh(mesh);
}

void Steelwork::AddMesh(const Mesh& mesh) { Append(steel_, mesh); }

void Steelwork::AddLamps(const Vec3& from, const Vec3& to, const Vec3& across, const Vec4& color) {
  constexpr float kCore = 0.06f;
  // A thin bright core in a wide glow. Only the opacity falls: 0.9 in the middle becomes 0.27 at
  // the core's edge.
  const std::pair<float, float> lines[] = {{-1, 0}, {-kCore, 0.3f}, {0, 1}, {kCore, 0.3f}, {1, 0}};
  const size_t first = light_.vertices.size();
  for (const auto& [side, light] : lines) {
    for (const Vec3& end : {from, to}) {
      light_.vertices.push_back({.position = end + across * side,
                                 .normal = {0, 1, 0},
                                 .color = {color.x, color.y, color.z, color.w * light}});
    }
  }
  for (size_t i = 0; i + 1 < std::size(lines); ++i) {
    for (const size_t corner : {0, 1, 3, 0, 3, 2}) light_.indices.push_back(uint16_t(first + 2 * i + corner));
  }
}
void Steelwork::AddLight(const Mesh& light) { Append(light_, light); }

Model Steelwork::Finish(const std::string& name, LandTexture texture, float size) {
  // With a size of 8, 20 metres become 2.5 repeats.
  for (MeshVertex& vertex : steel_.vertices) vertex.coordinates = vertex.coordinates * (1 / size);
  Model model{name, {MakeMaterial("basic", texture)}, {steel_}};
  if (!light_.vertices.empty()) sample::AddMesh(model, light_, MakeLight());
  return model;
}

Model Join(const std::string& name, const std::vector<Model>& parts) {
  Model whole{name, {}, {}};
  for (const Model& part : parts) {
    // The number in mesh.material counts within its own part, so the material itself is handed on.
    for (const Mesh& mesh : part.meshes) sample::AddMesh(whole, mesh, part.materials[mesh.material]);
  }
  return whole;
}

}  // namespace sample
