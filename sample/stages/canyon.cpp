// A river between walls of rock, which the player flies through. Set 9 of the stage objects lays it out row by row, and
// the set of the gorge in another order.
#include <cmath>

#include "sample/banks.h"
#include "sample/scenes/motions.h"
#include "sample/stages/landscape.h"
#include "sample/stages/stage_objects.h"
#include "sample/stages/stages.h"
#include "sample/writers/collision_writer.h"
#include "title/engine/world/collision.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/scenery/stage_paths.h"

namespace sample {
namespace {

// Builds ten pieces of canyon from one table and wires them into two stages. MakePieces joins the
// walls, computed anew for each piece, with the things that stand in it. MakeCanyon adds water to
// them for the picture bank, while the last step hands pieces without water to the collision file.
// A piece's place in kPieces is its number everywhere: in the model's id, in the collision mesh's
// id and in the two orders of rows. So the bank, the cells and the collisions agree only while all
// of them follow that table.
constexpr int kBank = 32, kCollisionFile = 3, kPath = 255;
constexpr uint32_t kFirstMesh = FirstMeshOf(kCollisionFile);
constexpr float kLength = 1200;  ///< of a piece; the waves of the river repeat with it

/// A piece of the canyon, which runs along z. All pieces meet in the same way.
struct Piece {
  float bend;       ///< how far the river turns aside halfway
  float narrowing;  ///< of each wall, halfway
  // Each is a model's name, x, z, turn and scale. A fort looks towards x, so the one at x = 178 is
  // turned by 3.14 to face the river.
  Square things;
};
// There is always a way through the middle.
const Piece kPieces[] = {
    {0, 0, {{"needle", -95, 180, 0.3f, 0.7f}}},
    {95, 10, {{"needle", 115, -420, 1.3f, 0.45f}}},
    {-95, 10, {{"gate", 0, 380, 0, 1}}},
    {0, 55, {{"bridge", 0, -40, 0, 1}}},
    {60, 0, {{"needle", 150, 0, 2.2f, 1}, {"needle", -60, 90, 0.1f, 0.6f}}},
    {0, 20, {{"span", 0, -100, 0, 1}}},
    {-70, 30, {{"fort", -250, -30, 0, 1}}},
    {80, 25, {{"gate", 0, -420, 0, 1.1f}, {"needle", -80, 330, 0.8f, 0.5f}}},
    {0, 0, {{"fort", 178, 120, 3.14f, 1}, {"fort", -178, -260, 0, 1}, {"span", 0, 420, 0, 1}}},
    {-40, 45, {{"bridge", 0, 300, 0.1f, 0.9f}, {"bridge", 0, -300, -0.12f, 1.05f}}},
};
// Numbers of kPieces, one for each row. Any order fits, since the pieces meet alike, but a number
// must stay below the size of that table.
constexpr int kOrder[] = {0, 1, 5, 2, 4, 3, 6, 1, 8, 7, 2, 9}, kOrderOfGorge[] = {4, 8, 1, 3, 7, 0, 9, 6, 2, 5};

/// Layers of sandstone, sand by the river, and scrub where it is flat.
Vec4 RockColor(const MeshVertex& vertex) {
  const Vec3& place = vertex.position;
  constexpr Shade kLayers[] = {{0, {0.62f, 0.30f, 0.17f}},    {0.16f, {0.86f, 0.50f, 0.29f}},
                               {0.3f, {0.95f, 0.70f, 0.47f}}, {0.42f, {0.66f, 0.33f, 0.20f}},
                               {0.6f, {0.90f, 0.56f, 0.33f}}, {0.78f, {0.55f, 0.27f, 0.17f}},
                               {1, {0.62f, 0.30f, 0.17f}}};
  // The layers repeat every 130 units of height, made wavy by the noise. At y = 284 without noise,
  // 2.18 leaves 0.18, just past the second colour. The first and last colours are equal, so no
  // seam shows where the fraction wraps.
  const float height = place.y / 130 + 0.12f * Noise(place.x / 90, place.z / 90);
  const Light rock = Gradient(kLayers, height - std::floor(height));
  // Slopes steeper than about 44 degrees (normal.y 0.72) stay rock, and those below about 22
  // degrees (0.93) take the colour of flat ground entirely.
  const float isFlat = Ramp(0.72f, 0.93f, vertex.normal.y);
  const Light flat = Mix(Light{0.95f, 0.76f, 0.52f}, Light{0.46f, 0.46f, 0.22f}, Ramp(14, 40, place.y) * 0.8f);
  const Light light = Mix(rock, flat, isFlat);
  return {light.x, light.y, light.z, 1};
}

/// From the middle of the river to the plain above: distance from the foot of the wall, and height.
constexpr float kWall[][2] = {{-60, -14}, {-4, -3},  {14, 7},    {26, 12},   {34, 62},   {44, 92},  {66, 99},
                              {74, 150},  {86, 186}, {112, 194}, {121, 250}, {140, 284}, {230, 296}};
constexpr int kWallPoints = std::size(kWall);
constexpr float kHalfWidth = 150;

// One point in the grid of a wall: row runs along z, wallPoint climbs the table, and side (-1 or
// 1) mirrors it. Whatever differs between pieces is weighted by inside, which is 0 at the first
// and last row, so each piece ends in the same outline.
Vec3 WallPoint(const Piece& piece, int number, float side, int row, int rows, int wallPoint) {
  const float along = float(row) / float(rows), z = kLength * (along - 0.5f);
  const float inside = std::pow(std::sin(kCircle / 2 * along), 2.f);  // 0 where pieces meet
  const auto [distance, height] = kWall[wallPoint];
  constexpr int kPeriod = 8;
  const float line = float(wallPoint) * 0.55f + 40 * side;
  // Repeats after 8, so along = 0 and along = 1 read the same noise. The piece's own noise needn't
  // repeat, as it has no weight at the ends.
  const float common = Clouds(along * kPeriod, line, 3, kPeriod);
  const float own = Clouds(along * kPeriod + 60.f * float(number + 1), line + 9, 3);
  const float rough = Mix(common, own, inside) - 0.5f;
  // What falls down forms buttresses, between which the wall stands back.
  const float buttress = std::abs(2 * Clouds(along * kPeriod, 3 + side, 2, kPeriod) - 1);
  // The two lowest points don't follow the noise, and the buttresses leave out the top four.
  // Halfway along piece 3, point 1 is at 150 - 55 - 4 = 91.
  const float out = wallPoint < 2 ? 0 : 75 * rough + 45 * buttress * (wallPoint < 9);
  const float across = kHalfWidth - piece.narrowing * inside + distance + out;
  return {side * across + piece.bend * inside, height + (wallPoint < 3 ? 0 : 34 * rough), z};
}

Model MakeWalls(const Piece& piece, int number) {
  constexpr int kRows = 28;
  MeshBuilder land(0);
  for (const float side : {-1.f, 1.f}) {
    const auto at = [&](int row, int column) { return WallPoint(piece, number, side, row, kRows, column); };
    for (int row = 0; row < kRows; ++row) {
      for (int column = 0; column + 1 < kWallPoints; ++column) {
        const Vec3 a = at(row, column), b = at(row + 1, column), c = at(row + 1, column + 1), d = at(row, column + 1);
        for (const auto& corners : {std::array{a, b, c}, std::array{a, c, d}}) {
          // On the side of 1 the cross product points up and towards the river. The other wall is
          // mirrored, which reverses it, so side turns it back.
          land.AddFace(corners, title::Cross(corners[1] - corners[0], corners[2] - corners[0]) * side);
        }
      }
    }
  }
  return FinishLand("walls", land, RockColor);
}

Model MakeNeedle() {
  MeshBuilder rock(0);
  constexpr int kRows = 14, kColumns = 14;
  AddFaces(rock, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    // The remainder makes the last column equal to the first, and the noise repeats after 5, like
    // turn * 5, so the rock closes without a step. The last row has no width and closes the top at
    // 180.
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns, height = 190 * part - 10;
    const float neck = 1 - 0.4f * std::exp(-std::pow((part - 0.62f) * 7, 2.f));  // hard stone on soft stone
    const float width = row == kRows ? 0 : (34 - 16 * part) * neck;
    const Vec3 middle{0, height, 0};
    return {middle + OnCircle(turn, width * (0.75f + 0.5f * Noise(turn * 5, part * 7, 5)), 0), middle};
  });
  return FinishLand("needle", rock, RockColor);
}

/// Stone that the river has left hanging between the walls.
Model MakeSpan() {
  MeshBuilder span(0);
  constexpr int kRows = 20, kColumns = 10;
  AddFaces(span, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = 2 * float(row) / kRows - 1, turn = float(column % kColumns) / kColumns;
    // It hangs at 168 in the middle and 106 at both ends, where it is also thickest, so it flares
    // out towards the walls.
    const Vec3 middle{270 * part, 168 - 62 * part * part, 0};
    const float rough = 0.75f + 0.5f * Noise(turn * 4, part * 9 + 20, 4);
    const float high = (15 + 62 * part * part) * rough, deep = (30 + 30 * part * part) * rough;
    return {middle + Vec3{0, high * std::sin(kCircle * turn), deep * std::cos(kCircle * turn)}, middle};
  });
  return FinishLand("span", span, RockColor);
}

