// Boats, guns that stand in the way, and a cruiser of the sky in parts.
#include "sample/machines/machines.h"

namespace sample {
namespace {

/// 34 metres long, with the foam that it leaves on the water.
Model MakeBoat() {
  Ship boat;
  // A section holds its z, the height and half width of the deck, then the height and half width
  // of the keel. Behind the bow the keel lies at -1, below the foam at 0.5.
  boat.AddHull(
      {{-18, 4.6f, 0.1f, 1, 0.05f}, {-10, 4, 2.9f, -1, 1.4f}, {2, 3.4f, 3.7f, -1, 2.6f}, {16, 3.2f, 3.4f, -1, 2.6f}},
      kGrey, kDeckGrey);
  boat.AddBox({-2.2f, 3.4f, 0}, {2.2f, 6.4f, 8}, kPale, -0.2f);
  boat.AddBox({-2.3f, 5, -0.1f}, {2.3f, 6, 5}, kWindow);
  boat.AddBox({-1.6f, 6.4f, 2}, {1.6f, 7.4f, 6}, kGrey);
  boat.AddMast(0, 5, 7, 14, 0.25f, kPale);
  boat.AddBox({-1.8f, 10.5f, 4.8f}, {1.8f, 11, 5.2f}, kPale);
  boat.AddBox({-2.4f, 3.2f, 10}, {-1, 5, 15}, kDeckGrey);
  boat.AddBox({1, 3.2f, 10}, {2.4f, 5, 15}, kDeckGrey);
  // The strips are 0.1 thick and x is their lower side, so -3.6 and 3.5 give outer faces at -3.6
  // and 3.6.
  for (const float x : {-3.6f, 3.5f}) boat.AddBox({x, 2.2f, -6}, {x + 0.1f, 2.9f, 15}, kStripe);
  Model model = Paint("patrol_boat", boat);

  MeshBuilder foam(0);
  constexpr float kFoamHeight = 0.5f;
  for (const float side : {-1.f, 1.f}) {
    const Vec3 bow[] = {
        {0, kFoamHeight, -17}, {side * 4, kFoamHeight, 0}, {side * 15, kFoamHeight, 46}, {side * 9, kFoamHeight, 46}};
    foam.AddFace(bow, {0, 1, 0});
    const Vec3 wake[] = {
        {0, kFoamHeight, 14}, {side * 3, kFoamHeight, 14}, {side * 5, kFoamHeight, 70}, {0, kFoamHeight, 70}};
    foam.AddFace(wake, {0, 1, 0});
  }
  // Opacity falls with z and reaches zero at 60. The wake starts at 14 with about 0.61 and its far
  // end at 70 is clamped to 0; for negative z the limit of 0.8 holds. Vertices alone are coloured,
  // and the faces blend between them.
  foam.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return {1, 1, 1, std::clamp(0.8f - vertex.position.z / 75, 0.f, 0.8f)};
  });
  AddMesh(model, foam.Finish(), MakeLight());
  return model;
}

constexpr float kGunSize = 1.1f, kHeavyGunSize = 2.2f;

/// Turns about its origin, with two barrels along -z.
Model MakeGun(const char* name, float size) {
  // Every length is multiplied by size, so both guns share one shape. Barrels() repeats the place
  // of the muzzles and has to follow a change of the barrels here.
  Ship gun;
  gun.AddBody({{-1.7f * size, 0.2f * size, 0.5f * size, 0.4f * size},
               {-0.9f * size, 0.3f * size, 1.1f * size, 0.8f * size},
               {1.2f * size, 0.3f * size, 1.1f * size, 0.9f * size},
               {1.8f * size, 0.2f * size, 0.6f * size, 0.5f * size}},
              kPale, 0, 10);
  for (const float x : {-0.5f, 0.5f}) {
    gun.AddBody(
        {{-4.2f * size, 0.2f * size, 0.17f * size, 0.17f * size}, {-1 * size, 0.2f * size, 0.2f * size, 0.2f * size}},
        kDark, x * size, 8);
    gun.AddBody({{-4.4f * size, 0.2f * size, 0.26f * size, 0.26f * size},
                 {-3.8f * size, 0.2f * size, 0.26f * size, 0.26f * size}},
                kStripe, x * size, 8);
  }
  return Paint(name, gun);
}

