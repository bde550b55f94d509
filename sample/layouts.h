// The layouts of the sample game's sprites, by their banks.
#pragma once

#include "sample/sprite_writer.h"

namespace sample {

std::vector<Layout> MakeSharedLayouts();     ///< bank 2
std::vector<Layout> MakeShowLayouts();       ///< bank 3
std::vector<Layout> MakeSelectLayouts();     ///< bank 4
std::vector<Layout> MakePreStageLayouts();   ///< bank 5
std::vector<Layout> MakeNameEntryLayouts();  ///< bank 6
std::vector<Layout> MakeTitleLayouts();      ///< bank 8

/// What menus and loading have in common, in its places among the shared ones.
void AddMenuLayouts(std::vector<Layout>& layouts);

}  // namespace sample
