// Puts meshes together. x points right, y up, and z backwards, in metres.
#pragma once

#include <functional>
#include <numbers>

#include "sample/writers/model_bank_writer.h"

namespace sample {

using title::Vec2, title::Vec3, title::Vec4;

constexpr float kCircle = 2 * std::numbers::pi_v<float>;

class MeshBuilder {
 public:
  explicit MeshBuilder(uint32_t material) { mesh_.material = material; }

  /// An ellipse across the z axis.
  struct Section {
    float z, y, halfWidth, halfHeight;
  };
  /// A round body through its sections, front to back.
  void AddBody(const std::vector<Section>& sections, float x = 0, int sides = 20);

  /// The profile of a wing where it begins or ends: from its front edge to its rear edge.
  struct Profile {
    float x, y, front, rear, thickness;
  };
  /// A wing, fin or plate.
  void AddWing(const Profile& root, const Profile& tip);
  void AddWingPair(const Profile& root, const Profile& tip);

  /// A flat face with three or four corners, seen from the side that `outwards` points to.
  void AddFace(std::span<const Vec3> corners, const Vec3& outwards);

  /// Rounds the edges between faces that have nearly the same direction.
  void Smooth();

  /// Gives each vertex its place in the texture.
  void MapTexture(const std::function<Vec2(const MeshVertex&)>& place);
  void MapColor(const std::function<Vec4(const MeshVertex&)>& color);

  const Mesh& Finish() const { return mesh_; }

 private:
  uint16_t AddVertex(const Vec3& position, const Vec3& normal);

  Mesh mesh_;
};

/// Bodies are built along z. This one stands upright: what was behind is above now, and what was above is in front.
Mesh Standing(Mesh mesh);

}  // namespace sample
