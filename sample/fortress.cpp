// Outposts above a sea of clouds, in squares that set 21 of the stage objects lays out. Then the fortresses that they
// belong to: set 19 puts the parts of one behind the other, from its engines to its bow, and others beside it.
#include <cmath>

#include "sample/banks.h"
#include "sample/cloud_sea.h"
#include "sample/collision_writer.h"
#include "sample/landscape.h"
#include "sample/stages.h"
#include "title/engine/world/collision.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

constexpr int kBank = 37, kCollisionFile = 4;
// The number of this file's first mesh; MeshOf adds a square's place among the solid ones.
constexpr uint32_t kFirstMesh = FirstMeshOf(kCollisionFile);
constexpr float kWidth = kCloudSeaWidth, kDepth = kCloudSeaDepth;

/// Dark steel, with large windows.
Model FinishSteel(Building& part, const std::string& name) {
  Model model = part.Finish(name);
  for (Mesh& mesh : model.meshes) {
    for (MeshVertex& vertex : mesh.vertices) {
      // Half the coordinates show the texture of the first mesh at twice its size; 1.6 repeats
      // that of the others more often.
      vertex.coordinates = vertex.coordinates * (&mesh == &model.meshes.front() ? 0.5f : 1.6f);
      // Faces that look up, less than 60 degrees from the vertical, get a dimmer tint than walls
      // and undersides. Colours set earlier are lost, so a mesh with colours of its own has to be
      // added after this function.
      vertex.color = vertex.normal.y > 0.5f ? Vec4{0.62f, 0.66f, 0.76f, 1} : Vec4{1.15f, 1.15f, 1.3f, 1};
    }
  }
  return model;
}

/// Hangs under two balloons of steel.
Model MakeOutpost() {
  Building outpost;
  outpost.AddPlate({-46, -8, -46}, {46, 0, 46});
  // The tower is a stack: each part starts at the height where the one below ends, at 0, 34, 58
  // and 61.
  outpost.AddBlock({-26, 0, -26}, {10, 34, 10});
  outpost.AddBlock({-18, 34, -20}, {2, 58, 0});
  outpost.AddPlate({-20, 58, -22}, {4, 61, 2});
  outpost.AddPlate({-8, 61, -11}, {-6.5f, 104, -9.5f});
  outpost.AddPlate({18, 0, 14}, {34, 12, 34});
  for (const float x : {-46.f, 46.f}) {
    outpost.Plates().AddBody(
        {{-64, -22, 1, 1}, {-52, -22, 15, 15}, {0, -22, 22, 22}, {52, -22, 15, 15}, {64, -22, 1, 1}}, x, 12);
  }
  return FinishSteel(outpost, "outpost");
}

// The fortress. Its deck lies at zero; a street between its buildings leads along the middle.

constexpr float kHalfBeam = 460, kStreet = 165;

/// The hull between two cross-sections, as parts of the full beam.
void AddHull(Building& part, float fromBeam, float toBeam) {
  // Each pair is a share of the half beam and a height. They lead from one edge of the deck around
  // the bottom to the other edge, and six points make five strips.
  constexpr float kProfile[][2] = {{-1, 0}, {-1.06f, -30}, {-0.8f, -110}, {0.8f, -110}, {1.06f, -30}, {1, 0}};
  AddFaces(part.Plates(), 8, std::size(kProfile) - 1, [=](int row, int column) -> SurfacePoint {
    // The value runs from 0 at the front, where z is lowest, to 1 at the rear. So fromBeam holds
    // at the rear and toBeam at the front: with the bow's 0.12 the half beam shrinks to 460 * 0.12
    // = 55.2.
    const float along = float(row) / 8, beam = kHalfBeam * Mix(toBeam, fromBeam, along);
    return {{beam * kProfile[column][0], kProfile[column][1], kDepth * (along - 0.5f)},
            {0, -50, kDepth * (along - 0.5f)}};
  });
  // The deck closes the hull on top. Its seven points across go from -1 to 1 in thirds of the half
  // beam, and they use the same beam as the sides, so that the edges meet.
  AddFaces(part.Plates(), 8, 6, [=](int row, int column) -> SurfacePoint {
    const float along = float(row) / 8, beam = kHalfBeam * Mix(toBeam, fromBeam, along);
    const Vec3 place{beam * (float(column) / 3 - 1), 0, kDepth * (along - 0.5f)};
    return {place, place - Vec3{0, 100, 0}};
  });
}

