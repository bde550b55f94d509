// Aircraft that are known by their shapes: each does one thing.
#include <array>
#include <cmath>

#include "sample/machines/machines.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

constexpr Vec4 kSand{0.52f, 0.45f, 0.33f, 1}, kRed{0.62f, 0.07f, 0.04f, 1}, kOlive{0.23f, 0.26f, 0.19f, 1},
    kNavy{0.12f, 0.17f, 0.25f, 1};
// The rack's length lies along y, so -90 would point it exactly along -z, where the noses look. At
// -75 a missile leaves 15 degrees above that.
constexpr float kAhead = -75;  ///< the pitch of a mount whose missiles leave for the front

/// Lies along y, the way that it leaves.
Model MakeRack() {
  Ship rack;
  rack.AddMast(0, 0, -1.7f, 1.3f, 0.17f, kPale);
  rack.AddMast(0, 0, 1.3f, 1.9f, 0.16f, kStripe);
  return Paint("rack", rack);
}
// The missile leaves from the tip of the rack, y = 1.9 in the model, so a longer rack needs a new
// place here.
const Mount kRack{MakeRack, {{0, 1.9f, 0}}};

// The glass reaches from 1.2 sizes before z to 1.5 sizes behind it: the lancer's, at -2.2 with
// size 1, runs from -3.4 to -0.7. Its ends taper to 0.05 whatever the size.
void AddCockpit(Ship& ship, float z, float y, float size) {
  ship.AddBody({{z - 1.2f * size, y, 0.05f, 0.05f},
                {z - 0.4f * size, y + 0.1f * size, 0.34f * size, 0.3f * size},
                {z + 0.5f * size, y + 0.1f * size, 0.32f * size, 0.28f * size},
                {z + 1.5f * size, y, 0.05f, 0.05f}},
               kWindow);
}

/// A boomerang, bright enough to be seen in a swarm.
Model MakeScout() {
  Ship scout;
  scout.AddBody({{-2.6f, 0, 0.04f, 0.04f}, {-1.6f, 0, 0.5f, 0.36f}, {0.8f, 0, 0.62f, 0.42f}, {2.4f, 0, 0.36f, 0.32f}},
                kPale);
  // The outer section of this panel is repeated, number for number, as the first one of the next
  // call, so that the two meet without a gap at the bend.
  scout.AddWings({0.3f, 0, -1.4f, 1.5f, 0.26f}, {3.2f, 0.35f, 0.9f, 2.1f, 0.12f}, kStripe);
  scout.AddWings({3.2f, 0.35f, 0.9f, 2.1f, 0.12f}, {4.6f, -0.3f, 2.4f, 3, 0.04f}, kPale);
  scout.AddBody({{-2.8f, 0, 0.03f, 0.03f}, {-2.5f, 0, 0.14f, 0.14f}, {-2.2f, 0, 0.03f, 0.03f}}, kGlow, 0, 8);
  return Paint("scout", scout);
}

/// Two tails, and its missile between them.
Model MakeLancer() {
  Ship lancer;
  lancer.AddBody({{-4.6f, 0, 0.03f, 0.03f}, {-3, 0, 0.5f, 0.46f}, {0, 0, 0.72f, 0.6f}, {2.4f, 0, 0.44f, 0.4f}}, kSand);
  AddCockpit(lancer, -2.2f, 0.36f, 1);
  lancer.AddWings({0.4f, 0, -1.2f, 1.2f, 0.24f}, {6.2f, 0.3f, -0.2f, 0.9f, 0.06f}, kSand);
  // The red tip is laid over the sand wing and must be thicker to show. At x = 4.9 the wing has
  // thinned from 0.24 to about 0.1, and the tip has 0.14 there.
  lancer.AddWings({4.9f, 0.25f, -0.7f, 1.1f, 0.14f}, {6.4f, 0.32f, -0.3f, 0.9f, 0.06f}, kRed);
  for (const float x : {-2.1f, 2.1f}) {
    lancer.AddBody({{-2, 0, 0.05f, 0.05f}, {-1, 0, 0.34f, 0.34f}, {4.6f, 0, 0.16f, 0.16f}}, kOlive, x, 10);
    lancer.AddBox({x - 0.06f, 0, 3.4f}, {x + 0.06f, 1.7f, 4.6f}, kRed, -0.02f);
  }
  // Joins the two fins a little below their tops at 1.7, and so spans the distance between the
  // booms.
  lancer.AddBox({-2.1f, 1.4f, 3.6f}, {2.1f, 1.5f, 4.4f}, kSand);
  return Paint("lancer", lancer);
}

