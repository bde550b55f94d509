/*
 * Builds boats, towers, guns and the parts of a flying cruiser out of simple bodies, and enters
 * them as enemies into the title's tables. AllModels holds the finished models once, and both the
 * bank of models and the collision meshes are taken from it. kMachines pairs a body with a gun and
 * an enemy; the step turns each row into an actor kind and a stage entry that refers to it. The
 * order of the models ties all this together, as a model's place in the list is its number
 * everywhere.
 */
#include "sample/machines.h"

#include "sample/actor_kind.h"
#include "sample/banks.h"
#include "sample/collision_writer.h"
#include "sample/collisions.h"
#include "sample/encounters.h"
#include "sample/ship.h"
#include "title/stage/stage_tables.h"

namespace sample {
namespace {

using namespace title;

constexpr int kBank = 39;
// The glowing colours go above 1, brighter than white paint could be.
constexpr Vec4 kGrey{0.34f, 0.37f, 0.41f, 1}, kDeckGrey{0.22f, 0.24f, 0.27f, 1}, kDark{0.07f, 0.08f, 0.09f, 1},
    kStripe{0.95f, 0.3f, 0.05f, 1}, kGlass{0.04f, 0.12f, 0.16f, 1}, kPale{0.62f, 0.66f, 0.7f, 1},
    kGlow{3.2f, 0.7f, 0.25f, 1}, kBlueGlow{0.6f, 1.8f, 3.2f, 1};

title::Material MakePaint() {
  // No texture: the colours come from the vertices, as given to each body.
  title::Material paint = MakeMaterial("basic", -1);
  paint.specular = {0.3f, 0.3f, 0.32f, 1};
  paint.shininess = 20;
  return paint;
}
Model Paint(const char* name, const Ship& ship) { return {name, {MakePaint()}, {ship.Finish()}}; }

/// 34 metres long, with the foam that it leaves on the water.
Model MakeBoat() {
  Ship boat;
  // The first number of each section is its z, from the bow at -18 to the stern at 16, which makes
  // the 34 metres.
  boat.AddHull(
      {{-18, 4.6f, 0.1f, 1, 0.05f}, {-10, 4, 2.9f, -1, 1.4f}, {2, 3.4f, 3.7f, -1, 2.6f}, {16, 3.2f, 3.4f, -1, 2.6f}},
      kGrey, kDeckGrey);
  boat.AddBox({-2.2f, 3.4f, 0}, {2.2f, 6.4f, 8}, kPale, -0.2f);
  // Stands out of the cabin by 0.1 metres in front and at the sides. If the faces lay in the same
  // plane, the two colours would flicker through each other.
  boat.AddBox({-2.3f, 5, -0.1f}, {2.3f, 6, 5}, kGlass);
  boat.AddBox({-1.6f, 6.4f, 2}, {1.6f, 7.4f, 6}, kGrey);
  boat.AddMast(0, 5, 7, 14, 0.25f, kPale);
  boat.AddBox({-1.8f, 10.5f, 4.8f}, {1.8f, 11, 5.2f}, kPale);
  boat.AddBox({-2.4f, 3.2f, 10}, {-1, 5, 15}, kDeckGrey);
  boat.AddBox({1, 3.2f, 10}, {2.4f, 5, 15}, kDeckGrey);
  // x is the lower edge of the stripe, so the pair isn't symmetrical in numbers: they reach from
  // -3.6 to -3.5 and from 3.5 to 3.6.
  for (const float x : {-3.6f, 3.5f}) boat.AddBox({x, 2.2f, -6}, {x + 0.1f, 2.9f, 15}, kStripe);
  Model model = Paint("patrol_boat", boat);

  // 1 is the index of the foam's material: Paint has put the paint at 0, and MakeLight is added
  // second below.
  MeshBuilder foam(1);
  constexpr float kFoamHeight = 0.5f;
  for (const float side : {-1.f, 1.f}) {
    const Vec3 bow[] = {
        {0, kFoamHeight, -17}, {side * 4, kFoamHeight, 0}, {side * 15, kFoamHeight, 46}, {side * 9, kFoamHeight, 46}};
    // Mirroring turns the order of the corners round, so the direction upwards is given for both
    // sides.
    foam.AddFace(bow, {0, 1, 0});
    const Vec3 wake[] = {
        {0, kFoamHeight, 14}, {side * 3, kFoamHeight, 14}, {side * 5, kFoamHeight, 70}, {0, kFoamHeight, 70}};
    foam.AddFace(wake, {0, 1, 0});
  }
  foam.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Fades out behind the boat: the wake starts at z = 14 with 0.8 - 0.19 = 0.61 and is gone at
    // its end, where 0.8 - 70 / 75 is below 0 and is clamped.
    return {1, 1, 1, std::clamp(0.8f - vertex.position.z / 75, 0.f, 0.8f)};
  });
  model.materials.push_back(MakeLight());
  model.meshes.push_back(foam.Finish());
  return model;
}

