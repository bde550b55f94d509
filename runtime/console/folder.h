// What lies in the title's folders. It changes only where the title may write.
#pragma once

#include <string>
#include <vector>

namespace console {

/// The files in a folder and in those below it, in the order of their names. These are paths from there, with '/'.
std::vector<std::string> ListFiles(const char* folder);

// False, with the error, when it can't be done.
bool CreateDirectory(const char* path);
/// Once the disk has all that was written to the file, it gets its new name, and the place of a file that has it.
bool MoveFile(const char* from, const char* to);
bool DeleteFile(const char* path);

}  // namespace console
