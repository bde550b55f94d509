// Most files of the game's data are known by their names.
#pragma once

#include <string>

namespace title {

/// "data/NAME.bin". Null counts as an empty name, which no file has.
std::string DataPath(const char* name);

}  // namespace title
