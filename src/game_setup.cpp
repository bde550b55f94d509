#include "src/game_setup.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <system_error>
#include <vector>

#include "runtime/app/message_box.h"
#include "src/package_reader.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

constexpr int kDeepestSearchedFolder = 2;
constexpr uint64_t kSmallestPackage = 8192;

bool IsPackageOf(uint32_t titleId, const fs::directory_entry& entry) {
  std::error_code error;
  if (!entry.is_regular_file(error)) return false;
  const uint64_t size = entry.file_size(error);
  if (!error && size < kSmallestPackage) return false;
  const std::optional<PackageReader> package = PackageReader::Open(entry.path());
  return package && package->TitleId() == titleId && package->ContentType() == kArcadeTitle;
}

std::vector<fs::path> FindPackages(const fs::path& folder, const fs::path& leftOut, uint32_t titleId) {
  std::vector<fs::path> packages;
  std::error_code error;
  fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
  for (; entry != fs::recursive_directory_iterator(); entry.increment(error)) {
    if (entry.depth() > kDeepestSearchedFolder || entry->path() == leftOut) entry.disable_recursion_pending();
    if (IsPackageOf(titleId, *entry)) packages.push_back(entry->path());
  }
  return packages;
}

}  // namespace

PackageSetup FindAndExtractPackage(const fs::path& searchFolder, const fs::path& gameDataRoot, uint32_t titleId) {
  const std::vector<fs::path> packages = FindPackages(searchFolder, gameDataRoot, titleId);
  if (packages.empty()) return {};
  const fs::path package = *std::ranges::min_element(packages);
  const std::string name = package.filename();

  const Extraction extraction = ExtractPackage(package, gameDataRoot);
  if (!extraction.error.empty()) return {name, extraction.error};
  std::error_code error;
  if (!fs::exists(gameDataRoot / kTitleProgram, error)) return {name, name + " has no default.xex"};
  if (extraction.failedBlocks) {
    fmt::print(stderr, "[setup] {}: {} blocks failed their hash check\n", name, extraction.failedBlocks);
  }
  return {name, ""};
}

bool SetupGameFiles(const fs::path& searchFolder, const fs::path& gameDataRoot, uint32_t titleId,
                    const std::string& displayTitle) {
  std::error_code error;
  if (fs::exists(gameDataRoot / kTitleProgram, error)) return true;

  const PackageSetup setup = FindAndExtractPackage(searchFolder, gameDataRoot, titleId);
  if (!setup.error.empty()) {
    rex::ui::ShowError(displayTitle, "Could not set up the game from " + setup.package + ":\n" + setup.error);
    return false;
  }
  if (setup.package.empty()) {
    rex::ui::ShowError(
        displayTitle,
        "Game files not found.\n\nPut your own " + displayTitle +
            " XBLA package (the Xbox 360 LIVE file from your console's storage) in the same folder as this exe and "
            "start it again: the \"assets\" folder is made from it on the first start.\n\n(Already extracted? Put "
            "default.xex and the other game files in an \"assets\" folder next to the exe.)");
    return false;
  }
  return true;
}

}  // namespace shell
