/*
 * Finds, reads and replaces host files. ReplaceFile writes a neighbour of the target whose
 * extension is the writing thread's id, and renames it over the target once its contents are on
 * the disk. IsUnfinished knows such neighbours by that extension, and RemoveUnfinished deletes
 * those whose thread no longer runs, so the three must agree on the name.
 */
#include "runtime/app/filesystem.h"

#include <fcntl.h>
#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fstream>
#include <string>
#include <system_error>

namespace rex::filesystem {

namespace fs = std::filesystem;

namespace {

void WriteToDisk(const fs::path& path, std::string_view contents) {
  std::FILE* file = std::fopen(path.c_str(), "wb");
  // The order matters: fflush hands the buffer to the system, and only then can fsync bring it to
  // the disk.
  const bool written = file && std::fwrite(contents.data(), 1, contents.size(), file) == contents.size() &&
                       std::fflush(file) == 0 && fsync(fileno(file)) == 0;
  // Taken before fclose, which may change errno.
  const int error = errno;
  if (file) std::fclose(file);
  if (!written) throw std::system_error(error, std::generic_category(), "cannot write " + path.string());
}

/// What was renamed in it stays so after a power cut. A file system that can't do this has done what it can.
void FlushFolder(const fs::path& folder) {
  const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY);
  if (opened < 0) return;
  fsync(opened);
  close(opened);
}

}  // namespace

fs::path GetExecutableFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

fs::path FindEntry(const fs::path& folder, const std::string& name) {
  std::error_code error;
  // Looks at the link itself, so a link whose target is missing still counts as an entry.
  if (fs::exists(fs::symlink_status(folder / name, error))) return folder / name;
  std::string found;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const std::string other = entry->path().filename();
    // A folder is listed in no fixed order, so the smallest name is chosen: for "data", "DATA"
    // wins over "Data".
    if (strcasecmp(other.c_str(), name.c_str()) == 0 && (found.empty() || other < found)) found = other;
  }
  return folder / (found.empty() ? name : found);
}

std::vector<uint8_t> ReadFile(const fs::path& path, size_t most) {
  // A missing file already throws here, as filesystem_error, which is a system_error.
  std::vector<uint8_t> contents(std::min<uintmax_t>(fs::file_size(path), most));
  std::ifstream file(path, std::ios::binary);
  if (!file.read(reinterpret_cast<char*>(contents.data()), contents.size())) {
    throw std::system_error(errno, std::generic_category(), "cannot read " + path.string());
  }
  return contents;
}

void ReplaceFile(const fs::path& path, std::string_view contents) {
  // Links are resolved first; renaming over a link would replace the link and leave the file
  // behind it old.
  const fs::path target = fs::weakly_canonical(path);
  const fs::file_status old = fs::status(target);
  // The rename would succeed on a write-protected file, since it needs only the folder's
  // permission.
  if (fs::exists(old) && (old.permissions() & fs::perms::owner_write) == fs::perms::none) {
    throw std::system_error(std::make_error_code(std::errc::permission_denied), path.string() + " is write-protected");
  }
  const fs::path fresh = target.string() + "." + std::to_string(gettid());  // no two threads of the machine share it
  try {
    WriteToDisk(fresh, contents);
    fs::rename(fresh, target);
    FlushFolder(target.parent_path());
  } catch (const std::system_error&) {
    std::error_code ignored;
    fs::remove(fresh, ignored);
    throw;
  }
}

bool IsUnfinished(const fs::path& path) {
  const std::string thread = path.extension();
  // "game.toml.123" qualifies; "game.toml.2x" and a bare dot at the end don't.
  return thread.size() > 1 && thread.find_first_not_of("0123456789", 1) == thread.npos;
}

void RemoveUnfinished(const fs::path& replaced) {
  std::error_code error;
  const fs::path target = fs::weakly_canonical(replaced, error);
  for (fs::directory_iterator entry(target.parent_path(), error), end; !error && entry != end; entry.increment(error)) {
    const fs::path& path = entry->path();
    if (!IsUnfinished(path) || path.stem() != target.filename()) continue;
    std::error_code ignored;
    // Linux answers for thread ids under /proc too, so a file that another thread is still writing
    // stays.
    if (!fs::exists("/proc/" + path.extension().string().substr(1), ignored)) fs::remove(path, ignored);
  }
}

}  // namespace rex::filesystem
