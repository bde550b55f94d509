#include "src/release_check.h"

#include <fmt/format.h>
#include <spawn.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <limits>
#include <system_error>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/app/message_box.h"
#include "runtime/guest/image.h"
#include "src/package_reader.h"
#include "src/sha1.h"
#include "title/title.h"

namespace shell {
namespace {

namespace fs = std::filesystem;

constexpr const char* kUnreadable = "(unreadable)";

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
    sha1.Update(std::span(buffer).first(file.gcount()));
    read += file.gcount();
  }
  if (read == size && file.eof()) identity.sha1 = ToHex(sha1.Finish());
  return identity;
}

/// Starts the program with the arguments of this process and in the same folder, from which they may name files.
bool StartProgram(const fs::path& program) {
  std::vector<std::string> arguments;
  std::ifstream commandLine("/proc/self/cmdline", std::ios::binary);
  for (std::string argument; std::getline(commandLine, argument, '\0');) arguments.push_back(argument);
  arguments.resize(std::max<size_t>(arguments.size(), 1));
  arguments.front() = program;
  std::vector<char*> argv;
  for (std::string& argument : arguments) argv.push_back(argument.data());
  argv.push_back(nullptr);

  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
  const int error = posix_spawn(nullptr, program.c_str(), &actions, nullptr, argv.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  return error == 0;
}

std::string DescribeSupported(std::span<const ReleaseRow> table, const FileIdentity& found) {
  std::string text = "Your game files are a version this build doesn't support.\n\nSupported default.xex versions:\n";
  for (const ReleaseRow& row : table) {
    text += fmt::format("  - {}: {} bytes, SHA-1 {}\n", row.name, row.size, row.sha1);
  }
  return text + fmt::format(
                    "\nYours: {} bytes, SHA-1 {}\n\nUse one of the supported releases, without title updates "
                    "applied.",
                    found.size, found.sha1);
}

/// Why the file isn't one of them, and what to do.
std::string Explain(const fs::path& program, std::span<const ReleaseRow> table, const FileIdentity& found) {
  if (found.sha1 == kUnreadable) return "Your default.xex can't be read. Copy it again.";
  const std::vector<uint8_t> file = rex::filesystem::ReadFile(program);
  const std::string problem = guest::CheckImage(file, title::kImageInfo);
  if (!problem.empty()) return "Your default.xex can't be played: " + problem;
  const guest::ImageVersion own = guest::ReadImageVersion(file);
  if (own.version != own.baseVersion) {
    return "A title update was applied to your default.xex. Take the one of the game's own package.";
  }
  const auto row = std::ranges::find(table, own.version, &ReleaseRow::version);
  if (row == table.end()) return "Your default.xex is another release. Skyrend plays only those above.";
  return fmt::format(
      "If it is your own game as it was released, tell the build so, and build again:\n\n"
      "cmake --preset release -D SKYREND_TITLE_ID=0x{:08X} -D {}_SIZE={} -D {}_SHA1={}",
      own.titleId, row->setting, found.size, row->setting, found.sha1);
}

}  // namespace

ReleaseCheck CheckRelease(const fs::path& gameDataRoot, const fs::path& programFolder,
                          std::span<const ReleaseRow> table, size_t ownRow, const std::string& displayTitle) {
  const fs::path target = rex::filesystem::FindEntry(gameDataRoot, kTitleProgram);
  std::error_code error;
  if (!fs::exists(target, error)) return ReleaseCheck::GoOn;

  const FileIdentity found = Identify(target);
  const auto row = std::ranges::find_if(
      table, [&](const ReleaseRow& known) { return known.size == found.size && known.sha1 == found.sha1; });
  if (row == table.end()) {
    rex::ui::ShowError(displayTitle, DescribeSupported(table, found) + "\n\n" + Explain(target, table, found));
    return ReleaseCheck::Refused;
  }
  if (row == table.begin() + ownRow) return ReleaseCheck::GoOn;
  if (StartProgram(programFolder / row->program)) return ReleaseCheck::OtherStarted;
  rex::ui::ShowError(displayTitle, "Your game files are the " + row->name + ", which needs " + row->program +
                                       ".\n\nIt should be in the same folder as this exe; please re-extract the "
                                       "download.");
  return ReleaseCheck::Refused;
}

}  // namespace shell
