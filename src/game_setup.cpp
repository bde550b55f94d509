#include "src/game_setup.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <strings.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <optional>
#include <span>
#include <system_error>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/app/message_box.h"
#include "src/package_reader.h"
#include "src/release_check.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

constexpr int kDeepestSearchedFolder = 2;
constexpr uint64_t kSmallestPackage = 8192;

struct Package {
  fs::path path;
  uint32_t titleId;
  bool isGame;  ///< else what belongs to one: a title update, a save ...
};

std::optional<Package> OpenPackage(const fs::path& path) {
  std::error_code error;
  const uint64_t size = fs::file_size(path, error);
  if (!error && size < kSmallestPackage) return {};
  const std::optional<PackageReader> package = PackageReader::Open(path);
  if (!package) return {};
  return Package{path, package->TitleId(), package->ContentType() == kArcadeTitle};
}

/// In the order of their paths. Links are followed.
std::vector<fs::path> FindFiles(const fs::path& folder, const fs::path& leftOut = {}) {
  std::vector<fs::path> files;
  std::error_code error, ignored;
  constexpr auto kOptions =
      fs::directory_options::skip_permission_denied | fs::directory_options::follow_directory_symlink;
  fs::recursive_directory_iterator entry(folder, kOptions, error);
  for (; entry != fs::recursive_directory_iterator(); entry.increment(error)) {
    if (entry.depth() > kDeepestSearchedFolder || entry->path() == leftOut) entry.disable_recursion_pending();
    if (entry->is_regular_file(ignored)) files.push_back(entry->path());
  }
  std::ranges::sort(files);
  return files;
}

std::vector<Package> FindPackages(const fs::path& folder, const fs::path& leftOut) {
  std::vector<Package> packages;
  for (const fs::path& file : FindFiles(folder, leftOut)) {
    if (const std::optional<Package> package = OpenPackage(file)) packages.push_back(*package);
  }
  return packages;
}

/// Why none of them is the game, if that can be told.
std::string Explain(std::span<const Package> packages, uint32_t titleId) {
  const auto name = [](const Package& package) { return package.path.filename().string(); };
  if (const auto part = std::ranges::find(packages, titleId, &Package::titleId); part != packages.end()) {
    return name(*part) +
           " belongs to the game but doesn't hold it: it is a title update, a save or the like. Copy the "
           "game's own package.";
  }
  if (const auto game = std::ranges::find(packages, true, &Package::isGame); game != packages.end()) {
    return fmt::format(
        "{} holds a game that this build doesn't know. If it is yours, tell the build so, and build again:\n\n"
        "cmake --preset release -D SKYREND_TITLE_ID=0x{:08X}\nmake run",
        name(*game), game->titleId);
  }
  return {};
}

/// Where the game files lie instead, if that can be told.
std::string ExplainPlace(const fs::path& searchFolder) {
  for (const fs::path& file : FindFiles(searchFolder)) {
    if (strcasecmp(file.filename().c_str(), kTitleProgram) != 0) continue;
    return fmt::format("There is a default.xex in {}. Move the game's files from there into \"assets\".",
                       file.parent_path().string());
  }
  return {};
}

bool HasGame(const fs::path& gameDataRoot) {
  std::error_code error;
  return fs::exists(rex::filesystem::FindEntry(gameDataRoot, kTitleProgram), error);
}

/// Without the other game files: the user put his own there before the package was unpacked.
bool IsProgramAlone(const fs::path& gameDataRoot) {
  std::error_code error;
  return std::distance(fs::directory_iterator(gameDataRoot, error), {}) == 1;
}

/// The names under which programs wait that were there before the package's.
fs::path FormerProgram(const fs::path& gameDataRoot, int number) {
  return gameDataRoot / (std::string(kTitleProgram) + ".old" + (number ? std::to_string(number) : ""));
}

int CountFormerPrograms(const fs::path& gameDataRoot) {
  int count = 0;
  for (std::error_code error; fs::exists(FormerProgram(gameDataRoot, count), error);) ++count;
  return count;
}

/// Tells a file from the one that later takes its place. Copies may keep size and time of their source, so this is the
/// time of any change, which nobody can set.
std::string Describe(const fs::path& file) {
  struct stat status {};
  stat(file.c_str(), &status);
  return fmt::format("{}\n{} bytes\nchanged {}.{:09}\n", file.filename().string(), status.st_size,
                     status.st_ctim.tv_sec, status.st_ctim.tv_nsec);
}

/// Lies among the game files until all of them are there and whole. If they come from a damaged package, it describes
/// this, and then its program.
fs::path DamageNote(const fs::path& gameDataRoot) { return gameDataRoot / "damaged_package.txt"; }

std::string ReadDamageNote(const fs::path& gameDataRoot) {
  std::ifstream note(DamageNote(gameDataRoot));
  return {std::istreambuf_iterator<char>(note), {}};
}

