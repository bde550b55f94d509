#include "runtime/app/filesystem.h"

#include <strings.h>
#include <unistd.h>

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
  const bool written = file && std::fwrite(contents.data(), 1, contents.size(), file) == contents.size() &&
                       std::fflush(file) == 0 && fsync(fileno(file)) == 0;
  const int error = errno;
  if (file) std::fclose(file);
  if (!written) throw std::system_error(error, std::generic_category(), "cannot write " + path.string());
}

}  // namespace

fs::path GetExecutableFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

fs::path FindEntry(const fs::path& folder, const std::string& name) {
  std::error_code error;
  if (fs::exists(fs::symlink_status(folder / name, error))) return folder / name;
  std::string found;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const std::string other = entry->path().filename();
    if (strcasecmp(other.c_str(), name.c_str()) == 0 && (found.empty() || other < found)) found = other;
  }
  return folder / (found.empty() ? name : found);
}

std::vector<uint8_t> ReadFile(const fs::path& path) {
  std::vector<uint8_t> contents(fs::file_size(path));
  std::ifstream file(path, std::ios::binary);
  if (!file.read(reinterpret_cast<char*>(contents.data()), contents.size())) {
    throw std::system_error(errno, std::generic_category(), "cannot read " + path.string());
  }
  return contents;
}

void ReplaceFile(const fs::path& path, std::string_view contents) {
  const fs::path target = fs::weakly_canonical(path);
  const fs::file_status old = fs::status(target);
  if (fs::exists(old) && (old.permissions() & fs::perms::owner_write) == fs::perms::none) {
    throw std::system_error(std::make_error_code(std::errc::permission_denied), path.string() + " is write-protected");
  }
  const fs::path fresh = target.string() + "." + std::to_string(gettid());  // no two threads of the machine share it
  try {
    WriteToDisk(fresh, contents);
    fs::rename(fresh, target);
  } catch (const std::system_error&) {
    std::error_code ignored;
    fs::remove(fresh, ignored);
    throw;
  }
}

void RemoveUnfinished(const fs::path& path) {
  std::error_code error;
  const fs::path target = fs::weakly_canonical(path, error);
  const std::string start = target.filename().string() + ".";
  for (fs::directory_iterator entry(target.parent_path(), error), end; !error && entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename();
    if (!name.starts_with(start)) continue;
    const std::string thread = name.substr(start.size());
    const bool isUnfinished = !thread.empty() && thread.find_first_not_of("0123456789") == thread.npos;
    std::error_code ignored;
    if (isUnfinished && !fs::exists("/proc/" + thread, ignored)) fs::remove(entry->path(), ignored);
  }
}

}  // namespace rex::filesystem
