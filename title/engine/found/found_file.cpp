/*
 * Finds files of the game by what they hold or by what a text calls them, so that no fixed paths
 * are needed. The game's files are listed once and can be looked up by path or by name. Candidates
 * are then narrowed down by their first bytes, by their size or by a Trial, which lets a converter
 * loose on a copy. FoundFile::Path tries the files that the title's data names and remembers the
 * outcome.
 */
#include "title/engine/found/found_file.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "runtime/console/file.h"
#include "runtime/console/folder.h"
#include "title/engine/files/file.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"

namespace title {
namespace {

constexpr uint64_t kLargest = 8 << 20;

/// As all paths are compared: in small letters, with '/', from the game's folder on.
std::string Normal(std::string_view path) {
  // "game:\.\Data\A.BIN" loses its device here, becomes "/./data/a.bin", then "/data/a.bin" and at
  // last "data/a.bin".
  if (const size_t colon = path.find(':'); colon != path.npos) path.remove_prefix(colon + 1);
  std::string normal;
  for (const char character : path) {
    normal += character == '\\' ? '/' : character >= 'A' && character <= 'Z' ? char(character + 32) : character;
  }
  for (size_t found; (found = normal.find("./")) != normal.npos;) normal.erase(found, 2);
  normal.erase(0, normal.find_first_not_of('/'));
  return normal;
}

/// The game's files by all that texts may call them.
struct FileNames {
  std::vector<std::string> paths;
  std::map<std::string, size_t, std::less<>> byPath;
  std::multimap<std::string, size_t, std::less<>> byName;  ///< without its folder, with and without its ending

  FileNames() : paths(console::ListFiles((std::string(FileSearchRoot()) + "\\").c_str())) {
    // Of several with one name, the file in the fewest folders is meant: others may be copies.
    std::ranges::stable_sort(paths, {}, [](const std::string& path) { return std::ranges::count(path, '/'); });
    // Goes in the sorted order, and a multimap keeps equal names in the order they came. So a
    // search by name meets the file in the fewest folders first.
    for (size_t i = 0; i < paths.size(); ++i) {
      const std::string path = Normal(paths[i]);
      const std::string name = path.substr(path.rfind('/') + 1);
      byPath.emplace(path, i);
      byName.emplace(name, i);
      // Only the last ending goes: "a.b.bin" is also found as "a.b", but not as "a".
      if (const size_t dot = name.rfind('.'); dot != name.npos) byName.emplace(name.substr(0, dot), i);
    }
  }
};

const FileNames& GameFileNames() {
  // Made at the first call and kept, so the search root has to be right by then.
  static const FileNames names;
  return names;
}

std::string FullPath(const std::string& path) { return std::string(FileSearchRoot()) + "\\" + path; }

/// Returns how many bytes there were.
uint32_t ReadStart(const std::string& path, void* buffer, size_t size) {
  const console::Handle file =
      console::CreateFile(FullPath(path).c_str(), console::kGenericRead, console::kOpenExisting);
  if (file == console::kInvalidHandle) return 0;
  uint32_t read = 0;
  console::ReadFile(file, buffer, static_cast<uint32_t>(size), &read);
  console::CloseHandle(file);
  return read;
}

bool StartsWith(const std::string& path, std::string_view start) {
  std::string bytes(start.size(), '\0');
  // An empty start fits without opening the file. A file shorter than the start doesn't fit.
  return start.empty() || (ReadStart(path, bytes.data(), bytes.size()) == start.size() && bytes == start);
}

uint64_t SizeOf(const std::string& path) {
  console::FileInformation information;
  return console::GetFileAttributesEx(FullPath(path).c_str(), &information) ? information.size : 0;
}

/// A copy of a file, for converters that may not be the right ones.
class Trial {
 public:
  explicit Trial(const std::string& path) {
    const uint64_t size = SizeOf(path);
    data_ = size ? guest::VirtualMemory().Allocate(size) : nullptr;
    if (data_) size_ = ReadStart(path, data_, size);
  }
  ~Trial() {
    if (data_) guest::VirtualMemory().Free(data_);
  }
  Trial(const Trial&) = delete;

  template <class Takes>
  bool IsTakenBy(Takes takes) const {
    if (size_ == 0) return false;
    LoadedFile file({}, data_, size_);
    return takes(file);
  }