// At scale 1 the deck's underside is at 118, above the path's height of 70, and the pylons leave
// 228 units between them. The crossbars join only the two legs of one pylon.
Model MakeBridge() {
  Building bridge;
  bridge.AddPlate({-260, 118, -7}, {260, 122, 7});
  for (const float z : {-7.f, 6.f}) {
    bridge.AddPlate({-260, 128, z}, {260, 129.2f, z + 1});
    for (float x = -252; x < 260; x += 24) bridge.AddPlate({x, 122, z}, {x + 1.2f, 128, z + 1});
  }
  for (const float x : {-122.f, 114.f}) {
    bridge.AddPlate({x, -10, -9}, {x + 8, 176, -4});
    bridge.AddPlate({x, -10, 4}, {x + 8, 176, 9});
    for (const float y : {40.f, 84.f, 150.f, 171.f}) bridge.AddPlate({x + 1, y, -4}, {x + 7, y + 5, 4});
  }
  return bridge.Finish("bridge");
}

/// Two posts and a beam of steel, with a watch room.
Model MakeGate() {
  Building gate;
  for (const float x : {-134.f, 112.f}) {
    gate.AddPlate({x, -10, -12}, {x + 22, 150, 12});
    gate.AddBlock({x - 5, 88, -17}, {x + 27, 116, 17});
  }
  gate.AddPlate({-134, 150, -9}, {134, 166, 9});
  gate.AddBlock({-30, 166, -13}, {30, 184, 13});
  gate.AddPlate({-1, 184, -1}, {1, 216, 1});
  return gate.Finish("gate");
}

