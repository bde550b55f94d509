/*
 * Lists and changes the title's folders by calls of the host. Each public function first turns the
 * console path into one of the host with HostPath, asking for a writable place when it changes
 * something, and gives up when that is empty. A host call that fails leaves its error through
 * Succeeded.
 */
#include "runtime/console/folder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include "runtime/console/error.h"
#include "runtime/console/path.h"

namespace console {
namespace {

/// Of a call of the host that gives 0 when it is done.
bool Succeeded(int result) {
  if (result != 0) SetLastError(ErrorFromHost(errno));
  return result == 0;
}

int Flush(const std::filesystem::path& place) {
  const int file = open(place.c_str(), O_RDONLY | O_NOFOLLOW | O_CLOEXEC);
  if (file < 0) return file;
  const int result = fsync(file);
  close(file);
  return result;
}

}  // namespace

std::vector<std::string> ListFiles(const char* folder) {
  namespace fs = std::filesystem;
  constexpr int kDeepest = 8;  // a link may lead back to its own folder
  std::vector<std::string> files;
  const fs::path place = HostPath(folder, false);
  if (place.empty()) return files;
  std::error_code error;
  fs::recursive_directory_iterator next(place, fs::directory_options::follow_directory_symlink, error);
  for (; !error && next != fs::recursive_directory_iterator(); next.increment(error)) {
    // Entries of the folder itself have depth 0, so a listed path has nine parts at most.
    if (next.depth() == kDeepest) next.disable_recursion_pending();
    if (next->is_regular_file(error)) files.push_back(next->path().lexically_relative(place).generic_string());
    // The loop's condition would take an entry's error for one of the walk and end early.
    error.clear();  // a link may lead nowhere
  }
  std::ranges::sort(files);
  return files;
}

bool CreateDirectory(const char* path) {
  const std::filesystem::path place = HostPath(path, true);
  return !place.empty() && Succeeded(mkdir(place.c_str(), 0755));
}

bool MoveFile(const char* from, const char* to) {
  const std::filesystem::path place = HostPath(from, true), target = HostPath(to, true);
  // Each step runs only if those before it succeeded. With the rename before the flush, a crash
  // could leave the new name on a file without its content, and the old file gone.
  return !place.empty() && !target.empty() && Succeeded(Flush(place)) &&
         Succeeded(rename(place.c_str(), target.c_str()));
}

bool DeleteFile(const char* path) {
  const std::filesystem::path place = HostPath(path, true);
  return !place.empty() && Succeeded(unlink(place.c_str()));
}

}  // namespace console
