// Ships in a storm, and in fine weather. Sets 8 and 15 of the stage objects put rows of them one behind the other, all
// alike to both sides.
#include <array>
#include <cmath>
#include <random>

#include "sample/banks.h"
#include "sample/stages/landscape.h"
#include "sample/stages/stages.h"
#include "sample/writers/collision_writer.h"
#include "title/engine/world/collision.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

constexpr int kBank = 31, kFineBank = 40, kCollisionFile = 2;
// Row i of kRows has the mesh kFirstMesh + i. This holds only while the collision file is written
// in the order of kRows.
constexpr uint32_t kFirstMesh = FirstMeshOf(kCollisionFile);
constexpr float kWidth = 3600, kDepth = 1200;

// The ships sail the player's way, and leave him one of his own between them.
const Square kRows[] = {
    {{"freighter", 210, -120, 0.02f, 1.5f}, {"tanker", -520, 160, -0.03f, 1.5f}, {"escort", 1130, 80, 0, 1.5f}},
    {{"escort", -170, -260, 0.05f, 1.5f}, {"freighter", 760, 190, 0, 1.65f}, {"freighter", -1240, -90, 0, 1.35f}},
    {{"tanker", 330, 40, 0, 1.65f}, {"rock", -250, 330, 2.1f, 0.8f}, {"rock", -310, 290, 0.2f, 0.5f}},
    {{"freighter", -190, -80, -0.04f, 1.725f}, {"escort", 480, -300, 0.1f, 1.5f}, {"tanker", 1420, 200, 0, 1.5f}},
    {{"platform", 290, 120, 0.4f, 1.6f}, {"platform", 450, 30, 1.9f, 1.2f}, {"escort", -640, -60, 0, 1.65f}},
    {{"escort", 150, 280, -0.06f, 1.65f}, {"escort", -230, -40, 0.03f, 1.65f}, {"tanker", -1180, 90, 0, 1.5f}},
    {{"freighter", 60, -330, 0, 1.35f}, {"tanker", -480, 60, 0.02f, 1.725f}, {"freighter", 860, -110, 0, 1.5f}},
    {{"rock", 260, 160, 0.8f, 1.3f}, {"rock", 350, 40, 3.1f, 0.9f}, {"freighter", -300, -230, 0.07f, 1.5f}},
};

// The side is the height of the deck over the water from 0.3 of the length backwards; the bow
// rises above it. The paint covers what is over the waterline.
struct Hull {
  float length, beam, side;
  Vec4 paint;
};

/// Pointed in front and high there, and cut off behind.
Vec3 OnHull(const Hull& hull, float along, float across) {
  // The place along the hull goes from 0 at the bow, which is at the lower z, to 1 at the stern.
  // Across goes from -1 to 1, from rail to rail, with the keel at 0.
  const float front = std::min(along / 0.28f, 1.f), back = std::max((along - 0.9f) / 0.1f, 0.f);
  // Nothing at the bow, full width from 0.28 of the length, and a fifth less at the very end. With
  // a beam of 32 that is 0, 16 and 12.8 to each side.
  const float half = hull.beam / 2 * std::pow(1 - (1 - front) * (1 - front), 0.75f) * (1 - 0.2f * back);
  // With a side of 15 the deck is at 23.25 at the bow and comes down to 15 at 0.3 of the length.
  const float deck = hull.side * (1 + 0.55f * std::pow(1 - std::min(along / 0.3f, 1.f), 2.f));
  const float down = 1 - std::pow(std::abs(across), 3.f);  // from the rail to the keel
  const float flare = 1 - 0.35f * down * (1 - front);
  // The second part makes the bow lean: there the keel begins 0.09 of the length behind the rail,
  // 17.1 for a length of 190. It is gone where front reaches 1.
  const float z = hull.length * (along - 0.5f) + 0.09f * hull.length * down * (1 - front);
  // Where down is 1, the height is -12 whatever the side of the hull is, so all keels are equally
  // deep. The sign of across chooses the side of the ship.
  return {std::copysign(half * flare * std::pow(std::abs(across), 0.45f), across), deck - (deck + 12) * down, z};
}

