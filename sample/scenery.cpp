// The sea, and what stands in it.
#include <cmath>
#include <numbers>

#include "sample/banks.h"
#include "sample/mesh_builder.h"
#include "sample/painting.h"

namespace sample {
namespace {

constexpr float kCircle = 2 * std::numbers::pi_v<float>;
constexpr float kHorizon = 9800;

enum Texture { kStone, kWalls, kPlates };

/// A point of a surface, and one behind it.
struct SurfacePoint {
  Vec3 position, behind;
};

/// A surface of flat faces through a grid of points.
template <class Point>
void AddFaces(MeshBuilder& mesh, int rows, int columns, const Point& point) {
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      const SurfacePoint first = point(row, column);
      const Vec3 a = first.position, b = point(row + 1, column).position, c = point(row + 1, column + 1).position,
                 d = point(row, column + 1).position;
      const Vec3 outwards = (a + c) * 0.5f - first.behind;
      for (const auto& corners : {std::array{a, b, c}, std::array{a, c, d}}) {
        if (title::LengthSquared(title::Cross(corners[1] - corners[0], corners[2] - corners[0])) > 1e-6f) {
          mesh.AddFace(corners, outwards);
        }
      }
    }
  }
}

Vec3 OnCircle(float turn, float radius, float height) {
  return {radius * std::cos(kCircle * turn), height, radius * std::sin(kCircle * turn)};
}

Model MakeSea() {
  MeshBuilder water(0);
  constexpr float kRadii[] = {0, 60, 250, 800, 2000, 5000, kHorizon};
  AddFaces(water, 6, 32, [&](int row, int column) -> SurfacePoint {
    return {OnCircle(float(column) / 32, kRadii[row], 0), {0, -kHorizon, 0}};
  });
  return {"sea", {MakeMaterial("sea", -1)}, {water.Finish()}};
}

/// Beaches, grass where it is flat, and rock.
Vec4 LandColor(const MeshVertex& vertex) {
  const Vec3& place = vertex.position;
  const Light rock{0.6f, 0.5f, 0.44f}, grass{0.36f, 0.5f, 0.18f}, sand{0.95f, 0.82f, 0.60f};
  const float isFlat = Ramp(0.66f, 0.86f, vertex.normal.y) * Ramp(4, 9, place.y);
  const Light land = Mix(rock * (0.8f + 0.4f * Noise(place.x * 0.13f, place.z * 0.13f)), grass, isFlat);
  const Light light = Mix(sand, land, Ramp(3, 6, place.y + 4 * vertex.normal.y - 3));
  return {light.x, light.y, light.z, 1};
}

Model FinishLand(const std::string& name, MeshBuilder& land) {
  land.Smooth();
  land.MapColor(LandColor);
  land.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    const Vec3& place = vertex.position;
    return Vec2{place.x + 0.7f * place.y, place.z + 0.7f * place.y} * (1 / 40.f);  // so that it shows on cliffs, too
  });
  return {name, {MakeMaterial("basic", kStone)}, {land.Finish()}};
}

/// Land with ridges and steep sides, another one for each seed.
Model MakeIsland(const std::string& name, float seed, float height) {
  MeshBuilder land(0);
  constexpr int kRows = 18, kColumns = 40;
  constexpr float kRadius = 420;
  AddFaces(land, kRows, kColumns, [=](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows;
    Vec3 place = OnCircle(float(column % kColumns) / kColumns, kRadius * part, 0);
    place.z *= 0.62f;
    const float coast = 0.6f + 0.38f * Noise(place.x / 130 + 5 + seed, place.z / 130 + 5);
    const float ridge = 1 - std::abs(2 * Clouds(place.x / 210 + 9 + seed, place.z / 150 + 3, 3) - 1);
    const float slope = std::max(coast - part, 0.f) / coast;
    place.y = height * std::pow(slope, 1.25f) * (0.25f + 0.9f * ridge * ridge) +
              30 * slope * Noise(place.x / 28, place.z / 28) - 12 * Ramp(coast - 0.05f, coast + 0.15f, part);
    return {place, {place.x, -1000, place.z}};
  });
  return FinishLand(name, land);
}

/// A pillar of rock.
Model MakeRock() {
  MeshBuilder rock(0);
  constexpr int kRows = 12, kColumns = 14;
  AddFaces(rock, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float height = 110 * part - 8;
    const float width =
        row == kRows ? 0 : 26 * (1.15f - 0.75f * std::pow(part, 1.6f) + 0.35f * std::pow(1 - part, 6.f));
    const Vec3 middle{10 * part * part, height, -6 * part};
    const float rough = 0.65f + 0.7f * Noise(turn * 5, height / 24, 5);
    return {middle + OnCircle(turn, width * rough, 7 * Noise(turn * 7, part * 9, 7)), middle};
  });
  return FinishLand("rock", rock);
}

/// Wide enough to fly through.
Model MakeArch() {
  MeshBuilder arch(0);
  constexpr int kRows = 22, kColumns = 10;
  AddFaces(arch, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float angle = kCircle / 2 * part;
    const Vec3 middle{95 * std::cos(angle), 105 * std::sin(angle) - 10, 0};
    const float width = 17 + 20 * std::pow(std::abs(std::cos(angle)), 3.f);
    const float rough = width * (0.7f + 0.6f * Noise(turn * 4, part * 13, 4));
    const float across = rough * std::cos(kCircle * turn);
    return {middle + Vec3{across * std::cos(angle), across * std::sin(angle), 1.3f * rough * std::sin(kCircle * turn)},
            middle};
  });
  return FinishLand("arch", arch);
}

