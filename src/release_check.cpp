/*
 * Finds out which release the game files are and whether this program plays it. CheckRelease
 * identifies default.xex by size and SHA-1 and looks for it in the caller's table. The program's
 * own row lets the start go on; for another row, that row's program takes over this process; an
 * unknown file brings up an error, which Explain completes with what to do. One FileIdentity
 * serves both the lookup and the message, so the user sees the values that were compared.
 */
#include "src/release_check.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <limits>
#include <system_error>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/app/message_box.h"
#include "runtime/guest/image.h"
#include "sample/title_id.h"
#include "src/package_reader.h"
#include "src/sha1.h"
#include "title/title.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

// Shown to the user as it is, and also the mark by which Explain knows that there is no hash.
constexpr const char* kUnreadable = "(unreadable)";

// The size can be known while the hash stays unreadable, as when reading fails halfway.
struct FileIdentity {
  uint64_t size = std::numeric_limits<uint64_t>::max();
  std::string sha1 = kUnreadable;
};

FileIdentity Identify(const fs::path& path) {
  FileIdentity identity;
  std::error_code error;
  const uint64_t size = fs::file_size(path, error);
  if (error) return identity;
  identity.size = size;

  std::ifstream file(path, std::ios::binary);
  std::vector<uint8_t> buffer(256 << 10);
  Sha1 sha1;
  uint64_t read = 0;
  while (file) {
    file.read(reinterpret_cast<char*>(buffer.data()), buffer.size());
    // The last read comes up short and fails the stream, yet its bytes count, so they are hashed
    // before the loop looks again.
    sha1.Update(std::span(buffer).first(file.gcount()));
    read += file.gcount();
  }
  // Only a file read to its end gets a hash: a read error doesn't set eof, and a file that changed
  // its length meanwhile gives another count.
  if (read == size && file.eof()) identity.sha1 = ToHex(sha1.Finish());
  return identity;
}

/// The file, or as much as a program can have: it may be a whole disc. Empty when it can't be read.
std::vector<uint8_t> ReadProgram(const fs::path& program) {
  try {
    return rex::filesystem::ReadFile(program, 2 * size_t{title::kImageInfo.imageSize});
  } catch (const std::system_error&) {
    return {};
  }
}

/// The sample game is made anew with each build and says which release it is for; all others are known exactly.
bool IsRelease(const ReleaseRow& row, const guest::ImageVersion& own, const FileIdentity& found) {
  if (own.titleId == sample::kTitleId) return own.version == row.version;
  // A row without a hash matches no file here, as found.sha1 is a hash or kUnreadable.
  return found.size == row.size && found.sha1 == row.sha1;
}

/// Runs the program in this process, so that whoever started this one can wait for it and end it. It gets the same
/// arguments and the same folder, from which they may name files. Returns when it can't be run.
void BecomeProgram(const fs::path& program) {
  std::vector<std::string> arguments;
  // The system keeps the arguments here, each ended by a zero byte.
  std::ifstream commandLine("/proc/self/cmdline", std::ios::binary);
  for (std::string argument; std::getline(commandLine, argument, '\0');) arguments.push_back(argument);
  // Keeps front() valid when the list couldn't be read.
  arguments.resize(std::max<size_t>(arguments.size(), 1));
  arguments.front() = program;
  std::vector<char*> argv;
  // argv points into these strings, so they must not change from here on.
  for (std::string& argument : arguments) argv.push_back(argument.data());
  argv.push_back(nullptr);

  // Marks everything above stderr to be closed by execv instead of closing it now: if execv fails,
  // this program goes on with its files still open.
  close_range(STDERR_FILENO + 1, ~0u, CLOSE_RANGE_CLOEXEC);
  execv(program.c_str(), argv.data());
}