Model MakeHelicopter() {
  Ship body;
  body.AddBody({{-4.4f, -0.3f, 0.1f, 0.1f},
                {-3.4f, -0.2f, 0.9f, 0.9f},
                {-1, 0, 1.2f, 1.35f},
                {1.6f, 0.2f, 0.9f, 1},
                {3, 0.5f, 0.36f, 0.4f},
                {8, 0.8f, 0.2f, 0.2f}},
               kOlive);
  AddCockpit(body, -2.9f, 0.35f, 2.1f);
  body.AddBox({-0.7f, 1.2f, -1.4f}, {0.7f, 1.9f, 1.6f}, kGrey, -0.2f);
  body.AddMast(0, 0, 1.9f, 2.6f, 0.16f, kDark);
  body.AddWings({0.8f, -0.2f, -0.8f, 0.6f, 0.2f}, {3, -0.4f, -0.5f, 0.5f, 0.1f}, kGrey);
  body.AddWings({0.1f, 0.8f, 6.6f, 7.8f, 0.1f}, {1.8f, 0.8f, 6.9f, 7.7f, 0.04f}, kRed);
  body.AddBox({-0.08f, 0.8f, 7.1f}, {0.08f, 2.8f, 8.3f}, kRed, -0.02f);
  // The mount in the table, at x = 2.6 and y = -1.2, sits just below the pod on that side, whose
  // underside is at -1.
  for (const float x : {-2.6f, 2.6f}) body.AddBody({{-1.6f, -0.7f, 0.3f, 0.3f}, {1, -0.7f, 0.3f, 0.3f}}, kDark, x, 10);
  for (const float x : {-1.1f, 1.1f}) body.AddBox({x - 0.08f, -2, -3}, {x + 0.08f, -1.8f, 1.8f}, kDark);
  Model model = Paint("helicopter", body);

  // Its blades are too fast to be seen, but not what they glitter.
  constexpr float kReach = 6.6f, kHeight = 2.6f;
  constexpr int kSides = 24;
  MeshBuilder rotor(0);
  // A point of the rim at a multiple of 15 degrees. The last triangle asks for side 24, a full
  // circle, which lands on side 0 again and closes the disc.
  const auto rim = [&](int side) -> Vec3 {
    const float angle = kCircle * float(side) / kSides;
    return {kReach * std::cos(angle), kHeight, kReach * std::sin(angle)};
  };
  for (int side = 0; side < kSides; ++side) {
    rotor.AddFace(std::array<Vec3, 3>{{{0, kHeight, 0}, rim(side), rim(side + 1)}}, {0, 1, 0});
  }
  // The fan has vertices at its hub and rim alone, so the opacity rises evenly from 0.06 in the
  // middle to 0.26 at the edge. kReach needs no capture because it is constexpr.
  rotor.MapColor([](const MeshVertex& vertex) -> Vec4 {
    const float out = std::hypot(vertex.position.x, vertex.position.z) / kReach;
    return {0.75f, 0.8f, 0.9f, 0.06f + 0.2f * out};
  });
  AddMesh(model, rotor.Finish(), MakeLight());
  return model;
}