// Sides and deck are both cut into this many steps along the ship, so that their points meet at
// the rail.
constexpr int kFrames = 16;

// Adds the sides with the stern, then the deck, then the foam, behind the meshes that the ship
// already has.
void AddHull(Model& ship, const Hull& hull) {
  MeshBuilder sides(1), deck(1);
  AddFaces(sides, kFrames, 12, [&](int row, int column) -> SurfacePoint {
    // The 13 columns of points give -1 to 1 across, and column 6 is the keel.
    const Vec3 place = OnHull(hull, float(row) / kFrames, float(column) / 6 - 1);
    // The second point lies inside the ship, on its middle line. The stern and the deck below also
    // give a point on their inner side: 100 towards the bow, and 100 down.
    return {place, {0, hull.side * 0.6f, place.z}};
  });
  AddFaces(sides, 1, 12, [&](int row, int column) -> SurfacePoint {  // the stern
    // All points of row 0 are the same one in the middle of the stern, so the faces spread from it
    // like a fan to the edge where the sides end.
    const Vec3 place = row ? OnHull(hull, 1, float(column) / 6 - 1) : Vec3{0, hull.side / 2, hull.length / 2};
    return {place, place - Vec3{0, 0, 100}};
  });
  sides.MapColor([&](const MeshVertex& vertex) {
    const float height = vertex.position.y;
    if (height < 2.5f) return Vec4{0.75f, 0.16f, 0.10f, 1};
    return height < 3.5f ? Vec4{1.6f, 1.6f, 1.6f, 1} : hull.paint;
  });
  AddFaces(deck, kFrames, 1, [&](int row, int column) -> SurfacePoint {
    const Vec3 place = OnHull(hull, float(row) / kFrames, column ? 1 : -1);
    return {place, place - Vec3{0, 100, 0}};
  });
  deck.MapColor([](const MeshVertex&) { return Vec4{0.62f, 0.36f, 0.28f, 1}; });
  MeshBuilder* const meshes[] = {&sides, &deck};
  for (MeshBuilder* const mesh : meshes) {
    mesh->MapTexture([](const MeshVertex& vertex) -> Vec2 {
      // The sum of x and y goes on changing both on the flat deck and on the upright sides, where
      // x alone would smear the texture. It repeats every 24 units.
      return Vec2{vertex.position.x + vertex.position.y, vertex.position.z} * (1 / 24.f);
    });
    ship.meshes.push_back(mesh->Finish());
  }
  // Foam: from the bow to both sides, and behind the stern.
  MeshBuilder foam(0);
  const float half = hull.length / 2;
  // A strip just over the water, 3 deep where it begins and as deep as the width where it ends.
  const auto add = [&foam](float x, float fromZ, float toX, float toZ, float width) {
    foam.AddFace(
        std::array<Vec3, 4>{{{x, 0.6f, fromZ}, {x, 0.6f, fromZ + 3}, {toX, 0.6f, toZ + width}, {toX, 0.6f, toZ}}},
        {0, 1, 0});
  };
  for (const float side : {-1.f, 1.f}) {
    add(side, -half - 4, side * (hull.beam + 52), half * 0.9f, 46);
    add(side * hull.beam * 0.2f, half - 4, side * hull.beam * 0.9f, half + 260, 70);
    add(0, half - 4, side * hull.beam * 0.45f, half + 330, 60);
  }
  foam.MapColor([half](const MeshVertex& vertex) -> Vec4 {
    const float z = vertex.position.z;
    // Only the points where a strip begins are visible, so the foam fades to its far end. For the
    // bow strips this needs a hull longer than 110: with 150 they end at z = 67.5, which is 7.5
    // before the stern and outside the 5.5 that count as the beginning of the wake.
    return {0.85f, 0.92f, 0.95f, z < -half || std::abs(z - half + 2.5f) < 3 ? 0.5f : 0};
  });
  AddMesh(ship, foam.Finish(), MakeLight());
}