/// Buildings on both sides of the street, another row of them for each seed.
void AddQuarter(Building& part, float seed, float tallest, float beam = 1) {
  constexpr float kBlock = 100;
  // Eleven steps, from -540 to 460. With two sides and three rows that makes 66 plots.
  for (float z = -540; z < 560; z += kBlock) {
    for (const float side : {-1.f, 1.f}) {
      for (int row = 0; row < 3; ++row) {
        // Only the place and the seed go in, not a running count. The models are built once for
        // drawing and once more for the collisions, and both need the same houses.
        const float who = Noise(z / 37 + seed * 5.3f, float(row) * 3.7f + side * 9 + seed);
        // For who = 0.5 the first row spans 172 to 247 and the second 264 to 339, which leaves a
        // lane between them and keeps the street clear.
        const float inner = kStreet + 92 * float(row) + 14 * who, outer = inner + 70 + 10 * who;
        if (outer > kHalfBeam * beam - 10 || who < 0.22f) continue;
        // With tallest = 90 and who = 0.5 the first row gets 14 + 90 * 0.25 * 0.75 = 30.9. The
        // factor grows to 1.25 in the third row, so houses rise away from the street.
        const float height = 14 + tallest * who * who * (0.75f + 0.25f * float(row));
        // On the left the outer wall has the smaller x. Choosing here keeps the lower corner first
        // in the calls below.
        const float low = side < 0 ? -outer : inner, high = side < 0 ? -inner : outer;
        const float length = 66 + 24 * who;
        part.AddBlock({low, 0, z}, {high, height, z + length});
        part.AddPlate({low - 3, height, z - 3}, {high + 3, height + 3, z + length + 3});
        if (who > 0.6f) {
          part.AddBlock({low + 16, height + 3, z + 14}, {high - 16, height + 34, z + length - 14});
          part.AddPlate({low + 30, height + 34, z + 30}, {low + 32, height + 78, z + 32});
        }
      }
    }
  }
  for (float z = -560; z < 600; z += 160) {  // kerbs with lamps
    for (const float side : {-1.f, 1.f}) {
      const float x = side * (kStreet - 14);
      part.AddPlate({x - 4, 0, z}, {x + 4, 5, z + 110});
      part.AddBlock({x - 2, 5, z + 50}, {x + 2, 18, z + 54});
    }
  }
}

/// Spans the street: the player passes below its beam.
void AddGate(Building& part, float z, float height) {
  // The collars at 0.4 of the height leave the narrowest gap, 2 * (150 - 24) = 252. The underside
  // of the beam lies exactly at the given height.
  for (const float side : {-1.f, 1.f}) {
    const float x = side * 150;
    part.AddPlate({x - 16, 0, z - 22}, {x + 16, height + 34, z + 22});
    part.AddBlock({x - 24, height * 0.4f, z - 28}, {x + 24, height * 0.4f + 32, z + 28});
  }
  part.AddPlate({-150, height, z - 14}, {150, height + 20, z + 14});
  part.AddBlock({-60, height + 20, z - 18}, {60, height + 44, z + 18});
}

Model MakeStern() {
  Building part;
  AddHull(part, 0.9f, 1);
  AddQuarter(part, 1, 90);
  part.AddPlate({-kHalfBeam, -110, 560}, {kHalfBeam, 4, 600});
  for (const float x : {-300.f, -100.f, 100.f, 300.f}) {
    // The last section returns from 690 to 650 and is smaller, which folds the rim inwards and
    // makes the body a hollow nozzle.
    part.Plates().AddBody({{560, -52, 74, 50}, {640, -52, 82, 54}, {690, -52, 70, 46}, {650, -52, 60, 40}}, x, 20);
  }
  Model model = FinishSteel(part, "stern");
  MeshBuilder fire(0);
  for (const float x : {-300.f, -100.f, 100.f, 300.f}) {
    // A nearly flat disc, one unit deep, lies inside the nozzle. The flame starts from it at 661.
    fire.AddBody({{660, -52, 0.1f, 0.1f}, {661, -52, 60, 40}}, x, 20);
    fire.AddBody({{661, -52, 58, 38}, {760, -52, 44, 28}, {1120, -52, 6, 4}}, x, 20);
  }
  fire.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // This is 0 at the disc and 1 at the flame's end, since 1120 - 661 = 459. The middle of the
    // disc, at 660, would fall below 0 without the clamp.
    const float back = std::clamp((vertex.position.z - 661) / 459, 0.f, 1.f);
    // The last value fades with the square of the distance: at z = 760 it is 0.85 * 0.78 * 0.78,
    // about 0.52, and at the end 0.
    return {0.55f - 0.3f * back, 0.8f - 0.35f * back, 1.3f, 0.85f * (1 - back) * (1 - back)};
  });
  // The fire is added after FinishSteel, which would otherwise paint it like steel.
  AddMesh(model, fire.Finish(), MakeLight());
  return model;
}