/// Two missiles on their rails.
Model MakeLauncher() {
  Ship launcher;
  launcher.AddBox({-1, -1, -2.5f}, {1, 1.4f, 2.5f}, kPale, 0.3f);
  for (const float x : {-1.9f, 1.9f}) {
    launcher.AddBox({x - 0.35f, -0.4f, -6}, {x + 0.35f, 0, 5}, kDark);
    launcher.AddBody({{-8.5f, 0.8f, 0.05f, 0.05f}, {-7.2f, 0.8f, 0.6f, 0.6f}, {4.5f, 0.8f, 0.6f, 0.6f}}, kGrey, x, 10);
    launcher.AddBody({{-8.6f, 0.8f, 0.06f, 0.06f}, {-7.2f, 0.8f, 0.63f, 0.63f}}, kStripe, x, 10);
  }
  return Paint("launcher", launcher);
}
// The places lie 0.4 ahead of the noses, which end at -8.6, and share the x and y of the two
// missiles.
const Mount kLauncher{MakeLauncher, {{-1.9f, 0.8f, -9}, {1.9f, 0.8f, -9}}, 2};

/// Stands on the ground of the sea or of a river.
Model MakeGunTower() {
  Ship tower;
  // A leg is 1.5 wide and starts at the given corner, so -7 and 5.5 are symmetrical: they cover -7
  // to -5.5 and 5.5 to 7. The depth of -30 takes the legs far below the surface.
  for (const float x : {-7.f, 5.5f}) {
    for (const float z : {-7.f, 5.5f}) tower.AddBox({x, -30, z}, {x + 1.5f, 22, z + 1.5f}, kPale);
  }
  for (const float y : {2.f, 12.f}) tower.AddBox({-6.5f, y, -6.5f}, {6.5f, y + 0.8f, 6.5f}, kGrey);
  tower.AddBox({-10, 22, -10}, {10, 25, 10}, kDeckGrey, 2);
  tower.AddBox({-10.1f, 23.4f, -10.1f}, {10.1f, 24.2f, 10.1f}, kStripe);
  // What the tower carries is mounted at y = 30 and rests on this block, whose top is at 29: the
  // launcher reaches 1 below its origin and the heavy gun about 1.3.
  tower.AddBox({-4, 25, -4}, {4, 29, 4}, kGrey, -0.8f);
  tower.AddMast(8, 8, 25, 40, 0.3f, kPale);
  tower.AddBox({7.4f, 40, 7.4f}, {8.6f, 41.2f, 8.6f}, kGlow);
  return Paint("gun_tower", tower);
}

/// 130 metres.
Model MakeDestroyer() {
  Ship ship;
  ship.AddHull({{-68, 13, 0.2f, 5, 0.1f},
                {-45, 11, 6.5f, -2, 3},
                {-10, 9, 9, -2, 7},
                {40, 8, 9, -2, 7.5f},
                {62, 8, 7.5f, -2, 6}},
               kGrey, kDeckGrey);
  ship.AddBox({-6, 9, -22}, {6, 16, 30}, kPale, -0.5f);
  ship.AddBox({-5, 16, -18}, {5, 23, 0}, kPale, -0.5f);
  ship.AddBox({-5.3f, 19.5f, -18.2f}, {5.3f, 21.4f, -4}, kWindow);
  ship.AddBox({-3, 16, 12}, {3, 24, 22}, kGrey, -0.6f);
  ship.AddMast(0, -6, 23, 44, 0.9f, kPale);
  ship.AddBox({-6, 33, -6.6f}, {6, 34, -5.4f}, kPale);
  ship.AddBox({-3, 27, -9}, {3, 31, -8}, kDark);
  for (const float x : {-9.2f, 9.1f}) ship.AddBox({x, 5, -20}, {x + 0.1f, 6.4f, 50}, kStripe);
  for (float z = 34; z < 54; z += 5) {
    for (const float x : {-4.f, 1.f}) ship.AddBox({x, 8, z}, {x + 3, 9, z + 3}, kDark);
  }
  Model model = Paint("destroyer", ship);
  MeshBuilder foam(0);
  for (const float side : {-1.f, 1.f}) {
    const Vec3 bow[] = {{0, 0.5f, -64}, {side * 10, 0.5f, -20}, {side * 34, 0.5f, 110}, {side * 20, 0.5f, 110}};
    foam.AddFace(bow, {0, 1, 0});
  }
  // Clamped to 0.7 at the bow, where the formula gives about 0.79, and down to 0 at z = 110, the
  // end of the foam, so that no hard edge is left.
  foam.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return {1, 1, 1, std::clamp(0.5f - vertex.position.z / 220, 0.f, 0.7f)};
  });
  AddMesh(model, foam.Finish(), MakeLight());
  return model;
}

