// What the program does with host files beyond the standard library.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

namespace rex::filesystem {

std::filesystem::path GetExecutableFolder();

/// Throws std::system_error when it can't be read.
std::vector<uint8_t> ReadFile(const std::filesystem::path& path);

/// Gives the file new contents in one step: whoever reads it, even after a crash, sees the old ones or the new ones
/// whole. Throws std::system_error; the file is then as before.
void ReplaceFile(const std::filesystem::path& path, std::string_view contents);

}  // namespace rex::filesystem
