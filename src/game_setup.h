// Makes the game files on the first start, from the content package that the user copied from the console.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace shell {

struct PackageSetup {
  bool hasGame = false;       ///< the game files are there now
  std::string package;        ///< the name of the package that was used, if any
  std::string error;          ///< why the game files couldn't be made of it
  uint32_t failedBlocks = 0;  ///< what is damaged of it
  std::string hint;           ///< why none of the packages that are there was used
};

/// Looks for the title's package near the program and extracts it, unless the game files are there. Those of a damaged
/// package are made anew once another one has taken its place. A `default.xex` of the user's own stays.
PackageSetup FindAndExtractPackage(const std::filesystem::path& searchFolder, const std::filesystem::path& gameDataRoot,
                                   uint32_t titleId);

/// True when the game files are there, or are there now. The user is told what is missing or damaged.
bool SetupGameFiles(const std::filesystem::path& searchFolder, const std::filesystem::path& gameDataRoot,
                    uint32_t titleId, const std::string& displayTitle);

}  // namespace shell