/// Turns about its origin, with two barrels along -z.
Model MakeGun(const char* name, float size) {
  // Every measure grows with size. MakeActor repeats the sizes 1.1 and 2.2 and the places of the
  // barrels for its launch points, so change them together.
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

/// Stands on the ground of the sea or of a river.
Model MakeGunTower() {
  Ship tower;
  for (const float x : {-7.f, 5.5f}) {
    // The legs go 30 metres below the water, so that they reach the ground at different depths.
    // With their width of 1.5 they stand evenly, from -7 to -5.5 and from 5.5 to 7.
    for (const float z : {-7.f, 5.5f}) tower.AddBox({x, -30, z}, {x + 1.5f, 22, z + 1.5f}, kPale);
  }
  for (const float y : {2.f, 12.f}) tower.AddBox({-6.5f, y, -6.5f}, {6.5f, y + 0.8f, 6.5f}, kGrey);
  tower.AddBox({-10, 22, -10}, {10, 25, 10}, kDeckGrey, 2);
  tower.AddBox({-10.1f, 23.4f, -10.1f}, {10.1f, 24.2f, 10.1f}, kStripe);
  tower.AddBox({-4, 25, -4}, {4, 29, 4}, kGrey, -0.8f);
  tower.AddMast(8, 8, 25, 40, 0.3f, kPale);
  tower.AddBox({7.4f, 40, 7.4f}, {8.6f, 41.2f, 8.6f}, kGlow);
  return Paint("gun_tower", tower);
}

/// On an arm that reaches back into the rock.
Model MakeWallGun() {
  Ship arm;
  arm.AddBox({-6, -4, -6}, {6, -1, 8}, kDeckGrey, 1);
  arm.AddBox({-6.1f, -2.4f, -6.1f}, {6.1f, -1.7f, 8}, kStripe);
  // Reaches to z = 90, far behind the platform, so that its end is hidden in the rock.
  arm.AddBox({-4, -8, 4}, {4, -3, 90}, kGrey);
  arm.AddBox({-2, -20, 12}, {2, -8, 90}, kGrey);
  arm.AddBox({-5, -3, 14}, {5, 5, 26}, kPale);
  arm.AddBox({-4, 1, 13.9f}, {4, 3, 14}, kGlow);
  return Paint("wall_gun", arm);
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
  ship.AddBox({-5.3f, 19.5f, -18.2f}, {5.3f, 21.4f, -4}, kGlass);
  ship.AddBox({-3, 16, 12}, {3, 24, 22}, kGrey, -0.6f);
  ship.AddMast(0, -6, 23, 44, 0.9f, kPale);
  ship.AddBox({-6, 33, -6.6f}, {6, 34, -5.4f}, kPale);
  ship.AddBox({-3, 27, -9}, {3, 31, -8}, kDark);
  for (const float x : {-9.2f, 9.1f}) ship.AddBox({x, 5, -20}, {x + 0.1f, 6.4f, 50}, kStripe);
  // Four rows, at z = 34, 39, 44 and 49, with two dark lids in each.
  for (float z = 34; z < 54; z += 5) {
    for (const float x : {-4.f, 1.f}) ship.AddBox({x, 8, z}, {x + 3, 9, z + 3}, kDark);
  }
  Model model = Paint("destroyer", ship);
  MeshBuilder foam(1);
  for (const float side : {-1.f, 1.f}) {
    const Vec3 bow[] = {{0, 0.5f, -64}, {side * 10, 0.5f, -20}, {side * 34, 0.5f, 110}, {side * 20, 0.5f, 110}};
    foam.AddFace(bow, {0, 1, 0});
  }
  foam.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Strongest at the bow, where 0.5 + 64 / 220 is clamped to 0.7, and exactly 0 at the far end,
    // z = 110.
    return {1, 1, 1, std::clamp(0.5f - vertex.position.z / 220, 0.f, 0.7f)};
  });
  model.materials.push_back(MakeLight());
  model.meshes.push_back(foam.Finish());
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
    ship.AddBody({{83, -2, 8.5f, 8.5f}, {84.5f, -2, 8, 8}}, kBlueGlow, x, 14);
    // AddBox gets its low corner first. On the left side the numbers swap, -52 being below -20, so
    // they are sorted here.
    ship.AddBox({std::min(side * 20, x), -5, 0}, {std::max(side * 20, x), 1, 50}, kGrey);
    ship.AddBox({std::min(side * 52, side * 96), -3, 20}, {std::max(side * 52, side * 96), -1, 52}, kDeckGrey);
    ship.AddBox({side * 96 - 1, -10, 14}, {side * 96 + 1, 14, 58}, kStripe);
  }
  ship.AddBox({-12, 14, 10}, {12, 26, 56}, kPale, -1);
  ship.AddBox({-9, 26, 14}, {9, 36, 36}, kPale, -1);
  ship.AddBox({-9.6f, 30, 13}, {9.6f, 33, 32}, kGlow);
  ship.AddMast(0, 26, 36, 62, 1.2f, kPale);
  // Five bars, from z = -60 to z = 36, each 12 long with a gap of 12 behind it.
  for (float z = -60; z < 60; z += 24) ship.AddBox({-27.5f, 4, z}, {27.5f, 5.2f, z + 12}, kGlow);
  return Paint("sky_cruiser", ship);
}

