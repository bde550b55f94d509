#include "runtime/console/folder.h"

#include <algorithm>
#include <filesystem>

#include "runtime/console/path.h"

namespace console {

std::vector<std::string> ListFiles(const char* folder) {
  namespace fs = std::filesystem;
  constexpr int kDeepest = 8;  // a link may lead back to its own folder
  std::vector<std::string> files;
  const fs::path place = HostPath(folder, false);
  if (place.empty()) return files;
  std::error_code error;
  fs::recursive_directory_iterator next(place, fs::directory_options::follow_directory_symlink, error);
  for (; !error && next != fs::recursive_directory_iterator(); next.increment(error)) {
    if (next.depth() == kDeepest) next.disable_recursion_pending();
    if (next->is_regular_file(error)) files.push_back(next->path().lexically_relative(place).generic_string());
    error.clear();  // a link may lead nowhere
  }
  std::ranges::sort(files);
  return files;
}

}  // namespace console
