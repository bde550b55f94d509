// Makes the game files on the first start, from the content package that the user copied from the console.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace shell {

struct PackageSetup {
  std::string package;  ///< the name of the package that was used; empty: there is none of this title
  std::string error;    ///< why the game files couldn't be made of it
};

/// Looks for the title's package near the program and extracts it.
PackageSetup FindAndExtractPackage(const std::filesystem::path& searchFolder, const std::filesystem::path& gameDataRoot,
                                   uint32_t titleId);

/// True when the game files are there, or are there now. Else the user was told what is missing.
bool SetupGameFiles(const std::filesystem::path& searchFolder, const std::filesystem::path& gameDataRoot,
                    uint32_t titleId, const std::string& displayTitle);

}  // namespace shell