/// 220 metres of steel that fly. Its guns are enemies of their own.
Model MakeCruiser() {
  Ship ship;
  ship.AddHull({{-115, 2, 3, -4, 1},
                {-80, 9, 14, -12, 6},
                {-20, 14, 26, -20, 12},
                {60, 14, 30, -20, 14},
                {100, 10, 22, -14, 12}},
               kGrey, kDeckGrey);
  for (const float side : {-1.f, 1.f}) {
    const float x = side * 52;
    ship.AddBody({{-30, -2, 2, 2}, {-20, -2, 11, 11}, {50, -2, 13, 13}, {84, -2, 9, 9}}, kPale, x, 14);
    // Begins inside the engine, whose end at 84 has a radius of 9, and comes out 0.5 behind it, so
    // the glow shows as a disc within the rim.
    ship.AddBody({{83, -2, 8.5f, 8.5f}, {84.5f, -2, 8, 8}}, kBlueGlow, x, 14);
    // For side -1, side * 20 is the larger value, so min and max put the corners in rising order:
    // -52 to -20 there, 20 to 52 on the other side.
    ship.AddBox({std::min(side * 20, x), -5, 0}, {std::max(side * 20, x), 1, 50}, kGrey);
    ship.AddBox({std::min(side * 52, side * 96), -3, 20}, {std::max(side * 52, side * 96), -1, 52}, kDeckGrey);
    const float fin = side * 96;
    ship.AddBox({fin - 1, -10, 14}, {fin + 1, 14, 58}, kGrey);
    ship.AddBox({fin - 1.2f, 7, 13.8f}, {fin + 1.2f, 11, 58.2f}, kStripe);
    for (const float z : {24.f, 35.f, 46.f}) ship.AddBox({fin - 1.1f, -10, z}, {fin + 1.1f, 14, z + 0.6f}, kDark);
    ship.AddBox({fin - 1.6f, -12, 12}, {fin + 1.6f, -9, 60}, kDeckGrey);
  }
  ship.AddBox({-12, 14, 10}, {12, 26, 56}, kPale, -1);
  ship.AddBox({-9, 26, 14}, {9, 36, 36}, kPale, -1);
  ship.AddBox({-9.6f, 30, 13}, {9.6f, 33, 32}, kGlow);
  ship.AddMast(0, 26, 36, 62, 1.2f, kPale);
  // Five bands, starting from -60 to 36, each 12 long with equal gaps. One box passes through the
  // whole hull and comes out on both sides, so no mirrored pair is needed.
  for (float z = -60; z < 60; z += 24) ship.AddBox({-27.5f, 4, z}, {27.5f, 5.2f, z + 12}, kGlow);
  return Paint("sky_cruiser", ship);
}

/// What keeps the cruiser in the air hangs under it.
Model MakeReactor() {
  Ship reactor;
  reactor.AddBody({{-14, 0, 2, 2}, {-9, 0, 8, 8}, {9, 0, 8, 8}, {14, 0, 2, 2}}, kGlow, 0, 14);
  // Three rings of radius 9.5 around the core of 8. Between them gaps of 4.5 remain, from -6 to
  // -1.5 and from 1.5 to 6, through which the core glows.
  for (const float z : {-9.f, -1.5f, 6.f}) reactor.AddBody({{z, 0, 9.5f, 9.5f}, {z + 3, 0, 9.5f, 9.5f}}, kGrey, 0, 14);
  reactor.AddBox({-2, 6, -8}, {2, 22, 8}, kGrey);
  return Paint("reactor", reactor);
}

/// Keeps itself in the air, wherever it is.
Model MakeGunBalloon() {
  Ship balloon;
  balloon.AddBody({{-16, 0, 1, 1}, {-12, 0, 6.5f, 5}, {0, 0, 9, 7}, {12, 0, 6.5f, 5}, {16, 0, 1, 1}}, kPale, 0, 14);
  balloon.AddBody({{-1.5f, 0, 9.3f, 7.3f}, {1.5f, 0, 9.3f, 7.3f}}, kStripe, 0, 14);
  balloon.AddBox({-3, -11, -5}, {3, -6, 5}, kGrey, 1);
  balloon.AddBox({-3, 6, -3}, {3, 9, 3}, kGrey, -1);
  balloon.AddBox({-16, -0.6f, 6}, {16, 0.6f, 13}, kDeckGrey);
  return Paint("gun_balloon", balloon);
}

/// Stands on the cruiser's deck.
Model MakeTurret() {
  Ship turret;
  turret.AddBox({-5, -3, -5}, {5, 0, 5}, kDeckGrey, -1);
  turret.AddBox({-4, 0, -4}, {4, 3, 4}, kStripe, -1);
  return Paint("turret", turret);
}