/// An airship with a rack of mines along its keel.
Model MakeMinelayer() {
  Ship ship;
  ship.AddBody({{-15, 0, 0.3f, 0.3f},
                {-13, 0, 2.4f, 2.3f},
                {-6, 0, 4.5f, 4.2f},
                {3, 0, 4.5f, 4.2f},
                {11, 0, 2.4f, 2.2f},
                {15, 0, 0.4f, 0.4f}},
               kSand, 0, 18);
  // The band lies where the hull keeps a constant 4.5 by 4.2 and stands out by 0.12, so that the
  // two surfaces do not fight for the same depth.
  ship.AddBody({{-5, 0, 4.62f, 4.32f}, {-3.4f, 0, 4.62f, 4.32f}}, kRed, 0, 18);
  ship.AddWings({1.4f, 0, 9.4f, 13, 0.3f}, {6, 0, 12, 14.5f, 0.1f}, kRed);
  for (const float y : {-5.5f, 1.f}) ship.AddBox({-0.15f, y, 10}, {0.15f, y + 4.5f, 14}, kRed);
  ship.AddBox({-1.2f, -6, -7}, {1.2f, -4, 4}, kGrey, -0.3f);
  ship.AddBox({-1.25f, -5.4f, -7.1f}, {1.25f, -4.6f, -4}, kWindow);
  // Three mines, starting at -2, 0 and 2, each 1.4 long with gaps of 0.6. Their tops at -5.7 reach
  // into the box above, whose underside is at -6.
  for (float z = -2; z < 4; z += 2)
    ship.AddBody({{z, -6.4f, 0.1f, 0.1f}, {z + 0.7f, -6.4f, 0.7f, 0.7f}, {z + 1.4f, -6.4f, 0.1f, 0.1f}}, kGlow, 0, 8);
  for (const float x : {-6.f, 6.f}) {
    // x / 2 is the inner end of the arm, inside the hull. For x = -6 it is the larger value, so
    // min and max sort the corners: -6 to -3 on that side, 3 to 6 on the other.
    ship.AddBox({std::min(x, x / 2), -2.2f, 1}, {std::max(x, x / 2), -1.9f, 2}, kGrey);
    ship.AddBody({{0, -2, 0.5f, 0.5f}, {3, -2, 0.7f, 0.7f}, {3.6f, -2, 0.1f, 0.1f}}, kDark, x, 10);
  }
  return Paint("minelayer", ship);
}

constexpr float kTransportEngine = 0.9f;
// Read by the model and by the table of machines, so the nozzles and the engines stay together. It
// must stand above kMachines, which reads it while it is initialised.
const std::vector<Vec3> kTransportEngines = {{-7.5f, 0.2f, 2.4f}, {7.5f, 0.2f, 2.4f}};

Model MakeTransport() {
  Ship ship;
  ship.AddBody({{-18, -0.8f, 0.1f, 0.1f},
                {-16, -0.4f, 1.6f, 1.5f},
                {-12, 0, 2.7f, 2.7f},
                {5, 0, 2.7f, 2.7f},
                {12, 0.9f, 1.5f, 1.7f},
                {18, 1.8f, 0.2f, 0.4f}},
               kNavy, 0, 18);
  ship.AddBody({{-10.5f, 0, 2.8f, 2.8f}, {-9.3f, 0, 2.8f, 2.8f}}, kStripe, 0, 18);
  ship.AddBox({-1.7f, 0.8f, -16.6f}, {1.7f, 1.7f, -14.4f}, kWindow, -0.1f);
  ship.AddWings({1.5f, 2.2f, -5, 2.4f, 0.9f}, {22, 1.5f, 0.5f, 3, 0.2f}, kNavy);
  ship.AddWings({19, 1.7f, -0.3f, 2.9f, 0.4f}, {22.2f, 1.6f, 0.4f, 3.1f, 0.24f}, kStripe);
  ship.AddBox({-0.25f, 1.4f, 12.5f}, {0.25f, 8.4f, 17.5f}, kNavy, -0.05f);
  ship.AddWings({0.2f, 8.2f, 13.5f, 17.2f, 0.4f}, {7.5f, 8.4f, 15.8f, 17.8f, 0.1f}, kStripe);
  for (const Vec3& engine : kTransportEngines) {
    // The last section ends at the engine's own z with a radius of 0.9, the same as
    // kTransportEngine; a nozzle of another width needs both changed.
    ship.AddBody({{-5, engine.y, 0.8f, 0.8f}, {-4.4f, engine.y, 1.2f, 1.2f}, {+engine.z, engine.y, 0.9f, 0.9f}}, kGrey,
                 engine.x, 12);
  }
  return Paint("transport", ship);
}