 private:
  void* data_ = nullptr;
  uint32_t size_ = 0;
};

/// Calls `use` for all that may be names of files. What lies before them may look like a text by chance.
void ForEachName(const std::function<void(std::string_view name)>& use) {
  for (const AddressRange& section : kDataSections) {
    ForEachText(section, [&](std::string_view text) {
      if (text.find('\n') != text.npos) return;  // a program, which would take long
      // Tries the text again from 4 bytes further on as long as a dot is left: "xxxxdata/a.bin"
      // also gives "data/a.bin" and "/a.bin". The minimum keeps texts of less than 4 bytes from
      // being cut beyond their end.
      for (; text.find('.') != text.npos; text.remove_prefix(std::min(text.size(), sizeof(u32)))) {
        if (!IsKnown(text.data())) use(text);
      }
    });
  }
}

/// Largest first.
std::vector<std::string> FilesThatTheTitleNames() {
  const FileNames& names = GameFileNames();
  std::vector<bool> isNamed(names.paths.size());
  ForEachName([&](std::string_view text) {
    // Only whole paths count here, not names without their folder. The flags keep a file that is
    // named twice from being listed twice.
    if (const auto found = names.byPath.find(Normal(text)); found != names.byPath.end()) isNamed[found->second] = true;
  });
  std::vector<std::pair<uint64_t, std::string>> files;
  for (size_t i = 0; i < isNamed.size(); ++i) {
    // A file that isn't named gets size 0 and drops out together with the empty ones, without a
    // look at the disk.
    if (const uint64_t size = isNamed[i] ? SizeOf(names.paths[i]) : 0; size > 0 && size <= kLargest) {
      files.emplace_back(size, names.paths[i]);
    }
  }
  std::ranges::stable_sort(files, std::greater(), &std::pair<uint64_t, std::string>::first);
  std::vector<std::string> paths;
  for (auto& [size, path] : files) paths.push_back(std::move(path));
  return paths;
}

/// The first wanted file among those that a text can mean.
template <class IsWanted>
String FindNamed(std::string_view text, IsWanted isWanted) {
  const FileNames& names = GameFileNames();
  const std::string normal = Normal(text);
  // The whole path goes first. When it is unknown or its file isn't wanted, the text is taken as a
  // bare name, with or without ending, and the files of that name are asked in turn.
  const auto isFound = [&](const auto& file) { return isWanted(names.paths[file.second]); };
  if (const auto found = names.byPath.find(normal); found != names.byPath.end() && isFound(*found)) {
    return String(names.paths[found->second]);
  }
  const auto [first, last] = names.byName.equal_range(normal);
  const auto found = std::find_if(first, last, isFound);
  return found == last ? String() : String(names.paths[found->second]);
}

}  // namespace

const String& FoundFile::Path() const {
  if (isSought_) return path_;
  if (!IsGameLoaded()) {
    // isSought_ stays false, so the real search still happens once a game is loaded.
    path_ = standIn_;
    return path_;
  }
  // Set before the search, so that one without success isn't repeated: the path then stays empty.
  isSought_ = true;
  path_.clear();
  // Shared by all FoundFiles. It must come after the test for a loaded game, as it is filled only
  // once, from the game's data.
  static const std::vector<std::string> files = FilesThatTheTitleNames();
  for (const std::string& file : files) {
    if (!Trial(file).IsTakenBy(holds_)) continue;
    LogFound(name_, file);
    path_ = file;
    return path_;
  }
  LogMissing(name_, "no file looks like it");
  return path_;
}

String FileNamed(std::string_view text, std::string_view start) {
  return FindNamed(text, [start](const std::string& path) { return StartsWith(path, start); });
}

String FileNamed(std::string_view text, FoundFile::Holds* holds) {
  // A name that only one file has is believed without a trial. So is a text with folders: byName
  // holds none, and the count is 0. Two files called "a.bin" are both candidates, and the
  // converter decides.
  const bool isAlone = GameFileNames().byName.count(Normal(text)) <= 1;
  return FindNamed(text, [=](const std::string& path) { return isAlone || Trial(path).IsTakenBy(holds); });
}

bool FileTry(const String& path, const std::function<FoundFile::Holds>& holds) {
  return Trial(path.c_str()).IsTakenBy(holds);
}

String FileThatHolds(std::string_view start, FoundFile::Holds* holds) {
  constexpr uint64_t kMost = 100 << 20;  // bytes, of which a converter may need a copy
  const std::vector<std::string>& paths = GameFileNames().paths;
  const auto found = std::ranges::find_if(paths, [=](const std::string& path) {
    // The cheap tests go first: a few bytes, then the size, and only then a copy of the whole
    // file. All files of the game are candidates here, whether the title names them or not.
    return StartsWith(path, start) && SizeOf(path) <= kMost && Trial(path).IsTakenBy(holds);
  });
  return found == paths.end() ? String() : String(*found);
}

bool IsNamedInData(std::string_view name) {
  const std::string normal = Normal(name);
  bool isNamed = false;
  // ForEachName can't be stopped early, but after a match the remaining texts are no longer
  // brought into normal form.
  ForEachName([&](std::string_view text) { isNamed = isNamed || Normal(text) == normal; });
  return isNamed;
}

}  // namespace title
