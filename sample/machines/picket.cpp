// What guards a convoy: a ship full of missiles, and a light that searches the sea.
#include <array>
#include <cmath>

#include "sample/banks.h"
#include "sample/machines/machines.h"

namespace sample {
namespace {

/// Its antenna turns in the middle of the cells that the missiles leave.
Model MakeMissileShip() {
  Ship ship;
  ship.AddHull(
      {{-48, 9, 0.2f, 3, 0.1f}, {-32, 7, 7, -2, 3}, {0, 6, 9, -2, 7}, {34, 6, 8.5f, -2, 7}, {44, 6, 7, -2, 5.5f}},
      kGrey, kDeckGrey);
  ship.AddBox({-5.5f, 6, 14}, {5.5f, 14, 32}, kPale, -0.5f);
  ship.AddBox({-5, 14, 15}, {5, 18, 24}, kPale, -0.5f);
  ship.AddBox({-5.2f, 15.2f, 14.8f}, {5.2f, 16.8f, 22}, kWindow);
  ship.AddBox({-7.5f, 6, -22}, {7.5f, 8.4f, 8}, kStripe, 0.3f);
  // Five rows of two lids, from z = -20 to 8, each 4 long with gaps of 2. The last one ends flush
  // with the box below.
  for (float z = -20; z < 6; z += 6) {
    for (const float x : {-6.4f, 2.8f}) ship.AddBox({x, 8.4f, z}, {x + 3.6f, 9, z + 4}, kDark);
  }
  // Stands at z = -7 like the mount place of the antenna, which turns just above its top.
  ship.AddMast(0, -7, 8, 21, 0.8f, kPale);
  for (const float x : {-9.1f, 9.f}) ship.AddBox({x, 3.6f, -10}, {x + 0.1f, 4.8f, 36}, kStripe);
  return Paint("missile_ship", ship);
}
Model MakeAntenna() {
  Ship antenna;
  antenna.AddBox({-6, -1.6f, -0.5f}, {6, 1.8f, 0.2f}, kPale, 0.5f);
  // Lies against the front of the panel and sticks out by 0.2, so that the panel doesn't hide it.
  antenna.AddBox({-5.6f, -0.2f, -0.7f}, {5.6f, 0.3f, -0.5f}, kGlow);
  antenna.AddBox({-0.6f, -2, 0}, {0.6f, 1, 1.6f}, kDark);
  return Paint("antenna", antenna);
}
// Measured from the antenna at height 22: -13 brings the muzzles down to 9, the top of the lids.
// The x of 4.6 is the middle of a lid, and z = -7 and -1 both fall on lids while the antenna looks
// ahead.
const Mount kAntenna{MakeAntenna, {{-4.6f, -13, 0}, {4.6f, -13, 0}, {-4.6f, -13, 6}, {4.6f, -13, 6}}, 2};

// Shared by the arms of the tower, the mount place and the mark, so that they move together.
constexpr float kLampHeight = 62;

Model MakeLightTower() {
  Ship tower;
  // Four legs that go down to -30, so they don't end at the surface.
  for (const float x : {-7.f, 5.8f}) {
    for (const float z : {-7.f, 5.8f}) tower.AddBox({x, -30, z}, {x + 1.2f, 14, z + 1.2f}, kGrey);
  }
  tower.AddBox({-9, 14, -9}, {9, 16.5f, 9}, kDeckGrey, 1.5f);
  for (int band = 0; band < 5; ++band) {
    // Bands of 8 from 16.5 to 56.5, where the upper platform begins. The half width shrinks from
    // 4.4 to 2.6, and each band tapers a little itself.
    const float low = 16.5f + 8 * float(band), half = 4.4f - 0.45f * float(band);
    tower.AddBox({-half, low, -half}, {half, low + 8, half}, band % 2 ? kPale : kStripe, -0.22f);
  }
  tower.AddBox({-5, 56.5f, -5}, {5, 57.5f, 5}, kDeckGrey, 0.8f);
  // Two arms, 8.4 apart on the inside, which leaves room for the lamp with its radius of 3 to tip
  // between them.
  for (const float x : {-4.6f, 4.2f}) tower.AddBox({x, 57.5f, -0.4f}, {x + 0.4f, kLampHeight + 1, 0.4f}, kGrey);
  return Paint("light_tower", tower);
}
Model MakeLamp() {
  Ship lamp;
  lamp.AddBody({{-2.4f, 0, 2.9f, 2.9f}, {-1.6f, 0, 3, 3}, {1.6f, 0, 2, 2}, {2.6f, 0, 0.4f, 0.4f}}, kDark, 0, 14);
  // The bright lens: it reaches 0.2 beyond the dark front at -2.4 and ends at -2.41, so the two
  // faces never share a plane and flicker.
  lamp.AddBody({{-2.6f, 0, 0.1f, 0.1f}, {-2.41f, 0, 2.6f, 2.6f}}, {4, 4.2f, 4.4f, 1}, 0, 14);
  return Paint("lamp", lamp);
}
const Mount kLamp{MakeLamp, {{0, 0, -3}}};

const Machines kMachines{
    {kMissileShip,
     {.actorKind = 25,
      .make = MakeMissileShip,
      .mount = &kAntenna,
      .mountPlace = {0, 22, -7},
      .durability = 140,
      .score = 1500,
      .marks = {{0, 10, 0}},
      .markRadius = 16,
      .isLarge = true}},
    {kLightTower,
     {.actorKind = 24,
      .make = MakeLightTower,
      .mount = &kLamp,
      .mountPlace = {0, kLampHeight, 0},
      .durability = 60,
      .score = 600,
      .marks = {{0, kLampHeight - 4, 0}},
      .markRadius = 9,
      .isLarge = true}},
};

}  // namespace

std::vector<Model> MakeSearchlight() {
  constexpr float kLength = 460, kWidth = 34, kLens = 2.6f;
  constexpr int kSteps = 10, kSides = 4;
  MeshBuilder beam(0);
  const auto point = [](int step, int side) -> Vec3 {
    // Squaring puts the rows close together near the lens, where the light changes fastest: the
    // first is 4.6 long, the last 87.4.
    const float along = std::pow(float(step) / kSteps, 2.f), half = std::lerp(kLens, kWidth, along);
    return {half * float(side) / kSides, 0, -kLength * along};
  };
  for (int step = 0; step < kSteps; ++step) {
    for (int side = -kSides; side < kSides; ++side) {
      beam.AddFace(
          std::array{point(step, side), point(step, side + 1), point(step + 1, side + 1), point(step + 1, side)},
          {0, 1, 0});
    }
  }
  beam.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Recovers from the corner's place what point() put in: 0 to 1 along the beam, and -1 to 1
    // across it.
    const float along = -vertex.position.z / kLength;
    const float across = vertex.position.x / std::lerp(kLens, kWidth, along);
    const float light = along > 0 ? (1 - along) * (1 - along) : 0;  // no edge at the lens
    // The square takes the light to 0 at both sides, so the flat beam has no visible edges.
    return {0.8f, 0.92f, 1, 0.55f * light * (1 - across * across)};
  });

  MeshBuilder glare(0);
  constexpr int kRays = 20;
  constexpr float kGlare = 26;
  const auto rim = [](int ray) -> Vec3 {
    const float angle = kCircle * float(ray) / kRays;
    // At z = -3, just in front of the lens, so that the lamp doesn't cover it.
    return {kGlare * std::cos(angle), kGlare * std::sin(angle), -3};
  };
  for (int ray = 0; ray < kRays; ++ray) {
    glare.AddFace(std::array<Vec3, 3>{{{0, 0, -3}, rim(ray), rim(ray + 1)}}, {0, 0, -1});
  }
  glare.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Only the middle corner is nearer than 1; the rim lies at 26. The light falls evenly from 1
    // to 0 between them.
    return {0.85f, 0.95f, 1, std::hypot(vertex.position.x, vertex.position.y) < 1 ? 1.f : 0.f};
  });
  return {{"beam", {MakeLight()}, {beam.Finish()}}, {"glare", {MakeLight()}, {glare.Finish()}}};
}

}  // namespace sample
