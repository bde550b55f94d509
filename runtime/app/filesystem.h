// What the program does with host files beyond the standard library.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace rex::filesystem {

std::filesystem::path GetExecutableFolder();

/// The folder's entry of this name; among several that differ in case the exact one, then the first by code. Where
/// there is none, the place it would have.
std::filesystem::path FindEntry(const std::filesystem::path& folder, const std::string& name);

/// The first bytes, or all. Throws std::system_error when it can't be read.
std::vector<uint8_t> ReadFile(const std::filesystem::path& path, size_t most = SIZE_MAX);

/// Gives the file new contents in one step: whoever reads it, even after a crash, sees the old ones or the new ones
/// whole. Throws std::system_error; the file is then as before.
void ReplaceFile(const std::filesystem::path& path, std::string_view contents);
/// Removes the new contents that a process left beside the file when it was killed while it replaced it.
void RemoveUnfinished(const std::filesystem::path& path);
/// Whether a file holds such contents, by its name.
bool IsUnfinished(const std::filesystem::path& path);

}  // namespace rex::filesystem
