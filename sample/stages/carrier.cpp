// The ship that the aircraft start from.
#include <cmath>
#include <random>

#include "sample/machines/ship.h"
#include "sample/scenes/crew.h"

namespace sample {
namespace {

// Builds the models of a ship whose bow points to -z and whose deck lies at height 0: the ship
// itself, a shield and two sets of wheels. MakeCarrier fills one Ship with the deck and another
// with the hull and tower, and finishes each as a mesh of the same model. The helpers add shapes
// to the Ship they are given, so Finish has to come after them. The parked wheels are the ordinary
// ones with a soft shadow as a further mesh.
constexpr Vec4 kSteel{0.42f, 0.43f, 0.44f, 1}, kHull{0.50f, 0.54f, 0.58f, 1}, kTower{0.72f, 0.76f, 0.80f, 1},
    kWhite{0.80f, 0.80f, 0.76f, 1}, kYellow{0.78f, 0.56f, 0.06f, 1}, kRed{0.55f, 0.06f, 0.04f, 1},
    kDark{0.07f, 0.075f, 0.08f, 1}, kGlass{0.03f, 0.05f, 0.07f, 1};

constexpr float kStern = 112, kPort = -33, kStarboard = 31;

/// Plates with an edge of dirt, each of its own grey.
void AddDeck(Ship& ship) {
  constexpr float kPlate = 8;
  // The fixed seed and the plain remainder give the same greys on every run; a tone lies between
  // 0.85 and 1.147.
  std::mt19937 random(7);
  for (float z = kBow; z < kStern; z += kPlate) {
    for (float x = kPort; x < kStarboard; x += kPlate) {
      const float tone = 0.85f + 0.3f * float(random() % 100) / 100;
      const float right = std::min(x + kPlate, kStarboard), rear = std::min(z + kPlate, kStern);
      ship.AddLine(x, right, z, rear, {kSteel.x * tone, kSteel.y * tone, kSteel.z * tone, 1}, 0);
    }
  }
  // The catapult's track, and the lines that keep people away from it.
  ship.AddLine(-0.22f, 0.22f, kBow, 24, kDark);
  ship.AddLine(-0.5f, -0.3f, kBow, 24, kWhite);
  ship.AddLine(0.3f, 0.5f, kBow, 24, kWhite);
  for (const float x : {-8.f, 8.f}) {
    for (float z = kBow + 2; z < 60; z += 5) ship.AddLine(x - 0.2f, x + 0.2f, z, z + 3, x < 0 ? kRed : kYellow);
  }
  for (const float x : {kPort + 0.6f, kStarboard - 1}) ship.AddLine(x, x + 0.4f, kBow, kStern, kYellow);
  for (float z = kBow + 4; z < kStern; z += 12) {
    for (const float x : {kPort - 0.2f, kStarboard - 0.2f}) {
      ship.AddBox({x, -0.4f, z}, {x + 0.4f, 0.25f, z + 0.4f}, {1, 0.8f, 0.35f, 1});
    }
  }
}

void AddHull(Ship& ship) {
  // Ends 0.02 below the plates of the deck, so that the two surfaces don't share a plane and
  // flicker.
  ship.AddBox({kPort, -3, kBow}, {kStarboard, -0.02f, kStern}, kHull, 2);
  ship.AddBox({-17, -26, kBow + 22}, {17, -3, kStern - 6}, kHull, 5);
}

void AddTower(Ship& ship) {
  constexpr float kLeft = 17, kRight = 27;
  ship.AddBox({kLeft, 0, 8}, {kRight, 9, 44}, kTower, -0.6f);
  ship.AddBox({kLeft + 1, 9, 10}, {kRight - 1, 14, 36}, kTower);
  // Reaches 0.2 beyond the storey it surrounds on each side, so the glass shows as a band from
  // 10.8 to 12.6.
  ship.AddBox({kLeft + 0.8f, 10.8f, 9.8f}, {kRight - 0.8f, 12.6f, 36.2f}, kGlass);
  ship.AddBox({kLeft + 0.5f, 14, 9}, {kRight - 0.5f, 14.6f, 37}, kHull);
  ship.AddBox({kLeft + 3, 14.6f, 16}, {kRight - 3, 19, 28}, kTower);
  ship.AddMast(22, 22, 19, 37, 0.7f, kTower);
  ship.AddMast(22, 30, 14, 26, 0.4f, kTower);
  ship.AddBox({18, 29, 21.7f}, {26, 29.5f, 22.3f}, kTower);
  ship.AddBox({19.5f, 24, 20.8f}, {24.5f, 26.6f, 21.2f}, kDark);
  ship.AddBox({kLeft - 0.1f, 3, 14}, {kLeft, 6, 17}, kWhite);
}

title::Material MakePaint() { return MakeShiny(0.12f, 12); }

/// Stands up behind an aircraft, against its flames. It turns about its front edge.
Model MakeShield() {
  Ship shield;
  shield.AddBox({-5, -0.3f, 0}, {5, 0.04f, 4.2f}, kTower);
  // The last argument puts the stripes at 0.06, just above the shield's top at 0.04.
  for (const float x : {-4.6f, 4.2f}) shield.AddLine(x, x + 0.4f, 0.3f, 3.9f, kRed, 0.06f);
  return {"shield", {MakePaint()}, {shield.Finish()}};
}

/// The wheels of an aircraft that stands `kWheels` above the deck.
Model MakeWheels() {
  Ship wheels;
  const struct { float x, z; } kLegs[] = {{0, -3.2f}, {-1.5f, 1.6f}, {1.5f, 1.6f}};
  for (const auto& [x, z] : kLegs) {
    wheels.AddMast(x, z, -1.7f, -0.1f, 0.09f, kWhite);
    for (const float side : {-0.16f, 0.16f}) {
      MeshBuilder tyre(0);
      tyre.AddBody(
          {{-0.09f, 0, 0.01f, 0.01f}, {-0.08f, 0, 0.30f, 0.30f}, {0.08f, 0, 0.30f, 0.30f}, {0.09f, 0, 0.01f, 0.01f}});
      wheels.AddWheel(tyre.Finish(), {x + side, -1.6f, z}, kDark);
    }
  }
  return {"wheels", {MakePaint()}, {wheels.Finish()}};
}

/// The wheels of one that has been parked, with its shadow: the title draws none for it.
Model MakeParkedWheels() {
  // This is 0.05 above the lowest point of the tyres, -1.6 - 0.3 = -1.9, so the shadow isn't in
  // the plane they stand on.
  constexpr float kDeck = -1.85f;
  constexpr int kSides = 24;
  constexpr struct {
    float z, halfWidth, halfLength;
  } kOvals[] = {{-0.5f, 1.7f, 8}, {2.2f, 6, 3.4f}};  // below the body, and below the wings
  constexpr struct { float radius, shade; } kRings[] = {{0, 0.6f}, {0.45f, 0.5f}, {0.75f, 0.22f}, {1, 0}};
  Mesh shadow;
  for (const auto& [z, halfWidth, halfLength] : kOvals) {
    const size_t first = shadow.vertices.size();
    for (const auto& [radius, shade] : kRings) {
      // One vertex more than there are sides: the last repeats the place of the first. A ring has
      // 25 and an oval 100, so both ovals fit easily into 16-bit indices.
      for (int side = 0; side <= kSides; ++side) {
        const float turn = kCircle * float(side) / kSides;
        shadow.vertices.push_back(
            {.position = {radius * halfWidth * std::sin(turn), kDeck, z + radius * halfLength * std::cos(turn)},
             .normal = {0, 1, 0},
             .color = {0, 0, 0, shade}});
      }
    }
    for (size_t ring = 0; ring + 1 < std::size(kRings); ++ring) {
      for (int side = 0; side < kSides; ++side) {
        // For side 2 between rings 1 and 2 of the second oval, inner is 100 + 25 + 2 = 127 and
        // outer is 152. At the centre, where the radius is 0, one triangle of each pair has no
        // area.
        const size_t inner = first + ring * (kSides + 1) + size_t(side), outer = inner + kSides + 1;
        for (const size_t index : {inner, outer, outer + 1, inner, outer + 1, inner + 1}) {
          shadow.indices.push_back(uint16_t(index));
        }
      }
    }
  }
  Model wheels = MakeWheels();
  wheels.name = "parked_wheels";
  AddMesh(wheels, shadow, MakeUnlit("basic", -1, kCovers | title::kMaterialTwoSided));
  return wheels;
}

}  // namespace

std::vector<Model> MakeCarrier() {
  Ship deck, rest;
  AddDeck(deck);
  AddHull(rest);
  AddTower(rest);
  return {{"carrier", {MakePaint()}, {deck.Finish(), rest.Finish()}}, MakeShield(), MakeWheels(), MakeParkedWheels()};
}

}  // namespace sample
