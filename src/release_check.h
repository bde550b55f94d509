// Each program runs one release of the title. Finds out which one the game files are, and gives its place to the other
// program when they are that one's.
#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>

namespace shell {

/// A release, by its `default.xex` without a title update.
struct ReleaseRow {
  std::string name;
  std::string sha1;  ///< empty: the build wasn't told
  uint64_t size;
  std::string program;  ///< that runs it
  uint32_t version;     ///< as guest::ImageVersion has it
  std::string setting;  ///< what the build's settings for it begin with
};

/// Whether it can be played: as it comes from the console, it is mostly encrypted.
bool IsReadable(const std::filesystem::path& program);

/// True when the files are this program's release, or aren't there; false after a message. Doesn't return when the
/// other program runs in the place of this one.
bool CheckRelease(const std::filesystem::path& gameDataRoot, const std::filesystem::path& programFolder,
                  std::span<const ReleaseRow> table, size_t ownRow, const std::string& displayTitle);

}  // namespace shell