Model MakeDeck(const std::string& name, float seed, float tallest, const std::vector<std::pair<float, float>>& gates) {
  Building part;
  AddHull(part, 1, 1);
  AddQuarter(part, seed, tallest);
  // A pair holds the z of a gate and the height of its beam.
  for (const auto& [z, height] : gates) AddGate(part, z, height);
  return FinishSteel(part, name);
}

/// Flat, with lights for those who land.
Model MakeRunway() {
  Building part;
  AddHull(part, 1, 1);
  for (const float side : {-1.f, 1.f}) {
    // Eight strips on each side, 90 long with gaps of 55. No quarter is added, so nothing stands
    // between the strips at -200 and 200.
    for (float z = -580; z < 580; z += 145) {
      const float x = side * 200;
      part.AddPlate({x - 6, 0, z}, {x + 6, 3, z + 90});
      part.AddPlate({side * 380 - 40, 0, z}, {side * 380 + 40, 26, z + 100});
    }
  }
  return FinishSteel(part, "runway");
}

/// Its tower stands over the street.
Model MakeBridge() {
  Building part;
  AddHull(part, 1, 1);
  AddQuarter(part, 7, 120);
  for (const float side : {-1.f, 1.f}) {
    const float inner = side * 78, outer = side * 112;
    // On the left the outer edge is the smaller x, hence min and max. Between the legs 156 of the
    // street stays open, up to the platform at 172.
    part.AddBlock({std::min(inner, outer), 0, -120}, {std::max(inner, outer), 172, 60});
  }
  part.AddPlate({-130, 172, -130}, {130, 180, 70});
  part.AddBlock({-96, 180, -110}, {96, 212, 40});
  part.AddPlate({-102, 212, -116}, {102, 216, 46});
  // The tops of the masts rise with x, to 240, 270 and 300.
  for (const float x : {-30.f, 0.f, 30.f}) part.AddPlate({x - 1, 216, -40}, {x + 1, 270 + x, -38});
  return FinishSteel(part, "command");
}

Model MakeBow() {
  Building part;
  AddHull(part, 1, 0.12f);
  part.AddPlate({-10, 0, -560}, {10, 12, 300});
  for (const float z : {-300.f, 0.f, 300.f}) part.AddBlock({-40, 0, z}, {40, 16, z + 60});
  return FinishSteel(part, "bow");
}

// What stands in the squares, and which square where.

const Square kSquares[] = {
    {},
    {{"cloud_tower", -620, 200, 0, 1}, {"cloud_tower", 700, -260, 1, 0.7f}},
    {{"cloud_tower", 640, 100, 2, 1.3f}, {"cloud_tower", -760, -300, 1, 0.6f}},
    {{"cloud_tower", 820, 260, 4, 0.9f}},
    {{"outpost", -190, 60, 0.3f, 1.3f}, {"cloud_tower", 640, -200, 0, 0.8f}},
    {{"outpost", 170, -200, 2.2f, 1.2f}, {"outpost", 330, 160, 0.4f, 1}, {"cloud_tower", -700, 0, 0, 1}},
    {{"outpost", -240, -140, 1.2f, 1.4f}, {"outpost", 230, 240, 4, 1.1f}},
    {{"stern", 0, 0, 0, 1}},
    {{"quarter0", 0, 0, 0, 1}},
    {{"quarter1", 0, 0, 0, 1}},
    {{"quarter2", 0, 0, 0, 1}},
    {{"runway", 0, 0, 0, 1}},
    {{"command", 0, 0, 0, 1}},
    {{"bow", 0, 0, 0, 1}},
};
// Indexes into kSquares: from 4 on a square has solid parts, from 7 on it belongs to a fortress. A
// square that is added has to go into the right group, because MeshOf and the collision file count
// from kFirstSolid.
constexpr int kFirstSolid = 4, kStern = 7;
/// On the way up, in four columns.
constexpr int kWayUp[] = {0, 1, 3, 2, 4, 0, 1, 5, 2, 3, 6, 1, 0, 3};
/// Of the fortresses.
constexpr int kRows[] = {5, 7, 8, 9, 11, 10, 8, 12, 9, 11, 13, 6};

std::vector<Model> MakeSquaresOfClouds() {
  std::map<std::string, Model> models;
  const auto add = [&models](const Model& model) { models[model.name] = model; };
  add(MakeOutpost());
  add(MakeStern());
  add(MakeDeck("quarter0", 2, 130, {{120, 152}}));
  add(MakeDeck("quarter1", 3, 90, {{-320, 160}, {340, 150}}));
  add(MakeDeck("quarter2", 4, 170, {}));
  add(MakeRunway());
  add(MakeBridge());
  add(MakeBow());
  // An empty model under this name lets the squares mention cloud towers now; AddCloudTowers puts
  // them in later, for drawing only.
  add(Model{std::string(kCloudTower)});  // comes later, because it isn't solid
  std::vector<Model> squares;
  for (const Square& square : kSquares) {
    // The number of squares so far is also the index of the one being built.
    const bool isFortress = squares.size() >= kStern;
    squares.push_back(MakeSquare("clouds" + std::to_string(squares.size()), square, models, isFortress ? -200 : -120));
  }
  return squares;
}

