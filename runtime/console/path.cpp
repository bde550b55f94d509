/*
 * Turns the title's path into a host path: the part before the colon picks a root from a table,
 * the rest is split into names, and each name is looked up in the folder found so far. Mounting
 * and unmounting change the table under its mutex. HostPath copies the root out, so the disk is
 * searched without that lock. A refusal sets the last error and returns an empty path.
 */
#include "runtime/console/path.h"

#include <strings.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <string>
#include <system_error>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"

namespace console {
namespace {

struct Root {
  std::filesystem::path folder;
  bool writable;
  bool isSafe = false;
};

// Makes "game" and "GAME" one key, so mounting either replaces the other.
struct NoCase {
  bool operator()(const std::string& a, const std::string& b) const { return strcasecmp(a.c_str(), b.c_str()) < 0; }
};

struct Roots {
  std::mutex mutex;
  std::map<std::string, Root, NoCase> byName;
};

Roots& GetRoots() {
  static Roots& roots = *new Roots;  // the title's threads may outlive the statics
  return roots;
}

/// The names between the separators, with "." and ".." worked out. False when the path climbs out of its root or names
/// another one.
bool Split(std::string_view path, std::vector<std::string>* names) {
  while (!path.empty()) {
    // For "data\a.bin" `end` is 4 and five characters go. Without a separator npos becomes the
    // size, and the last name leaves the path empty.
    const size_t end = std::min(path.find_first_of("\\/"), path.size());
    const std::string_view name = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    if (name == "..") {
      // "a\..\b" comes out as "b", while "..\a" has nothing to take back and is refused.
      if (names->empty()) return false;
      names->pop_back();
    } else if (name.find(':') != name.npos) {
      return false;
    } else if (!name.empty() && name != ".") {
      names->emplace_back(name);
    }
  }
  return true;
}

// Compares whole names after links are resolved, so "/saves2" doesn't lie in "/saves".
bool LiesIn(const std::filesystem::path& folder, const std::filesystem::path& path) {
  std::error_code error;
  const auto root = std::filesystem::weakly_canonical(folder, error);
  const auto place = std::filesystem::weakly_canonical(path, error);
  return !error && std::ranges::mismatch(root, place).in1 == root.end();
}

std::filesystem::path Refuse(Error error) {
  SetLastError(error);
  return {};
}

}  // namespace

void MountRoot(const std::string& name, const std::filesystem::path& folder, bool writable) {
  Roots& roots = GetRoots();
  std::lock_guard lock(roots.mutex);
  roots.byName.insert_or_assign(name, Root{folder, writable});
}

void MountSafeRoot(const std::string& name, const std::filesystem::path& folder) {
  Roots& roots = GetRoots();
  std::lock_guard lock(roots.mutex);
  roots.byName.insert_or_assign(name, Root{folder, true, true});
}

void UnmountRoot(const std::string& name) {
  Roots& roots = GetRoots();
  std::lock_guard lock(roots.mutex);
  roots.byName.erase(name);
}

std::filesystem::path HostPath(std::string_view path, bool forWriting, bool* isSafe) {
  const size_t colon = path.find(':');
  if (colon == path.npos) return Refuse(kErrorPathNotFound);
  Root root;
  {
    Roots& roots = GetRoots();
    std::lock_guard lock(roots.mutex);
    const auto found = roots.byName.find(std::string(path.substr(0, colon)));
    if (found == roots.byName.end()) return Refuse(kErrorPathNotFound);
    root = found->second;
  }
  std::vector<std::string> names;
  if (!Split(path.substr(colon + 1), &names)) return Refuse(kErrorPathNotFound);

  std::filesystem::path place = root.folder;
  for (const std::string& name : names) place = rex::filesystem::FindEntry(place, name);
  // Set before the check for writing, so it holds even when access is denied. It stays untouched
  // when the root is unknown or the names are refused.
  if (isSafe) *isSafe = root.isSafe;
  if (forWriting && !(root.writable && LiesIn(root.folder, place.parent_path()))) return Refuse(kErrorAccessDenied);
  return place;
}

}  // namespace console
