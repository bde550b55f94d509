// The first land, in squares of water. Set 6 of the stage objects puts them together: the way leads through arches,
// into a town, over the open sea with its rigs, and through the gates of a reef.
#include <cmath>

#include "sample/banks.h"
#include "sample/stages/collisions.h"
#include "sample/stages/stage_objects.h"
#include "sample/stages/stages.h"
#include "sample/stages/steelwork.h"
#include "sample/tables.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

constexpr int kBank = 29;
constexpr float kSide = kIslandsSide;

// What only these squares have.

constexpr Vec4 kFacade{0.9f, 0.93f, 1, 1}, kDark{0.46f, 0.47f, 0.54f, 1}, kPale{1.2f, 1.15f, 1.1f, 1};

/// Slender, with its windows between ribs.
Model MakeSpire() {
  Steelwork glass, frame;
  glass.AddBlock({-26, 6, -26}, {26, 210, 26}, {9, 9, 9, 9}, kFacade);
  glass.AddBlock({-15, 210, -15}, {15, 262, 15}, {9, 9, 9, 9}, kFacade);
  frame.AddBlock({-40, -12, -40}, {40, 6, 40}, {4, 4, 4, 4}, kDark);
  for (const auto& [x, z] : {std::pair{-1.f, 0.f}, {1, 0}, {0, -1}, {0, 1}}) {
    frame.AddBlock({26 * x - 3, 6, 26 * z - 3}, {26 * x + 3, 236, 26 * z + 3}, {-10 * x, 10 * x, -10 * z, 10 * z},
                   kDark);
  }
  frame.AddBlock({-19, 208, -19}, {19, 212, 19}, {}, kDark);
  frame.AddTower(0, 0, {{260, 3}, {318, 0.4f}}, 5, kDark);
  frame.AddLamps({-18, 213, 18}, {18, 213, 18}, {0, 5, 0}, kAmberLamp);
  return Join("spire", {glass.Finish("", kWalls, 36), frame.Finish("", kPlates, 30)});
}

/// Two towers that hold a bridge between them.
Model MakeTwins() {
  Steelwork glass, frame;
  glass.AddBlock({-58, 8, -18}, {-22, 188, 18}, {4, 0, 3, 3}, kFacade);
  glass.AddBlock({22, 8, -18}, {58, 156, 18}, {0, 4, 3, 3}, kFacade);
  glass.AddBlock({-22, 104, -10}, {22, 118, 10}, {}, kFacade);
  frame.AddBlock({-66, -12, -28}, {66, 8, 28}, {4, 4, 4, 4}, kDark);
  frame.AddBlock({-24, 100, -12}, {24, 104, 12}, {}, kDark);
  frame.AddBlock({-56, 188, -17}, {-20, 194, 17}, {2, 14, 2, 2}, kDark);
  frame.AddBlock({20, 156, -17}, {56, 162, 17}, {14, 2, 2, 2}, kDark);
  frame.AddLamps({-22, 103, 12.5f}, {22, 103, 12.5f}, {0, 5, 0}, kAmberLamp);
  return Join("twins", {glass.Finish("", kWalls, 34), frame.Finish("", kPlates, 30)});
}

/// Low houses on a wall, with lamps along the water.
Model MakeQuay() {
  Steelwork houses, wall;
  wall.AddBlock({-60, -12, -230}, {60, 5, 230}, {3, 3, 3, 3}, kPale);
  for (int i = 0; i < 7; ++i) {
    const float z = -212 + 61 * float(i), who = Noise(float(i) * 3.7f, 4.5f), height = 16 + 44 * who;
    houses.AddBlock({-38 + 14 * who, 5, z}, {44, height, z + 50}, {0, 4, 2, 2}, kFacade);
    wall.AddBlock({-36 + 14 * who, height, z + 2}, {42, height + 2, z + 48}, {3, 3, 3, 3}, kDark);
  }
  wall.AddLamps({-57, 5.5f, -228}, {-57, 5.5f, 228}, {7, 0, 0}, kAmberLamp);
  return Join("quay", {houses.Finish("", kWalls, 30), wall.Finish("", kPlates, 24)});
}

/// So wide and high that the player passes through it wherever he flies.
Model MakeGateway() {
  MeshBuilder arch(0);
  constexpr int kRows = 22, kColumns = 9;
  AddFaces(arch, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float angle = kCircle / 2 * part, foot = std::pow(std::abs(std::cos(angle)), 3.f);
    const float bend = Noise(part * 9, 7.5f) - 0.5f, twist = Noise(part * 7, 19.5f) - 0.5f;
    const Vec3 middle{(222 + 40 * bend) * std::cos(angle), (266 + 30 * bend) * std::sin(angle) - 14, 50 * twist};
    const float rough = (27 + 32 * foot) * (0.5f + Noise(turn * 5, part * 17 + 30, 5));
    const float across = rough * std::cos(kCircle * turn);
    return {middle + Vec3{across * std::cos(angle), across * std::sin(angle), 1.5f * rough * std::sin(kCircle * turn)},
            middle};
  });
  return FinishLand("gateway", arch, LandColor);
}