// Fits the rear of the hull, 0.46 by 0.42 at z = 3.6, where the table places the engine.
constexpr float kRacerEngine = 0.42f;

Model MakeRacer() {
  Ship racer;
  racer.AddBody({{-6.4f, 0, 0.02f, 0.02f}, {-4, 0, 0.34f, 0.3f}, {0, 0, 0.6f, 0.52f}, {3.6f, 0, 0.46f, 0.42f}}, kPale);
  AddCockpit(racer, -2, 0.32f, 0.9f);
  racer.AddWings({0.4f, 0, -0.4f, 3.4f, 0.22f}, {3.6f, -0.5f, 3, 4.2f, 0.05f}, kNavy);
  racer.AddWings({0.2f, 0.1f, -4.1f, -3, 0.08f}, {1.7f, 0.3f, -3.2f, -2.7f, 0.03f}, kStripe);
  racer.AddWings({3.5f, -0.5f, 2.8f, 4.3f, 0.1f}, {3.9f, 1, 3.8f, 4.7f, 0.04f}, kStripe);
  return Paint("racer", racer);
}

constexpr float kBomberEngine = 0.8f;
const std::vector<Vec3> kBomberEngines = {{-4, 0.5f, 5.6f}, {4, 0.5f, 5.6f}};

/// A wing alone, with guns in its nose.
Model MakeBomber() {
  Ship ship;
  ship.AddBody({{-9, 0, 0.2f, 0.1f}, {-6.5f, 0.1f, 1.7f, 0.9f}, {-1, 0.2f, 2.8f, 1.5f}, {5, 0.1f, 1.8f, 0.8f}}, kDark,
               0, 16);
  ship.AddBox({-0.9f, 0.9f, -6.2f}, {0.9f, 1.5f, -4.4f}, kWindow, -0.2f);
  ship.AddWings({1, 0, -6.5f, 5, 1.3f}, {9, 0.2f, -0.5f, 6.2f, 0.7f}, kDark);
  // Starts with the section at which the inner wing ended, so the two join; the thickness falls
  // from 0.7 to 0.1 on the way out.
  ship.AddWings({9, 0.2f, -0.5f, 6.2f, 0.7f}, {20, 0.9f, 8, 10.5f, 0.1f}, kGrey);
  ship.AddWings({17.6f, 0.8f, 6.1f, 9.6f, 0.32f}, {20.2f, 0.9f, 8, 10.7f, 0.16f}, kRed);
  for (const Vec3& engine : kBomberEngines) {
    ship.AddBody({{-3, engine.y, 0.7f, 0.6f}, {-1, engine.y + 0.2f, 1.1f, 0.9f}, {+engine.z, engine.y, 0.9f, 0.8f}},
                 kGrey, engine.x, 12);
  }
  // These barrels end at z = -10, where the table places the guns; x and y match as well.
  for (const float x : {-1.2f, 1.2f}) ship.AddBody({{-10, -0.2f, 0.12f, 0.12f}, {-6, -0.2f, 0.2f, 0.2f}}, kPale, x, 8);
  return Paint("bomber", ship);
}