/// What keeps the cruiser in the air hangs under it.
Model MakeReactor() {
  Ship reactor;
  reactor.AddBody({{-14, 0, 2, 2}, {-9, 0, 8, 8}, {9, 0, 8, 8}, {14, 0, 2, 2}}, kGlow, 0, 14);
  // Three rings, wider than the glowing body by 1.5, so that the glow shows between them.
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
  // A base on top of the balloon, up to y = 9; kMachines puts the gun just above it, at 10.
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

// In the order of the list in AllModels, and both must change together: the value becomes the
// model's number in the bank and its offset from kFirstMachineMesh.
enum MachineModel { kBoat, kGun, kHeavyGun, kTower, kWallGun, kDestroyer, kCruiser, kReactor, kBalloon, kTurret };
const std::vector<Model>& AllModels() {
  // Made at the first call and shared from then on, so whoever wants to change a model needs a
  // copy.
  static const std::vector<Model> models{
      MakeBoat(),    MakeGun("gun", 1.1f), MakeGun("heavy_gun", 2.2f), MakeGunTower(), MakeWallGun(), MakeDestroyer(),
      MakeCruiser(), MakeReactor(),        MakeGunBalloon(),           MakeTurret()};
  return models;
}
const Banks kBanks{{kBank, {"machines", [] { return Bank{AllModels(), {}}; }}}};

struct Machine {
  int actorKind;
  MachineModel body;
  int gun;  ///< -1: none
  // From the origin of the body; not used when there is no gun.
  Vec3 gunPlace;
  Enemy enemy;
  uint32_t durability, score;
  // The middle and radius of the one marker point that the enemy gets.
  Vec3 mark;
  float markRadius;
};
const Machine kMachines[] = {
    {20, kBoat, kGun, {0, 4.6f, -6}, kPatrolBoat, 40, 200, {0, 4, 0}, 9},
    {21, kTower, kHeavyGun, {0, 30, 0}, kGunTower, 60, 400, {0, 28, 0}, 9},
    {22, kDestroyer, kHeavyGun, {0, 12, -36}, kWarship, 200, 2000, {0, 12, 0}, 20},
    {23, kWallGun, kHeavyGun, {0, 1, 0}, kCliffGun, 40, 300, {0, 1, 0}, 8},
    {26, kTurret, kHeavyGun, {0, 4, 0}, kCruiserGun, 60, 1000, {0, 4, 0}, 9},
    {30, kBalloon, kHeavyGun, {0, 10, 0}, kBalloonGun, 60, 500, {0, 2, 0}, 10},
    {32, kCruiser, -1, {0, 0, 0}, kSkyCruiser, 900, 10000, {0, 18, 30}, 30},
    {34, kReactor, -1, {0, 0, 0}, kCruiserReactor, 240, 4000, {0, 0, 0}, 12},
};

/// What they fire leaves the gun's two barrels by turns.
ActorKindEntry MakeActor(const Machine& machine) {
  // The bank is in the upper 16 bits, the model in the lower: the light gun is 0x270001.
  const auto id = [](int model) { return kBank << 16 | model; };
  std::vector<ActorModelNode> nodes{{.model = id(machine.body), .part = kPartBounds}};
  const float size = machine.gun == kHeavyGun ? 2.2f : 1.1f;
  if (machine.gun >= 0) {
    nodes.push_back({.model = id(machine.gun), .part = kPartMount, .translation = machine.gunPlace});
  }
  // The last node closes all that are open: 2 with a gun, which hangs on the body, or 1 for the
  // body alone. This has to be counted before the end mark is added.
  nodes.back().pops = int32_t(nodes.size());
  nodes.push_back({.model = -1});
  auto& models = AddRecord<ModelLevelSet>();
  // All levels show the same nodes, so these machines look the same from afar. They point to the
  // list from AddList, as the vector here is gone after the return.
  std::ranges::fill(models.levels, const_cast<ActorModelNode*>(AddList(nodes).get()));
  auto& launch = AddRecord<LaunchDesc>();
  // Just in front of the barrels: for a heavy gun at x = -1.1 and 1.1 and z = -9.9, while the
  // barrels end at -9.68. The entry with -1 ends the list.
  const auto points = AddList<ActorLaunchPoint>({{0, {-0.5f * size, 0.2f * size, -4.5f * size}, size},
                                                 {0, {0.5f * size, 0.2f * size, -4.5f * size}, size},
                                                 {-1, {0, 0, 0}, 0}});
  launch.points = launch.volleyPoints = launch.specialPoint = const_cast<ActorLaunchPoint*>(points.get());
  auto& motion = AddRecord<ActorMotionParams>();
  motion = kAircraftMotion;
  return {.motionParams = &motion,
          .defaultLevelSet = &models,
          .launch = &launch,
          .paramBlocks = &AddRecord<ActorParamBlock>(),
          .collisionSource = kFirstMachineMesh + uint32_t(machine.body)};
}

const Step kStep{
    "machines", [](Folder&) {
      for (const Machine& machine : kMachines) {
        // The two tables have different keys: the actor kind says how a machine is built, the
        // enemy's entry names that kind and adds what it withstands and what it is worth.
        actorKinds[machine.actorKind] = MakeActor(machine);
        stageEntryKinds[machine.enemy] = {
            .actorKind = machine.actorKind,
            .durability = machine.durability,
            .score = machine.score,
            .markerPoints = AddList<MarkerPointDef>({{0, machine.mark, machine.markRadius}, {-1, {0, 0, 0}, 0}})};
      }
    }};

}  // namespace

std::vector<Model> MakeMachineMeshes() {
  std::vector<Model> solid = AllModels();
  // Works on a copy, and relies on Paint putting the solid mesh first and the foam being added
  // after it. No model is removed, so the numbers still fit MachineModel.
  for (Model& model : solid) model.meshes.resize(1);  // without light and foam
  return solid;
}

}  // namespace sample