/// Boxes of many colors, in bays one behind the other.
void AddContainers(Model& ship) {
  MeshBuilder boxes(1);
  constexpr float kLong = 14, kSide = 5;
  // Seven bays of 17 begin at -62, and the last one ends at 54, just before the freighter's bridge
  // at 58.
  for (int bay = 0; bay < 7; ++bay) {
    for (int column = -2; column <= 2; ++column) {
      const float z = -62 + 17 * bay, x = column * (kSide + 0.5f);
      const int layers = 1 + int(3.4f * Noise(bay * 1.7f, column * 2.3f + 7));
      for (int layer = 0; layer < layers; ++layer) {
        // The lowest layer stands half a unit over the freighter's deck, which is at 15.
        const float y = 15.5f + kSide * layer;
        const Vec3 low{x - kSide / 2, y, z}, high{x + kSide / 2, y + kSide - 0.2f, z + kLong};
        // Each turn makes one long side and one end. The top follows after the loop, and the
        // bottom gets no face.
        for (const float side : {-1.f, 1.f}) {
          const float sideX = side < 0 ? low.x : high.x, endZ = side < 0 ? low.z : high.z;
          boxes.AddFace(
              std::array<Vec3, 4>{
                  {{sideX, low.y, low.z}, {sideX, low.y, high.z}, {sideX, high.y, high.z}, {sideX, high.y, low.z}}},
              {side, 0, 0});
          boxes.AddFace(
              std::array<Vec3, 4>{
                  {{low.x, low.y, endZ}, {high.x, low.y, endZ}, {high.x, high.y, endZ}, {low.x, high.y, endZ}}},
              {0, 0, side});
        }
        boxes.AddFace(
            std::array<Vec3, 4>{
                {{low.x, high.y, low.z}, {high.x, high.y, low.z}, {high.x, high.y, high.z}, {low.x, high.y, high.z}}},
            {0, 1, 0});
      }
    }
  }
  boxes.MapColor([](const MeshVertex& vertex) -> Vec4 {
    constexpr Vec4 kPaints[] = {{1.5f, 0.42f, 0.16f, 1}, {0.25f, 0.55f, 1.1f, 1}, {1.4f, 1.3f, 1.2f, 1},
                                {0.3f, 0.8f, 0.5f, 1},   {1.5f, 1.05f, 0.2f, 1},  {0.9f, 0.2f, 0.2f, 1}};
    const Vec3& place = vertex.position - vertex.normal;  // within the box
    const int bay = int((place.z + 64) / 17), column = int((place.x + 20) / 5.5f), layer = int((place.y - 15.5f) / 5);
    return kPaints[unsigned(bay * 5 + column * 3 + layer * 7) % std::size(kPaints)];
  });
  boxes.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    // Of x and z one stays the same on each upright face, so their sum runs along it, whichever
    // way it looks.
    return Vec2{vertex.position.x + vertex.position.z, vertex.position.y} * (1 / 10.f);
  });
  ship.meshes.push_back(boxes.Finish());
}

Model MakeFreighter() {
  Building ship;
  // The bridge and the mast stand at 15, the side of the hull given below. Who changes the one has
  // to change the other, and the containers too.
  ship.AddBlock({-14, 15, 58}, {14, 44, 76});
  ship.AddPlate({-17, 44, 56}, {17, 47, 74});
  ship.AddPlate({-4, 47, 66}, {4, 60, 73});
  ship.AddPlate({-0.5f, 15, -70}, {0.5f, 38, -69});
  Model result = ship.Finish("freighter");
  AddHull(result, {190, 32, 15, {0.20f, 0.32f, 0.52f, 1}});
  AddContainers(result);
  return result;
}