/// First the squares of the way up, then the rows of the fortresses.
Bank MakeFortress() {
  Bank bank{MakeSquaresOfClouds(), MakeLandTextures()};
  for (const Painting& clouds : {PaintCloudSea(), PaintCloudHeap()}) bank.textures.push_back(MakeTexture(clouds));
  for (size_t i = 0; i < bank.models.size(); ++i) AddCloudTowers(bank.models[i], kSquares[i]);
  // Copied after the towers, which both sets show, and before the clouds, which differ: the
  // squares call AddClouds with 1, the rows with 2.
  std::vector<Model> rows = bank.models;
  for (Model& square : bank.models) AddClouds(square, 1);
  for (Model& row : rows) {
    row.name += "wide";
    AddClouds(row, 2);
    // The wide form of square i becomes model 14 + i, which kLand relies on. The loop runs over
    // the copy, so bank.models can grow meanwhile.
    bank.models.push_back(row);
  }
  return bank;
}

const Banks kBanks{{kBank, {"fortress", MakeFortress}}};

// Squares without solid parts get 0. Square 4 gets the first mesh of the file, and the stern,
// square 7, the fourth.
uint32_t MeshOf(int square) { return square < kFirstSolid ? 0 : kFirstMesh + uint32_t(square - kFirstSolid); }

const Step kLand{"the fortress", [](Folder& game) {
                   using namespace title;
                   constexpr int kSquareCount = std::size(kSquares);
                   for (int i = 0; i < int(playerModelCells.size()); ++i) {
                     // Cells past the 14 squares repeat the first four, which need no collisions:
                     // cell 14 gets square 2, cell 16 square 0.
                     const int square = i < kSquareCount ? i : i % kFirstSolid;
                     // The bank lies above the lower 16 bits, the model in them: square 4 becomes
                     // 37 * 65536 + 4 = 2424836.
                     const int32_t model = kBank << 16 | square;
                     playerModelCells[i] = {{model, model}, kNoModel, MeshOf(square)};
                   }
                   for (int i = 0; i < int(playerModelGrid.size()); ++i) {
                     // Here i / 4 is the row and i % 4 the column. Each column follows the same
                     // list, 5 places ahead of the one before: i = 6 is row 1 and column 2, so it
                     // takes entry 1 + 10 = 11, which is square 1.
                     playerModelGrid[i] = kWayUp[(i / 4 + i % 4 * 5) % std::size(kWayUp)];
                   }
                   for (int i = 0; i < int(std::size(kRows)); ++i) {
                     // The wide models follow the 14 narrow ones, so row 1, the stern, shows model
                     // 21. Its mesh is still that of square 7, since the two differ in their
                     // clouds only.
                     const int32_t model = kBank << 16 | (kSquareCount + kRows[i]);
                     rowCycle12Cells[i] = {{model, model}, kNoModel, MeshOf(kRows[i])};
                   }
                   for (const int stage : {kAscentStage, kFortressStage, kCreditsStage})
                     stageObjSets[stage].banks[0] = kBank;
                   // The credits use the same bank, but get no collision file here.
                   for (const int stage : {kAscentStage, kFortressStage})
                     collideSetGroups[stage] = AddList<u32>({kCollisionFile, 0});
                   StageObjSetParams& ascent = stageObjSetParams[kAscentStage];
                   ascent.cellWidth = kWidth;
                   ascent.columns = ascent.activeColumns = 7;
                   ascent.playerColumn = 3;
                   // The credits take a copy of the ascent's values, so this has to stay behind
                   // the last change to them.
                   stageObjSetParams[kCreditsStage] = ascent;
                   StageObjSetParams& fortress = stageObjSetParams[kFortressStage];
                   // The rows hold the models with the wider clouds, hence twice the width. Three
                   // columns with the player's as number 1 keep the player in the middle.
                   fortress.cellWidth = 2 * kWidth;
                   fortress.columns = fortress.activeColumns = 3;
                   fortress.playerColumn = 1;
                   fortress.rows = std::size(kRows);

                   std::vector<Model> solid = MakeSquaresOfClouds();
                   // MeshOf subtracts kFirstSolid, so the first mesh in the file has to be that of
                   // square 4. These squares are built anew and lack the towers and clouds that
                   // MakeFortress adds, so neither can be hit.
                   solid.erase(solid.begin(), solid.begin() + kFirstSolid);
                   game.Write(CollisionFileName(kCollisionFile), MakeLandCollisions(solid));
                 }};

}  // namespace
}  // namespace sample
