// What the lands of the stages are built of.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "sample/painting.h"
#include "sample/writers/mesh_builder.h"
#include "sample/writers/texture_writer.h"

namespace sample {

/// Of MakeLandTextures.
enum LandTexture { kStone, kWalls, kPlates, kArmour, kRigging };
std::vector<TextureImage> MakeLandTextures();

/// A point of a surface, and one behind it.
struct SurfacePoint {
  Vec3 position, behind;
};
/// A surface of flat faces through a grid of points, of which `point(row, column)` tells one.
void AddFaces(MeshBuilder& mesh, int rows, int columns, const std::function<SurfacePoint(int row, int column)>& point);

inline Vec3 OnCircle(float turn, float radius, float height) {
  return {radius * std::cos(kCircle * turn), height, radius * std::sin(kCircle * turn)};
}

/// Rock and earth, in these colors.
Model FinishLand(const std::string& name, MeshBuilder& land, const std::function<Vec4(const MeshVertex&)>& color);

/// Beaches, grass where it is flat, and rock.
Vec4 LandColor(const MeshVertex& vertex);

/// Walls with windows, and plates of metal. Its materials are these two.
class Building {
 public:
  void AddBlock(const Vec3& low, const Vec3& high) { AddBox(walls_, low, high); }
  void AddPlate(const Vec3& low, const Vec3& high) { AddBox(plates_, low, high); }
  Model Finish(const std::string& name);

 private:
  static void AddBox(MeshBuilder& mesh, const Vec3& low, const Vec3& high);

  MeshBuilder walls_{0}, plates_{1};
};

/// Something that stands in a square of land, by its distance from the middle.
struct Place {
  const char* model;
  float x, z, turn, scale;
};
using Square = std::vector<Place>;

/// What is above the water of the models of a square, or above another height, as one model.
Model MakeSquare(const std::string& name, const Square& square, const std::map<std::string, Model>& models,
                 float lowest = 0);
/// Water around what stands in a square, which throws its shadow on it. Its waves fit together every 1200 metres.
void AddWater(Model& square, float width, float depth);

/// A file of what can be hit in squares: rock and earth, buildings, and the water around them, if they have any.
std::string MakeLandCollisions(std::vector<Model> squares, float waterWidth = 0, float waterDepth = 0);

}  // namespace sample
