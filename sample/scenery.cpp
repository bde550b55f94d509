// The sea, and what stands in it.
#include <cmath>

#include "sample/banks.h"
#include "sample/landscape.h"

namespace sample {
namespace {

// Builds the sea and the six kinds of things that stand in it, in code rather than from files. The
// sea, the two islands, the rock and the arch are grids: a function gives `AddFaces` a place on
// the surface and a second point behind it for each row and column. The natural ones then go
// through `FinishLand` with `LandColor`, while the tower and the station are put together from
// boxes. `MakeScenery` collects them for one bank. The sea lies at y = 0, so shapes reach below it
// to hide their lower ends.
constexpr float kHorizon = 9800;

Model MakeSea() {
  MeshBuilder water(0);
  // The rings lie closer together near the middle, where the sea is seen from nearby. Row 0 has
  // radius 0, so its columns meet in one point.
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
  // Grass needs both: a normal that points well upwards and a height above 4.
  const float isFlat = Ramp(0.66f, 0.86f, vertex.normal.y) * Ramp(4, 9, place.y);
  const Light land = Mix(rock * (0.8f + 0.4f * Noise(place.x * 0.13f, place.z * 0.13f)), grass, isFlat);
  // Flat ground has a normal of 1 and turns from sand to land between heights 2 and 5, an upright
  // side between 6 and 9.
  const Light light = Mix(sand, land, Ramp(3, 6, place.y + 4 * vertex.normal.y - 3));
  return {light.x, light.y, light.z, 1};
}

/// Land with ridges and steep sides, another one for each seed.
Model MakeIsland(const std::string& name, float seed, float height) {
  MeshBuilder land(0);
  constexpr int kRows = 18, kColumns = 40;
  constexpr float kRadius = 420;
  AddFaces(land, kRows, kColumns, [=](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows;
    // The last column takes the place of the first, so that the noise closes the ring without a
    // step.
    Vec3 place = OnCircle(float(column % kColumns) / kColumns, kRadius * part, 0);
    place.z *= 0.62f;
    const float coast = 0.6f + 0.38f * Noise(place.x / 130 + 5 + seed, place.z / 130 + 5);
    // Highest where the clouds are at 0.5, falling off to both sides, which gives a sharp crest.
    const float ridge = 1 - std::abs(2 * Clouds(place.x / 210 + 9 + seed, place.z / 150 + 3, 3) - 1);
    // 1 in the middle and 0 from the coast on. The lower limit also keeps a negative number out of
    // the fractional power below.
    const float slope = std::max(coast - part, 0.f) / coast;
    place.y = height * std::pow(slope, 1.25f) * (0.25f + 0.9f * ridge * ridge) +
              30 * slope * Noise(place.x / 28, place.z / 28) - 12 * Ramp(coast - 0.05f, coast + 0.15f, part);
    return {place, {place.x, -1000, place.z}};
  });
  return FinishLand(name, land, LandColor);
}

/// A pillar of rock.
Model MakeRock() {
  MeshBuilder rock(0);
  constexpr int kRows = 12, kColumns = 14;
  AddFaces(rock, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float height = 110 * part - 8;
    // The last row has width 0 and closes the top. The foot is 26 * 1.5 = 39 wide, 8 below the
    // sea.
    const float width =
        row == kRows ? 0 : 26 * (1.15f - 0.75f * std::pow(part, 1.6f) + 0.35f * std::pow(1 - part, 6.f));
    const Vec3 middle{10 * part * part, height, -6 * part};
    const float rough = 0.65f + 0.7f * Noise(turn * 5, height / 24, 5);
    return {middle + OnCircle(turn, width * rough, 7 * Noise(turn * 7, part * 9, 7)), middle};
  });
  return FinishLand("rock", rock, LandColor);
}

/// Wide enough to fly through.
Model MakeArch() {
  MeshBuilder arch(0);
  constexpr int kRows = 22, kColumns = 10;
  AddFaces(arch, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float angle = kCircle / 2 * part;
    // Half an ellipse, from x = 95 over a top of y = 95 to x = -95, with both ends at y = -10.
    const Vec3 middle{95 * std::cos(angle), 105 * std::sin(angle) - 10, 0};
    // 17 at the top and 37 at the feet, before the noise.
    const float width = 17 + 20 * std::pow(std::abs(std::cos(angle)), 3.f);
    const float rough = width * (0.7f + 0.6f * Noise(turn * 4, part * 13, 4));
    const float across = rough * std::cos(kCircle * turn);
    return {middle + Vec3{across * std::cos(angle), across * std::sin(angle), 1.3f * rough * std::sin(kCircle * turn)},
            middle};
  });
  return FinishLand("arch", arch, LandColor);
}

Model MakeTower() {
  Building tower;
  tower.AddPlate({-30, -10, -30}, {30, 6, 30});
  tower.AddBlock({-22, 6, -22}, {22, 70, 22});
  tower.AddBlock({-16, 70, -22}, {22, 128, 12});
  tower.AddBlock({-10, 128, -16}, {14, 172, 6});
  // Ledges where one block ends: each lies on the top of the block that ends at its height.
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

}  // namespace

Bank MakeScenery() {
  // Add new models at the end: a model's place in its bank is part of its number, as crew.cpp
  // shows.
  return {{MakeSea(), MakeIsland("island", 0, 190), MakeIsland("hills", 40, 110), MakeRock(), MakeArch(), MakeTower(),
           MakeStation()},
          MakeLandTextures()};
}

}  // namespace sample