/// A missile that is as large as an aircraft: the title shows it at three times this size.
Model MakeRam() {
  // 3.8 long here, so about 11.4 as shown. The body is drawn in two colours that meet at z = -1.1
  // with the same radius of 0.25.
  Ship ram;
  ram.AddBody({{-2, 0, 0.02f, 0.02f}, {-1.6f, 0, 0.16f, 0.16f}, {-1.1f, 0, 0.25f, 0.25f}}, kStripe);
  ram.AddBody({{-1.1f, 0, 0.25f, 0.25f}, {1.5f, 0, 0.25f, 0.25f}, {1.8f, 0, 0.18f, 0.18f}}, kPale);
  for (const float z : {-0.7f, 0.9f}) ram.AddBody({{z, 0, 0.26f, 0.26f}, {z + 0.16f, 0, 0.26f, 0.26f}}, kDark);
  ram.AddWings({0.2f, 0, -0.4f, 0.9f, 0.06f}, {1.1f, 0, 0.6f, 1, 0.02f}, kRed);
  ram.AddBox({-0.03f, 0.2f, 0.9f}, {0.03f, 0.9f, 1.6f}, kRed);
  ram.AddBox({-0.03f, -0.9f, 0.9f}, {0.03f, -0.2f, 1.6f}, kRed);
  return Paint("ram", ram);
}

// Ties each kind to its own actor number, model and strength. Engines, guns and mounts are given
// in the coordinates of the models above, so a change to a shape has to be followed here. The
// helicopter and the minelayer list no engines.
const Machines kMachines{
    {kScout,
     {.actorKind = 5,
      .make = MakeScout,
      .engines = {{0, 0, 2.4f}},
      .engineRadius = 0.3f,
      .durability = 10,
      .score = 800,
      .flags = title::kKindGrows}},
    {kLancer,
     {.actorKind = 6,
      .make = MakeLancer,
      .mount = &kRack,
      .mountPlace = {0, -0.9f, 0},
      .mountPitch = kAhead,
      .engines = {{0, 0, 2.4f}},
      .engineRadius = 0.36f,
      .durability = 30,
      .score = 800,
      .flags = title::kKindGrows}},
    {kHelicopter,
     {.actorKind = 7,
      .make = MakeHelicopter,
      .mount = &kRack,
      .mountPlace = {2.6f, -1.2f, 0},
      .mountPitch = kAhead,
      .durability = 50,
      .score = 400,
      .flags = title::kKindGrows,
      .markRadius = 5}},
    {kMinelayer,
     {.actorKind = 8,
      .make = MakeMinelayer,
      .mount = &kRack,
      .mountPlace = {0, -7, -1},
      .mountPitch = kAhead,
      .durability = 80,
      .score = 600,
      .markRadius = 8,
      .isLarge = true}},
    {kTransport,
     {.actorKind = 9,
      .make = MakeTransport,
      .engines = kTransportEngines,
      .engineRadius = kTransportEngine,
      .durability = 150,
      .score = 1500,
      .markRadius = 10,
      .isLarge = true}},
    {kRacer,
     {.actorKind = 13,
      .make = MakeRacer,
      .engines = {{0, 0, 3.6f}},
      .engineRadius = kRacerEngine,
      .durability = 20,
      .score = 400,
      .flags = title::kKindGrows}},
    {kBomber,
     {.actorKind = 18,
      .make = MakeBomber,
      .mount = &kRack,
      .mountPlace = {0, -1.6f, 0},
      .mountPitch = kAhead,
      .guns = {{-1.2f, -0.2f, -10}, {1.2f, -0.2f, -10}},
      .engines = kBomberEngines,
      .engineRadius = kBomberEngine,
      .durability = 160,
      .score = 1500,
      .markRadius = 9,
      .isLarge = true}},
    {kRam,
     {.actorKind = 31,
      .make = MakeRam,
      .engines = {{0, 0, 1.8f}},
      .engineRadius = 0.2f,
      .durability = 40,
      .score = 800,
      .flags = title::kKindPassesBy}},
};

}  // namespace
}  // namespace sample