Model MakeTanker() {
  Building ship;
  ship.AddBlock({-16, 13, 92}, {16, 42, 108});
  ship.AddPlate({-23, 42, 90}, {23, 45, 104});
  ship.AddPlate({-5, 45, 98}, {5, 58, 107});
  ship.AddPlate({-1.5f, 14, -95}, {1.5f, 17, 88});
  // Seven turns, the last at z = 88. Its first plate ends at 90, before the bridge at 92, and its
  // second one disappears inside the bridge.
  for (float z = -80; z < 90; z += 28) {
    ship.AddPlate({-17, 14, z}, {17, 15.5f, z + 2});
    ship.AddPlate({6, 14, z + 9}, {12, 19, z + 15});
  }
  for (const float x : {-9.f, 9.f}) ship.AddPlate({x - 0.8f, 14, 0}, {x + 0.8f, 34, 1.6f});
  Model result = ship.Finish("tanker");
  AddHull(result, {240, 42, 13, {0.20f, 0.20f, 0.22f, 1}});
  return result;
}

Model MakeEscort() {
  Building ship;
  ship.AddPlate({-7, 10, -22}, {7, 21, 30});
  ship.AddBlock({-6, 21, -18}, {6, 30, -2});
  ship.AddPlate({-8, 30, -16}, {8, 32, -4});
  ship.AddPlate({-2, 32, -12}, {2, 52, -8});
  ship.AddPlate({-7, 44, -11}, {7, 45, -9});
  ship.AddPlate({-4, 21, 12}, {4, 31, 22});
  // Three guns, two before the bridge and one behind. Each has a barrel of 11 that points to the
  // bow.
  for (const float z : {-48.f, -36.f, 44.f}) {
    ship.AddPlate({-4, 10, z}, {4, 15, z + 8});
    ship.AddPlate({-0.7f, 12.5f, z - 11}, {0.7f, 13.9f, z});
  }
  Model result = ship.Finish("escort");
  AddHull(result, {150, 19, 10, {0.62f, 0.66f, 0.72f, 1}});
  return result;
}

// Gathers the ships and the scenery by name, and builds one square for each entry of kRows, in
// that order. Banks, cells and collisions all count on the order.
std::vector<Model> MakeRows() {
  std::map<std::string, Model> models;
  // emplace keeps the first model of a name, so a piece of scenery named like one of the ships
  // below would take its place.
  for (const Model& model : MakeScenery().models) models.emplace(model.name, model);
  // The rows use the station under a second name. at() throws if the scenery has none.
  models["platform"] = models.at("station");
  for (const Model& model : {MakeFreighter(), MakeTanker(), MakeEscort()}) models.emplace(model.name, model);
  std::vector<Model> rows;
  // The number comes from the rows made so far: convoy0 to convoy7. AddRain uses the last digit.
  for (const Square& row : kRows) rows.push_back(MakeSquare("convoy" + std::to_string(rows.size()), row, models));
  return rows;
}

