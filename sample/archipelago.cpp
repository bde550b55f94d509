// The first land: islands by chance, in squares of water. Set 6 of the stage objects puts them together.
#include "sample/banks.h"
#include "sample/collisions.h"
#include "sample/landscape.h"
#include "sample/tables.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

constexpr int kBank = 29;

// The title tells the kinds of squares by their numbers. Its rows come in turns: three with islands, one with rocks,
// five of open water, and another one with rocks. The player's way leads through the middle.
const Square kSquares[] = {
    // Open water
    {{"rock", -310, 240, 0.4f, 0.5f}, {"rock", -270, 200, 2.1f, 0.8f}, {"rock", 380, -290, 4.0f, 0.6f}},
    {{"hills", 290, 120, 0.7f, 0.55f}, {"rock", 90, -190, 1.0f, 0.4f}, {"rock", -390, -420, 3.0f, 0.9f}},
    {{"arch", 0, -60, 0.15f, 2.4f}, {"rock", -330, 330, 5.2f, 0.7f}, {"rock", 420, 180, 2.6f, 1.1f}},
    {{"station", 210, -80, 0.5f, 1.4f}, {"station", 330, -160, 2.0f, 1}, {"rock", -420, 60, 0.3f, 0.8f}},
    // Rocks
    {{"rock", -480, 130, 0.1f, 0.35f}, {"rock", 130, -380, 1.9f, 0.3f}, {"rock", 330, 400, 3.3f, 0.45f}},
    {{"rock", -230, -430, 2.2f, 0.4f}, {"rock", 440, -70, 0.9f, 0.35f}},
    // Islands
    {{"island", -330, -60, 1.3f, 0.9f}, {"rock", 120, 240, 0.6f, 0.8f}, {"hills", 390, -330, 2.9f, 0.5f}},
    {{"hills", 300, 250, 2.4f, 0.8f},
     {"tower", 210, 130, 0.2f, 1.1f},
     {"tower", -170, -260, 0.2f, 1.3f},
     {"tower", -260, -330, 0.9f, 1},
     {"tower", -310, -210, 1.4f, 0.8f},
     {"rock", -420, 380, 4.4f, 1}},
    {{"hills", -350, 290, 0.2f, 0.75f},
     {"island", 330, -290, 4.8f, 0.95f},
     {"rock", 130, 260, 2.7f, 0.9f},
     {"rock", -180, -420, 1.2f, 1.1f}},
};

/// Behind the squares come the models that they are made of.
Bank MakeArchipelago() {
  Bank bank = MakeScenery();
  std::vector<Model> squares = MakeSquares();
  for (Model& square : squares) AddWater(square, kSquareSize, kSquareSize);
  bank.models.insert(bank.models.begin(), squares.begin(), squares.end());
  return bank;
}

const Banks kBanks{{kBank, {"archipelago", MakeArchipelago}}};

/// Of the squares: the chances among their kind, in percent.
constexpr int kChances[std::size(kSquares)] = {35, 32, 12, 22, 0, 0, 35, 30, 36};

const Step kLand{
    "land of islands", [](Folder&) {
      for (int i = 0; i < int(std::size(kSquares)); ++i) {
        const int32_t model = kBank << 16 | i;
        title::familyModelPicks[i] = {
            .weight = kChances[i], .models = {model, model}, .secondModel = model, .collision = kFirstSquareMesh + i};
      }
      // For the stages whose sets have no table of their own.
      std::vector<title::StageObjCell> rows;
      for (int row = 0; row < title::kGridSize; ++row) {
        const int square = row * 5 % int(std::size(kSquares));
        const int32_t model = kBank << 16 | square;
        rows.push_back({{model, model}, model, kFirstSquareMesh + uint32_t(square)});
      }
      AddTable(std::span<const title::StageObjCell>(rows));
    }};

}  // namespace

std::vector<Model> MakeSquares() {
  std::map<std::string, Model> models;
  for (const Model& model : MakeScenery().models) models.emplace(model.name, model);
  std::vector<Model> squares;
  for (const Square& square : kSquares) {
    squares.push_back(MakeSquare("islands" + std::to_string(squares.size()), square, models));
  }
  return squares;
}

}  // namespace sample
