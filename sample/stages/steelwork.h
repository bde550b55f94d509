// Large things of steel: sloped blocks, pipes, and lamps that shine on what is around them.
#pragma once

#include <string>
#include <vector>

#include "sample/stages/landscape.h"

namespace sample {

/// How far the upper face of a block lies within the lower one. Below 0 it stands out.
struct Slopes {
  float left = 0, right = 0, front = 0, back = 0;
};

class Steelwork {
 public:
  /// Its foot is darker than its top. What stands on the ground has no lower face.
  void AddBlock(const Vec3& low, const Vec3& high, const Slopes& slopes = {}, const Vec4& color = kSteel);
  /// Round along z, front to back.
  void AddBody(const std::vector<MeshBuilder::Section>& sections, float x = 0, int sides = 12,
               const Vec4& color = kSteel);
  /// Round and upright, by heights and radii.
  struct Ring {
    float height, radius;
  };
  void AddTower(float x, float z, const std::vector<Ring>& rings, int sides = 12, const Vec4& color = kSteel);
  /// With its texture coordinates in metres.
  void AddMesh(const Mesh& mesh);

  /// A line of light that fades to both sides, as far as `across` leads.
  void AddLamps(const Vec3& from, const Vec3& to, const Vec3& across, const Vec4& color);
  void AddLight(const Mesh& light);

  /// `size`: metres that the texture covers.
  Model Finish(const std::string& name, LandTexture texture, float size);

  static constexpr Vec4 kSteel{1, 1, 1, 1};

 private:
  Mesh steel_, light_;
};

/// One model of several.
Model Join(const std::string& name, const std::vector<Model>& parts);

constexpr Vec4 kAmberLamp{1.7f, 0.56f, 0.09f, 0.9f}, kRedLamp{2, 0.16f, 0.08f, 0.9f}, kBlueLamp{0.25f, 0.9f, 2, 0.9f};

}  // namespace sample
