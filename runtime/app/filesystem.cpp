#include "runtime/app/filesystem.h"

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

}  // namespace rex::filesystem
