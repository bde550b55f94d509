// For tests of what shows sprites: banks without any.
#pragma once

#include <algorithm>
#include <cstring>

#include "title/engine/files/game_files_test_util.h"
#include "title/engine/sprites/sprite_banks.h"

namespace title {

inline const Static<char[16]> spriteFileName;

/// The same file for all banks.
inline void WriteSpriteBanks(const GameFiles& files, std::string_view bank = {"\0\0\0\0", 4}) {
  std::strcpy(spriteFileName, "sprites");
  std::ranges::fill(spriteBankNames, &spriteFileName[0]);
  files.Write("data/sprites.bin", bank);
}

}  // namespace title