/// Stands on a terrace and looks towards x.
Model MakeFort() {
  Building fort;
  fort.AddPlate({-60, 40, -60}, {8, 74, 60});
  fort.AddBlock({-50, 74, -46}, {-4, 104, 46});
  fort.AddPlate({-56, 104, -50}, {0, 108, 50});
  for (const float z : {-36.f, 20.f}) fort.AddBlock({-40, 108, z}, {-16, 130, z + 16});
  fort.AddPlate({-30, 108, -2}, {-27, 168, 1});
  return fort.Finish("fort");
}

std::vector<Model> MakePieces() {
  std::map<std::string, Model> models;
  for (Model& model : std::vector{MakeNeedle(), MakeSpan(), MakeBridge(), MakeGate(), MakeFort()}) {
    models.emplace(model.name, model);
  }
  std::vector<Model> pieces;
  for (const Piece& piece : kPieces) {
    const int number = int(pieces.size());
    // Replaces the walls of the piece before, so it has to come before MakeSquare. The number is
    // read before push_back and therefore equals the piece's index.
    models["walls"] = MakeWalls(piece, number);
    Square square = piece.things;
    square.push_back({"walls", 0, 0, 0, 1});
    pieces.push_back(MakeSquare("canyon" + std::to_string(number), square, models));
  }
  return pieces;
}

Bank MakeCanyon() {
  std::vector<Model> pieces = MakePieces();
  for (Model& piece : pieces) AddWater(piece, kLength, kLength);
  return {pieces, MakeLandTextures()};
}

const Banks kBanks{{kBank, {"canyon", MakeCanyon}}};
// A straight line along -z: 60000 units in 12000 frames are 5 per frame on average, past 50
// pieces.
const Motions kPaths{{kPath, {.frames = 12000, .bend = {0, 0, -30000}, .end = {0, 0, -60000}, .height = 70}}};

// After "stage objects", which gives the stage a grid.
const Step kLand{"the canyon", [](Folder& game) {
                   using namespace title;
                   for (int i = 0; i < int(std::size(kPieces)); ++i) {
                     // The bank is in the upper half and the index in the lower: piece 3 is 32 <<
                     // 16 | 3 = 0x200003. The same index selects its collision mesh.
                     const int32_t model = kBank << 16 | i;
                     fixedKind15Cells[i] = cellList5Cells[i] = {{model, model}, model, kFirstMesh + uint32_t(i)};
                   }
                   constexpr int kColumns = 6;
                   for (int i = 0; i < int(std::size(kOrder)); ++i) {
                     // All six columns of a row get the same piece. The gorge's grid has rows of
                     // five, and only the first column is written, which is the playerColumn set
                     // below.
                     std::fill_n(&fixedKind15Squares[kColumns * i], kColumns, kOrder[i]);
                   }
                   for (int i = 0; i < int(std::size(kOrderOfGorge)); ++i) cellList5Grid[5 * i] = kOrderOfGorge[i];
                   LookLikeSet(kGorgeStage, kCellsSet);
                   for (const int stage : {+kCanyonStage, +kGorgeStage}) {
                     stageObjSets[stage].banks[0] = kBank;
                     collideSetGroups[stage] = AddList<u32>({kCollisionFile, 0});
                     StageObjSetParams& grid = stageObjSetParams[stage];
                     grid.columns = grid.activeColumns = grid.solidColumns = 1;
                     grid.playerColumn = 0;
                     grid.cellWidth = 100 * kLength;  // it has no neighbours
                     stagePaths[stage] = {1, AddList<s32>({kPath})};
                   }
                   game.Write(CollisionFileName(kCollisionFile), MakeLandCollisions(MakePieces(), kLength, kLength));
                 }};

}  // namespace
}  // namespace sample
