// A small bank for tests and benchmarks.
#pragma once

#include <fmt/format.h>

#include <vector>

#include "sample/writers/data_block_writer.h"
#include "sample/writers/model_bank_writer.h"
#include "sample/writers/texture_writer.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/models/resource_bank.h"

namespace title {

/// Its models are squares from -1 to 1 that face the camera: "square" is the first one, "square_0" too, and so on.
class SquareBank {
 public:
  struct Square {
    Vec4 color;
    uint32_t drawFlags = 0;  ///< MaterialDrawFlag bits
  };

  // The files have to exist before ResourceBanksInit, which loads the list of names, and before
  // ResourceBankLoadNow. As ResourceBanksInit empties all banks, a second SquareBank takes away
  // the models of the first.
  SquareBank(int bank, const std::vector<Square>& squares) : bank_(bank) {
    std::vector<sample::Model> models;
    for (const Square& square : squares) models.push_back(MakeModel(square));
    files_.Write("bank/squares.mdl", sample::MakeModelBank(models));
    files_.Write("bank/squares.tex", sample::MakeTexturePackage({}));
    // "square" and "square_0" are the same id, and "square_2" of bank 1 is 0x10002.
    sample::DataBlockValues names{{kName, bank << 16}};
    for (int i = 0; i < int(squares.size()); ++i) names.emplace_back(kName + fmt::format("_{}", i), bank << 16 | i);
    files_.Write("bank/names.bin", sample::MakeIndexedBlock(names, true));
    resourceBankNames[bank] = fileName_.data();
    ResourceBanksInit();
    ResourceBankLoadNow(bank);
  }
  // Runs before the members are destroyed, so the bank goes before its files and name.
  ~SquareBank() { ResourceBankUnref(bank_); }

 private:
  static constexpr char kName[] = "square";

  static sample::Model MakeModel(const Square& square) {
    // Two triangles that share the edge from the first corner, top left, to the third, bottom
    // right. The corners go round counterclockwise.
    sample::Mesh mesh{.indices = {0, 1, 2, 0, 2, 3}};
    for (const Vec2& corner : {Vec2{-1, 1}, Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}}) {
      mesh.vertices.push_back({.position = {corner.x, corner.y, 0}, .normal = {0, 0, 1}, .color = square.color});
    }
    // All models have the plain name in the bank; only the list tells them apart.
    return {kName, {sample::MakeMaterial("", -1, square.drawFlags)}, {mesh}};
  }

  const int bank_;
  const GameFiles files_;
  const Vector<char> fileName_{'s', 'q', 'u', 'a', 'r', 'e', 's', 0};
};

}  // namespace title
