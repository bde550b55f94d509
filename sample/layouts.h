// The layouts of the sample game's sprites, by their banks.
#pragma once

#include <map>

#include "sample/sprite_writer.h"

namespace sample {

std::vector<Layout> MakeMenuLayouts();
std::vector<Layout> MakeTitleLayouts();
std::vector<Layout> MakeShowLayouts();

/// The banks of the screens in a game's flow.
std::map<int, std::vector<Layout>> MakeFlowLayouts();
/// A label of the select screen's side panel, for one of the aircraft.
std::string SelectLabel(const std::string& label, int aircraft);
/// What a game shows from the bank that is always in use, by its numbers there.
std::map<int, Layout> MakeGameLayouts();

}  // namespace sample
