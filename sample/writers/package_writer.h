// Makes an Xbox 360 content package of the files in a folder.
#pragma once

#include <cstdint>
#include <filesystem>

#include "src/package_format.h"

namespace sample {

struct PackageOptions {
  uint32_t titleId = 0;
  uint32_t contentType = shell::kArcadeTitle;
  bool singleTables = true;  ///< false: every hash table is there twice
  bool consecutive = true;   ///< false: the blocks of a file run backwards, as only the hash tables tell
};

/// Throws std::runtime_error when the package can't be written.
void WritePackage(const std::filesystem::path& folder, const std::filesystem::path& package,
                  const PackageOptions& options);

}  // namespace sample