/// From one end of a square to the other, so that it crosses all of them.
Model MakeLongBridge() {
  Steelwork bridge;
  constexpr float kDeck = 104, kPylon = 236, kSpan = 600;
  bridge.AddBlock({-kSide / 2, kDeck, -9}, {kSide / 2, kDeck + 5, 9}, {}, kPale);
  for (int i = 0; i < int(kSide / kSpan); ++i) {
    const float x = kSpan * (float(i) + 0.5f) - kSide / 2;
    for (const float z : {-1.f, 1.f}) {
      bridge.AddBlock({x - 7, -14, 14 * z - 6}, {x + 7, kPylon, 14 * z + 6}, {3, 3, 3 - 6 * z, 3 + 6 * z}, kPale);
      for (const float side : {-1.f, 1.f}) {  // cables, as thin plates
        for (const float part : {0.35f, 0.65f, 0.95f}) {
          const float far = x + side * part * kSpan / 2, top = kPylon - 14 - 40 * (1 - part);
          MeshBuilder cable(0);
          const Vec3 foot{far, kDeck + 5, 8 * z}, head{x, top, 8 * z}, thick{side * 2.2f, 0, 0};
          cable.AddFace(std::array{foot, foot + thick, head + thick, head}, {0, 0, 1});
          cable.AddFace(std::array{foot, foot + thick, head + thick, head}, {0, 0, -1});
          cable.MapColor([](const MeshVertex&) { return kPale; });
          bridge.AddMesh(cable.Finish());
        }
      }
    }
    bridge.AddBlock({x - 6, 170, -18}, {x + 6, 178, 18}, {}, kPale);
  }
  bridge.AddLamps({-kSide / 2, kDeck + 2.5f, 9.5f}, {kSide / 2, kDeck + 2.5f, 9.5f}, {0, 4, 0},
                  {1, 0.42f, 0.1f, 0.45f});
  return bridge.Finish("long bridge", kPlates, 30);
}

// The title tells the kinds of squares by their numbers. Its rows come in turns: three with islands, the town, five of
// open water, and the reef. What stands in a row may stand in all its squares, whatever way the player takes: there is
// a lane every 600 metres.
const Square kSquares[] = {
    // Open water
    {{"station", -150, 260, 0.5f, 1.9f},
     {"station", -290, 190, 2.0f, 1.4f},
     {"rock", 640, -500, 4.0f, 0.6f},
     {"station", 620, -760, 1.1f, 1.6f},
     {"rock", -820, -240, 2.1f, 0.8f},
     {"station", -930, 840, 0.2f, 1.7f}},
    {{"quay", 230, 40, 0, 1},
     {"spire", 350, 120, 0, 1.1f},
     {"tower", 350, -130, 1.57f, 1.2f},
     {"hills", 800, 160, 0.7f, 0.9f},
     {"rock", -230, -420, 1.0f, 1.1f},
     {"island", -660, 420, 1.8f, 1},
     {"station", -900, -700, 1.4f, 1.5f}},
    {{"gateway", 0, -360, 0.15f, 0.95f},
     {"rock", -330, -300, 5.2f, 0.9f},
     {"rock", 420, 380, 2.6f, 1.1f},
     {"rock", -960, 620, 0.3f, 0.8f},
     {"station", 870, -220, 2.4f, 1.6f}},
    {{"station", 190, -80, 0.5f, 2.2f},
     {"station", 350, -210, 2.0f, 1.6f},
     {"station", 260, -420, 3.4f, 1.5f},
     {"station", -640, 500, 1.2f, 1.7f},
     {"rock", -420, -760, 0.3f, 0.8f}},
    // The town
    {{"long bridge", 0, 900, 0, 1},    {"quay", 215, 420, 0, 1},          {"quay", -215, 420, 3.1416f, 1},
     {"quay", 215, -60, 0, 1},         {"quay", -215, -60, 3.1416f, 1},   {"quay", 215, -560, 0, 1},
     {"quay", -215, -560, 3.1416f, 1}, {"spire", 330, 560, 0, 1.1f},      {"twins", -360, 330, 1.57f, 1.1f},
     {"tower", 350, 210, 0, 1.2f},     {"tower", -330, -20, 1.57f, 1},    {"twins", 360, -250, 1.57f, 1},
     {"spire", -340, -380, 0, 1.25f},  {"tower", 330, -640, 3.14f, 1.4f}, {"tower", -360, 700, 0, 0.9f},
     {"spire", 720, 120, 0, 0.9f},     {"tower", 800, -420, 1.57f, 1.3f}, {"twins", 930, 460, 0, 1.2f},
     {"tower", -760, 160, 0, 1.3f},    {"spire", -860, -300, 0, 1},       {"tower", -980, 560, 1.57f, 1.1f},
     {"twins", -700, -760, 0, 1.1f},   {"tower", 1080, -40, 0, 1},        {"spire", 960, -860, 0, 1.2f}},
    // The reef
    {{"gateway", 0, 0, 0, 1},
     {"gateway", 480, -50, 0.15f, 0.93f},
     {"gateway", 960, 40, -0.1f, 1.05f},
     {"gateway", -480, 40, -0.15f, 1.04f},
     {"gateway", -960, -30, 0.1f, 0.94f},
     {"rock", 236, 20, 1, 1.9f},
     {"rock", -244, -10, 3, 2.1f},
     {"rock", 724, -20, 2, 1.7f},
     {"rock", -720, 10, 5, 1.9f},
     {"rock", 1200, 0, 4, 2.2f}},
    // Islands
    {{"island", -480, 260, 1.3f, 1.2f},
     {"gateway", 0, -420, 0.1f, 0.95f},
     {"hills", 560, -360, 2.9f, 1},
     {"rock", 190, 300, 0.6f, 0.8f},
     {"island", 900, 640, 0.4f, 0.9f}},
    {{"hills", 470, 420, 2.4f, 1.1f},
     {"island", -620, -420, 3.6f, 1.15f},
     {"rock", 220, -260, 1.9f, 1.2f},
     {"gateway", 30, 60, -0.2f, 1},
     {"island", 840, -700, 5.1f, 1}},
    {{"island", 500, -120, 4.8f, 1.25f},
     {"hills", -520, 540, 0.2f, 1.05f},
     {"rock", 150, 560, 2.7f, 0.9f},
     {"gateway", -20, -140, 0.25f, 0.9f},
     {"hills", -900, -300, 1.8f, 0.9f}},
};

