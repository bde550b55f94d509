// For tests of screens that load pictures: the same small file for every bank.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>

#include "sample/image_bank_writer.h"
#include "title/core/game_files_test_util.h"

namespace title {

inline const Static<char[16]> pictureFileName;

class PictureFiles : public GameFiles {
 public:
  PictureFiles() {
    std::strcpy(pictureFileName, "pictures");
    std::ranges::fill(imageBankNames, &pictureFileName[0]);
    Write("data/pictures.bin", sample::MakeImageBank({{{{2, 2, std::string(16, 'a')}}}}, {{0, 0, 0, 2, 2}}));
  }
};

}  // namespace title