/// Around the player's way, drawn out along it: that is how drops pass him.
void AddRain(Model& row) {
  constexpr int kDrops = 1800;
  constexpr float kReach = 140, kCeiling = 170, kLength = 14, kThickness = 0.13f;
  // The last character of the name is the seed, so each of the eight rows has its own rain, and
  // the same one whenever it is made. An eleventh row, convoy10, would get the rain of convoy0.
  std::mt19937 random(uint32_t(row.name.back()));
  const auto within = [&random](float low, float high) { return low + (high - low) * float(random() % 10000) / 10000; };
  MeshBuilder rain(0);
  for (int i = 0; i < kDrops; ++i) {
    // Braces have their values computed from left to right, which keeps the order of the random
    // numbers the same with every compiler.
    const Vec3 head{within(-kReach, kReach), within(0, kCeiling), within(-kDepth / 2, kDepth / 2)};
    // The tail is 14 away along the row but only 1.4 higher, and the face is upright and looks to
    // the side.
    const Vec3 tail = head + Vec3{-0.5f, 1.4f, -kLength}, up{0, kThickness, 0};
    rain.AddFace(std::array{head, head + up, tail + up, tail}, {1, 0, 0});
  }
  rain.MapColor([](const MeshVertex&) -> Vec4 { return {0.75f, 0.85f, 1, 0.6f}; });
  AddMesh(row, rain.Finish(), MakeUnlit("sky", -1, MakeLight().drawFlags));

  // A curtain across the row, dark until lightning strikes. The ships before it stand out.
  constexpr float kHeight = 1100, kFoot = 60;
  // The curtain shares the material of the rain, so the rain must have been added just before.
  MeshBuilder air(row.meshes.back().material);
  for (const auto& [low, high] : {std::pair{0.f, kFoot}, {kFoot, kHeight}}) {
    air.AddFace(
        std::array<Vec3, 4>{
            {{-kWidth / 2, low, 0}, {kWidth / 2, low, 0}, {kWidth / 2, high, 0}, {-kWidth / 2, high, 0}}},
        {0, 0, 1});
  }
  // The curtain is darkest at the height of 60 and fades to nothing at the water and at 1100.
  // Comparing exactly works because the corners are given kFoot itself.
  air.MapColor([](const MeshVertex& vertex) -> Vec4 { return {0, 0, 0, vertex.position.y == kFoot ? 0.13f : 0}; });
  row.meshes.push_back(air.Finish());
}

Bank MakeConvoy(bool isInStorm) {
  std::vector<Model> rows = MakeRows();
  for (Model& row : rows) {
    AddWater(row, kWidth, kDepth);
    if (isInStorm) {
      AddRain(row);
    } else {
      // Both banks are made from the same rows, and this keeps the names of their models apart.
      row.name = "fine " + row.name;
    }
  }
  return {rows, MakeLandTextures()};
}

const Banks kBanks{{kBank, {"convoy", [] { return MakeConvoy(true); }}},
                   {kFineBank, {"fleet", [] { return MakeConvoy(false); }}}};

const Step kLand{"the convoy", [](Folder& game) {
                   using namespace title;
                   for (int i = 0; i < int(std::size(kRows)); ++i) {
                     // The bank is in the upper half and the row in the lower: row 3 of bank 31 is
                     // 0x1F0003.
                     const int32_t model = kBank << 16 | i;
                     rowCycle8Cells[i] = {{model, model}, model, kNoModel, kFirstMesh + uint32_t(i)};
                   }
                   // As many as there are rows of the grid. The ships come in another order.
                   constexpr int kFineRows = 10, kStep = 3;
                   for (int i = 0; i < kFineRows; ++i) {
                     // The rows come as 0, 3, 6, 1, 4, 7, 2, 5, 0, 3. As 3 and 8 have no common
                     // divisor, all eight are seen before one comes again.
                     const int row = kStep * i % int(std::size(kRows));
                     const int32_t model = kFineBank << 16 | row;
                     // The mesh goes by the row and not by the cell, or the player would hit ships
                     // that are elsewhere.
                     nearFar7Cells[i] = {{model, model}, model, {kNoModel, kNoModel}, kFirstMesh + uint32_t(row)};
                   }
                   for (const auto& [stage, bank] : {std::pair{+kStormStage, kBank}, {+kFleetStage, kFineBank}}) {
                     stageObjSets[stage].banks[0] = bank;
                     collideSetGroups[stage] = AddList<u32>({kCollisionFile, 0});
                     StageObjSetParams& grid = stageObjSetParams[stage];
                     grid.cellWidth = kWidth;
                     grid.columns = grid.activeColumns = 5;
                     // The middle one of five columns, with two to each side of him.
                     grid.playerColumn = 2;
                   }
                   // Made from the bare rows, before water, rain and curtain are added, so that
                   // nobody can collide with those.
                   game.Write(CollisionFileName(kCollisionFile), MakeLandCollisions(MakeRows(), kWidth, kDepth));
                 }};

}  // namespace
}  // namespace sample
