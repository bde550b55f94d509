// For tests of the flow's screens: small files for the banks of pictures and sprites, an environment, and room for
// geometry.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>

#include "sample/image_bank_writer.h"
#include "title/core/game_files_test_util.h"
#include "title/pipeline/geometry_streams.h"
#include "title/tasks/environment_tables.h"
#include "title/ui2d/sprite_test_util.h"

namespace title {

inline const Static<char[16]> pictureFileName;

class ScreenData : public GameFiles {
 public:
  ScreenData() {
    GeomStreamBlocksAlloc();
    environmentPresets[0].environment.lights[0].light = kNoLight;
    std::ranges::fill(environmentOverrides, &environmentPresets[0]);
    std::strcpy(pictureFileName, "pictures");
    std::ranges::fill(imageBankNames, &pictureFileName[0]);
    Write("data/pictures.bin", sample::MakeImageBank({{{{2, 2, std::string(16, 'a')}}}}, {{0, 0, 0, 2, 2}}));
    WriteSpriteBanks(*this);
  }
};

}  // namespace title