std::string DescribeSupported(std::span<const ReleaseRow> table, const FileIdentity& found) {
  std::string text = "Your game files are a version this build doesn't support.\n\nSupported default.xex versions:\n";
  for (const ReleaseRow& row : table) {
    text += "  - " + row.name;
    if (!row.sha1.empty()) text += fmt::format(": {} bytes, SHA-1 {}", row.size, row.sha1);
    text += '\n';
  }
  return text + fmt::format(
                    "\nYours: {} bytes, SHA-1 {}\n\nUse one of the supported releases, without title updates "
                    "applied.",
                    found.size, found.sha1);
}

/// How the build learns that the file is this release.
std::string DescribeBuild(const ReleaseRow& row, uint32_t titleId, const FileIdentity& found) {
  // The setting goes in twice, as a prefix: ABC gives ABC_SIZE and ABC_SHA1. The title ID is
  // padded to eight digits, 0x1234 to 0x00001234.
  return fmt::format("cmake --preset release -D SKYREND_TITLE_ID=0x{:08X} -D {}_SIZE={} -D {}_SHA1={}\nmake run",
                     titleId, row.setting, found.size, row.setting, found.sha1);
}

/// Why the file isn't one of them, and what to do.
std::string Explain(std::span<const uint8_t> program, const guest::ImageVersion& own, std::span<const ReleaseRow> table,
                    const FileIdentity& found) {
  // The order matters: each answer below relies on those above being ruled out. Without a hash,
  // the build commands would have nothing to name.
  if (found.sha1 == kUnreadable) return "Your default.xex can't be read. Copy it again.";
  const std::string problem = guest::CheckImage(program, title::kImageInfo);
  if (!problem.empty()) return "Your default.xex can't be played: " + problem;
  const auto row = std::ranges::find(table, own.version, &ReleaseRow::version);
  // The version is known but IsRelease found other bytes, so the user must vouch for the file.
  if (row != table.end()) {
    return "If it is your own game as it was released, tell the build so, and build again:\n\n" +
           DescribeBuild(*row, own.titleId, found);
  }
  // Asked after the table, so this concerns versions that no row has.
  if (own.version != own.baseVersion) {
    return "A title update was applied to your default.xex. Take the one of the game's own package.";
  }
  std::string text =
      "Your default.xex says that it is another release. Skyrend plays only those above. If it is one of them all the "
      "same, tell the build which one:";
  for (const ReleaseRow& release : table) {
    text += "\n\n" + release.name + ":\n" + DescribeBuild(release, own.titleId, found);
  }
  return text;
}

}  // namespace

bool IsReadable(const fs::path& program) { return guest::CheckImage(ReadProgram(program), title::kImageInfo).empty(); }

bool CheckRelease(const fs::path& gameDataRoot, const fs::path& programFolder, std::span<const ReleaseRow> table,
                  size_t ownRow, const std::string& displayTitle) {
  const fs::path target = rex::filesystem::FindEntry(gameDataRoot, kTitleProgram);
  std::error_code error;
  // A missing program is no reason to stop here; true says just that no other release was found.
  if (!fs::exists(target, error)) return true;

  const FileIdentity found = Identify(target);
  const std::vector<uint8_t> program = ReadProgram(target);
  const guest::ImageVersion own = guest::ReadImageVersion(program);
  const auto row = std::ranges::find_if(table, [&](const ReleaseRow& known) { return IsRelease(known, own, found); });
  if (row == table.end()) {
    rex::ui::ShowError(displayTitle, DescribeSupported(table, found) + "\n\n" + Explain(program, own, table, found));
    return false;
  }
  if (row == table.begin() + ownRow) return true;
  // Doesn't return if the other program starts, so the error below means that it couldn't.
  BecomeProgram(programFolder / row->program);
  rex::ui::ShowError(displayTitle, "Your game files are the " + row->name + ", which needs " + row->program +
                                       ".\n\nIt should be in the same folder as this exe; please re-extract the "
                                       "download.");
  return false;
}

}  // namespace shell