class Building {
 public:
  void AddBlock(const Vec3& low, const Vec3& high) { AddBox(walls_, low, high); }
  void AddPlate(const Vec3& low, const Vec3& high) { AddBox(plates_, low, high); }

  Model Finish(const std::string& name) {
    for (MeshBuilder* const mesh : {&walls_, &plates_}) {
      mesh->MapTexture([](const MeshVertex& vertex) -> Vec2 {
        const Vec3 &place = vertex.position, &normal = vertex.normal;
        if (std::abs(normal.y) > 0.5f) return Vec2{place.x, place.z} * (1 / 32.f);
        return Vec2{std::abs(normal.x) > 0.5f ? +place.z : +place.x, place.y} * (1 / 32.f);
      });
    }
    title::Material walls = MakeMaterial("basic", kWalls);
    walls.specular = {0.4f, 0.4f, 0.4f, 1};
    walls.shininess = 30;
    return {name, {walls, MakeMaterial("basic", kPlates)}, {walls_.Finish(), plates_.Finish()}};
  }

 private:
  static void AddBox(MeshBuilder& mesh, const Vec3& low, const Vec3& high) {
    const Vec3 middle = (low + high) * 0.5f, half = (high - low) * 0.5f;
    for (int axis = 0; axis < 3; ++axis) {
      for (const float side : {-1.f, 1.f}) {
        Vec3 outwards{0, 0, 0}, u{0, 0, 0}, v{0, 0, 0};
        outwards[axis] = side;
        u[(axis + 1) % 3] = half[(axis + 1) % 3];
        v[(axis + 2) % 3] = half[(axis + 2) % 3];
        const Vec3 centre = middle + outwards * half[axis];
        mesh.AddFace(std::array{centre - u - v, centre + u - v, centre + u + v, centre - u + v}, outwards);
      }
    }
  }

  MeshBuilder walls_{0}, plates_{1};
};

Model MakeTower() {
  Building tower;
  tower.AddPlate({-30, -10, -30}, {30, 6, 30});
  tower.AddBlock({-22, 6, -22}, {22, 70, 22});
  tower.AddBlock({-16, 70, -22}, {22, 128, 12});
  tower.AddBlock({-10, 128, -16}, {14, 172, 6});
  for (const float height : {70.f, 128.f, 172.f}) tower.AddPlate({-16, height, -20}, {16, height + 1.5f, 8});
  tower.AddPlate({0, 172, -6}, {1.2f, 214, -4.8f});
  return tower.Finish("tower");
}

/// Stands on legs in the sea.
Model MakeStation() {
  Building station;
  for (const float x : {-34.f, 26.f}) {
    for (const float z : {-24.f, 16.f}) station.AddPlate({x, -20, z}, {x + 8, 26, z + 8});
  }
  station.AddPlate({-42, 26, -32}, {42, 31, 32});
  station.AddBlock({-36, 31, -26}, {-4, 52, 4});
  station.AddBlock({-30, 52, -20}, {-14, 62, -4});
  station.AddPlate({12, 31, -18}, {17, 84, -13});
  station.AddPlate({-16, 78, -17}, {40, 81, -14});
  station.AddPlate({8, 31, 8}, {38, 33, 28});
  return station.Finish("station");
}

Painting PaintStone() {
  constexpr int kSize = 256, kPeriod = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            const float layers = Clouds(u * 0.5f, v * 2.5f, 3, kPeriod / 2);
            return {Light{1, 0.98f, 0.95f} * (0.22f + 0.5f * layers + 0.5f * Clouds(u * 2, v * 2, 4, 2 * kPeriod))};
          }};
}

/// Rows of windows; somebody is at home behind some of them.
Painting PaintWalls() {
  constexpr int kSize = 256, kWindows = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kWindows, v = y / kSize * kWindows;
            const float column = std::floor(u), row = std::floor(v);
            const bool isWindow = std::abs(u - column - 0.5f) < 0.38f && std::abs(v - row - 0.5f) < 0.3f;
            const float who = Noise(column * 3.7f + 0.5f, row * 5.3f + 0.5f);
            if (!isWindow) return {Light{0.5f, 0.5f, 0.52f} * (0.8f + 0.3f * Noise(u * 6, v * 6))};
            return {who > 0.68f ? Light{2.2f, 1.5f, 0.7f} : Light{0.03f, 0.05f, 0.08f} * (0.6f + who)};
          }};
}

Painting PaintPlates() {
  constexpr int kSize = 128;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float edge = std::min({x, y, kSize - x, kSize - y});
            return {Light{0.42f, 0.41f, 0.40f} * (0.6f + 0.4f * Ramp(0, 3, edge)) *
                    (0.7f + 0.5f * Clouds(x / 16, y / 16, 3))};
          }};
}

}  // namespace

Bank MakeScenery() {
  return {{MakeSea(), MakeIsland("island", 0, 190), MakeIsland("hills", 40, 110), MakeRock(), MakeArch(), MakeTower(),
           MakeStation()},
          {MakeTexture(PaintStone()), MakeTexture(PaintWalls()), MakeTexture(PaintPlates())}};
}

}  // namespace sample