/// Behind the squares come the models that they are made of.
Bank MakeArchipelago() {
  Bank bank = MakeScenery();
  std::vector<Model> squares = MakeSquares();
  for (Model& square : squares) AddWater(square, kSide, kSide);
  bank.models.insert(bank.models.begin(), squares.begin(), squares.end());
  return bank;
}

const Banks kBanks{{kBank, {"archipelago", MakeArchipelago}}};

/// Of the squares: the chances among their kind, in percent.
constexpr int kChances[std::size(kSquares)] = {30, 26, 20, 26, 0, 0, 35, 30, 36};

/// Row by row, where nothing is left to chance: islands and a reef, and a town with its harbor.
constexpr int kRowsByMoonlight[] = {7, 5, 8, 6}, kRowsOfHarbor[] = {1, 4, 3, 1, 4, 2, 0, 1, 4, 3};

title::StageObjCell RowOf(int square) {
  const int32_t model = kBank << 16 | square;
  return {{model, model}, model, kFirstSquareMesh + uint32_t(square)};
}

// After those of all other lands: what is left over has these squares.
const Step kLand{
    "the islands", [](Folder&) {
      for (int i = 0; i < int(std::size(kSquares)); ++i) {
        const int32_t model = kBank << 16 | i;
        title::familyModelPicks[i] = {
            .weight = kChances[i], .models = {model, model}, .secondModel = model, .collision = kFirstSquareMesh + i};
      }
      for (int row = 0; row < int(std::size(kRowsByMoonlight)); ++row) {
        title::nearFar3Rows[row] = uint32_t(row);
        title::nearFar3Cells[row] = RowOf(kRowsByMoonlight[row]);
        title::nearFar3Parts[row] = title::familyModelParts[kRowsByMoonlight[row]];
      }
      title::stageObjSetParams[kMoonlightStage].rows = 2 * std::size(kRowsByMoonlight);
      for (int row = 0; row < int(std::size(kRowsOfHarbor)); ++row) {
        const title::StageObjCell cell = RowOf(kRowsOfHarbor[row]);
        title::fadeSlopeCells[row] = {
            cell.models, cell.secondModel, {title::kNoModel, title::kNoModel}, cell.collision};
      }
      LookLikeSet(kHarborStage, kRowsSet);
      // For the stages whose sets have no table of their own.
      std::vector<title::StageObjCell> rows;
      for (int row = 0; row < title::stageObjSetParams[0].rows; ++row) {
        rows.push_back(RowOf(row * 5 % int(std::size(kSquares))));
      }
      AddTable(TablePlace::Scenery, std::span<const title::StageObjCell>(rows));
      for (int stage = 0; stage < title::kStageCount; ++stage) {
        if (title::stageObjSets[stage].banks[0] != kBank) continue;
        title::StageObjSetParams& grid = title::stageObjSetParams[stage];
        grid.cellWidth = grid.cellDepth = kSide;
        grid.columns = grid.activeColumns = 7;
        grid.playerColumn = 3;
        grid.activeRows = 6;
      }
    }};

}  // namespace

std::vector<Model> MakeSquares() {
  std::map<std::string, Model> models;
  for (const Model& model : MakeScenery().models) models.emplace(model.name, model);
  for (const Model& model : {MakeSpire(), MakeTwins(), MakeQuay(), MakeLongBridge(), MakeGateway()})
    models.emplace(model.name, model);
  std::vector<Model> squares;
  for (const Square& square : kSquares) {
    squares.push_back(MakeSquare("islands" + std::to_string(squares.size()), square, models));
  }
  return squares;
}

}  // namespace sample