/// Its barrels look along the street.
Model MakeBunker() {
  Ship bunker;
  bunker.AddBox({-14, -3, -12}, {14, 6, 12}, kDeckGrey, -3);
  bunker.AddBox({-14.2f, 4.4f, -12.2f}, {14.2f, 5.4f, 12.2f}, kStripe, -0.4f);
  bunker.AddBox({-8, 6, -7}, {8, 16, 9}, kGrey, -2);
  bunker.AddBox({-5, 16, -1}, {5, 18, 7}, kPale, -1);
  for (const float x : {-6.f, 5.f}) bunker.AddBox({x, 17, 2}, {x + 1, 19, 3}, kGlow);
  for (const float x : {-2.4f, 2.4f}) {
    // The barrels must agree with the guns of kStreetGun: x = 2.4 to either side, y = 12, and z =
    // -21, the front of the striped ring.
    bunker.AddBody({{-20, 12, 0.8f, 0.8f}, {-6, 12, 1, 1}}, kDark, x, 10);
    bunker.AddBody({{-21, 12, 1.2f, 1.2f}, {-17.5f, 12, 1.2f, 1.2f}}, kStripe, x, 10);
  }
  return Paint("bunker", bunker);
}

// kHeavyGun is defined at the end of this file and so initialised after this constant. Its address
// can be taken already, but its contents must not be read while the constants here are set up.
const Machine kDestroyer{.actorKind = 22,
                         .make = MakeDestroyer,
                         .mount = &kHeavyGun,
                         .mountPlace = {0, 12, -36},
                         .durability = 200,
                         .score = 2000,
                         .marks = {{0, 12, -36}, {0, 16, 12}},
                         .markRadius = 14,
                         .isLarge = true};

const Machine kTower{.actorKind = 21,
                     .make = MakeGunTower,
                     .mount = &kHeavyGun,
                     .mountPlace = {0, 30, 0},
                     .durability = 60,
                     .score = 400,
                     .marks = {{0, 28, 0}},
                     .markRadius = 9,
                     .isLarge = true};
// Built from a copy of the tower, so kTower has to stand above. Model, mount place and marks stay;
// durability, score, actor number and the mount itself differ.
const Machine kLaunchTower = [] {
  Machine tower = Stronger(kTower, 80, 600);
  tower.actorKind = 29;
  tower.mount = &kLauncher;
  return tower;
}();

// The variants made by Stronger reuse the tower's or the destroyer's entry with another durability
// and score. The sky cruiser has no mount or guns in its entry: its guns and its reactor are
// entries with a durability of their own.
const Machines kMachines{
    {kPatrolBoat,
     {.actorKind = 20,
      .make = MakeBoat,
      .mount = &kLightGun,
      .mountPlace = {0, 4.6f, -6},
      .durability = 40,
      .score = 200,
      .marks = {{0, 4, 0}},
      .markRadius = 9,
      .isLarge = true}},
    {kGunTower, kTower},
    {kRiverGun, Stronger(kTower, 150, 800)},
    {kMissileTower, kLaunchTower},
    {kWarship, kDestroyer},
    {kFlagship, Stronger(kDestroyer, 260, 3000)},
    {kCruiserGun,
     {.actorKind = 26,
      .make = MakeTurret,
      .mount = &kHeavyGun,
      .mountPlace = {0, 4, 0},
      .durability = 60,
      .score = 1000,
      .marks = {{0, 4, 0}},
      .markRadius = 9}},
    {kStreetGun,
     {.actorKind = 36,
      .make = MakeBunker,
      .guns = {{-2.4f, 12, -21}, {2.4f, 12, -21}},
      .durability = 100,
      .score = 800,
      .marks = {{0, 10, 0}},
      .markRadius = 14}},
    {kBalloonGun,
     {.actorKind = 30,
      .make = MakeGunBalloon,
      .mount = &kHeavyGun,
      .mountPlace = {0, 10, 0},
      .durability = 60,
      .score = 500,
      .marks = {{0, 2, 0}},
      .markRadius = 10,
      .isLarge = true}},
    {kSkyCruiser,
     {.actorKind = 32,
      .make = MakeCruiser,
      .durability = 900,
      .score = 10000,
      .marks = {{0, 18, 30}},
      .markRadius = 30,
      .isLarge = true}},
    {kCruiserReactor,
     {.actorKind = 34, .make = MakeReactor, .durability = 240, .score = 4000, .markRadius = 12, .isLarge = true}},
};

/// The two barrels fire by turns.
std::vector<Vec3> Barrels(float size) {
  // Just in front of the muzzle rings, which begin at -4.4 sizes. For the light gun of size 1.1
  // this gives x = -0.55 and 0.55, y = 0.22 and z = -4.95.
  return {{-0.5f * size, 0.2f * size, -4.5f * size}, {0.5f * size, 0.2f * size, -4.5f * size}};
}

}  // namespace

// The size goes to the model, to its barrels and to the mount itself, and has to be the same in
// all three, or the shots would leave beside the muzzles. The entries above hold pointers to these
// two mounts.
const Mount kLightGun{[] { return MakeGun("gun", kGunSize); }, Barrels(kGunSize), kGunSize};
const Mount kHeavyGun{[] { return MakeGun("heavy_gun", kHeavyGunSize); }, Barrels(kHeavyGunSize), kHeavyGunSize};

}  // namespace sample
