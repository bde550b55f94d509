// The layouts of the sample game's sprites, by their banks.
#pragma once

#include "sample/sprite_writer.h"

namespace sample {

std::vector<Layout> MakeMenuLayouts();
std::vector<Layout> MakeTitleLayouts();

}  // namespace sample
