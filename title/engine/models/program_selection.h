// Chooses the programs that draw: a set by its name, then one of its programs by the program switches.
#pragma once

#include <string_view>

namespace title {

/// Loads all programs.
void ResourceSetsBuild();

/// Draws with programs of this set from now on. Leaves all as it is when the set has none for the switches of now, or
/// there is no such set.
void ResourceSetSelectByName(std::string_view name);

}  // namespace title
