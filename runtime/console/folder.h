// What lies in the title's folders.
#pragma once

#include <string>
#include <vector>

namespace console {

/// The files in a folder and in those below it, in the order of their names. These are paths from there, with '/'.
std::vector<std::string> ListFiles(const char* folder);

}  // namespace console
