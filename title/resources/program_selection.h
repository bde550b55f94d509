// Chooses the programs that draw: a set by its name, and one of its variants by the program switches.
#pragma once

#include <string_view>

namespace title {

/// Before ResourceSetsBuild.
void ProgramSelectReset();
/// Loads all programs.
void ResourceSetsBuild();

/// Leaves the programs as they are when there is no such set.
void ResourceSetSelectByName(std::string_view name);

}  // namespace title