/// The package's may not take the place of the user's own.
void SetProgramAside(const fs::path& gameDataRoot, const std::string& damaged) {
  const fs::path program = rex::filesystem::FindEntry(gameDataRoot, kTitleProgram);
  const bool isFromPackage = damaged.ends_with(Describe(program));
  if (isFromPackage && !IsReadable(program)) return;
  std::error_code ignored;  // where this can't be done, nothing can be unpacked either
  fs::rename(program, FormerProgram(gameDataRoot, CountFormerPrograms(gameDataRoot)), ignored);
}

/// The user's own program comes back unless the package's, which is mostly encrypted, can be played. Of several it is
/// the latest one that can be.
void BringProgramBack(const fs::path& gameDataRoot) {
  const fs::path program = rex::filesystem::FindEntry(gameDataRoot, kTitleProgram);
  int former = CountFormerPrograms(gameDataRoot) - 1;
  if (former < 0 || IsReadable(program)) return;
  while (former > 0 && !IsReadable(FormerProgram(gameDataRoot, former))) --former;
  std::error_code ignored;
  fs::rename(FormerProgram(gameDataRoot, former), program, ignored);
}

/// Only one process at a time has the folder; others wait.
class FolderLock {
 public:
  explicit FolderLock(const fs::path& folder) : folder_(open(folder.c_str(), O_RDONLY | O_CLOEXEC)) {
    flock(folder_, LOCK_EX);
  }
  ~FolderLock() { close(folder_); }
  FolderLock(const FolderLock&) = delete;

 private:
  const int folder_;
};

}  // namespace

PackageSetup FindAndExtractPackage(const fs::path& searchFolder, const fs::path& gameDataRoot, uint32_t titleId) {
  const FolderLock lock(searchFolder);
  const bool hadGame = HasGame(gameDataRoot);
  std::error_code ignored;
  const bool areWhole = !fs::exists(DamageNote(gameDataRoot), ignored);
  if (hadGame && areWhole && !IsProgramAlone(gameDataRoot)) return {.hasGame = true};
  const std::vector<Package> packages = FindPackages(searchFolder, gameDataRoot);
  const auto game = std::ranges::find_if(
      packages, [=](const Package& package) { return package.isGame && package.titleId == titleId; });
  if (game == packages.end()) {
    const std::string hint = Explain(packages, titleId);
    return {.hasGame = hadGame, .hint = hint.empty() ? ExplainPlace(searchFolder) : hint};
  }
  const fs::path& package = game->path;
  const std::string name = package.filename(), description = Describe(package);
  const std::string damaged = ReadDamageNote(gameDataRoot);
  if (hadGame && damaged.starts_with(description)) return {.hasGame = true};

  fs::create_directories(gameDataRoot, ignored);
  if (areWhole) std::ofstream(DamageNote(gameDataRoot)) << "Not all files are there yet.\n";
  SetProgramAside(gameDataRoot, damaged);
  Extraction extraction = ExtractPackage(package, gameDataRoot);
  const std::string program = Describe(rex::filesystem::FindEntry(gameDataRoot, kTitleProgram));
  BringProgramBack(gameDataRoot);
  if (extraction.error.empty() && !HasGame(gameDataRoot)) extraction.error = name + " has no default.xex";
  if (!extraction.error.empty()) {
    return {.package = name, .error = extraction.error, .failedBlocks = extraction.failedBlocks};
  }
  if (extraction.failedBlocks) {
    std::ofstream(DamageNote(gameDataRoot)) << description << program;
  } else {
    fs::remove(DamageNote(gameDataRoot), ignored);
  }
  return {.hasGame = true, .package = name, .failedBlocks = extraction.failedBlocks};
}

bool SetupGameFiles(const fs::path& searchFolder, const fs::path& gameDataRoot, uint32_t titleId,
                    const std::string& displayTitle) {
  const PackageSetup setup = FindAndExtractPackage(searchFolder, gameDataRoot, titleId);
  if (!setup.error.empty()) {
    rex::ui::ShowError(displayTitle,
                       "Could not set up the game from " + setup.package + ":\n" + setup.error +
                           (setup.failedBlocks ? "\n\nIt is damaged or was copied only in part. Copy it again." : ""));
  } else if (!setup.hasGame) {
    rex::ui::ShowError(
        displayTitle,
        "Game files not found.\n\nPut your own " + displayTitle +
            " XBLA package (the Xbox 360 LIVE file from your console's storage) in the same folder as this exe and "
            "start it again: the \"assets\" folder is made from it on the first start.\n\n(Already extracted? Put "
            "default.xex and the other game files in an \"assets\" folder next to the exe.)" +
            (setup.hint.empty() ? "" : "\n\n" + setup.hint));
  } else if (setup.failedBlocks) {
    fmt::print(stderr, "[setup] {}: {} blocks failed their hash check\n", setup.package, setup.failedBlocks);
    rex::ui::ShowError(displayTitle,
                       fmt::format("{} is damaged or was copied only in part: {} of its blocks are wrong. "
                                   "The game may not run.\n\nCopy the package again and start the game: "
                                   "the \"assets\" folder is then made anew.",
                                   setup.package, setup.failedBlocks));
  }
  return setup.hasGame;
}

}  // namespace shell
