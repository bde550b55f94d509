/*
 * Finds the title's files below a root folder and reads them in the background. FileResolvePath
 * turns a name into a full path, or an empty one when there is no such file, and settles the root
 * on the way. A File takes such a path: Open, then ReadAsync, then Poll until the state is no
 * longer Reading. A count shared by all File objects limits how many are open.
 */
#include "title/engine/files/file.h"

#include <algorithm>
#include <atomic>
#include <set>
#include <string>
#include <utility>

#include "runtime/console/folder.h"

namespace title {
namespace {

constexpr char kGameRoot[] = "game:";
constexpr uint64_t kMaxSize = 1 << 30;  // more than the title's memory

std::atomic<int> openFiles = 0;

String dataRoot = kGameRoot;
bool isRootCertain = false;  // a file was found there

String PathBelow(const String& root, std::string_view name) {
  String path = root;
  path += '/';
  path += name;
  // Has to come before the slashes turn: "data/./a.bin" becomes "game:\data\a.bin".
  for (size_t found; (found = path.find("./")) != String::npos;) path.erase(found, 2);
  std::replace(path.begin(), path.end(), '/', '\\');
  return path;
}

/// The title's files may lie in a folder beside its program. It is the topmost one with this file.
void FindDataRoot(std::string_view name) {
  // Sorted by depth, then name, so the first match is the topmost.
  std::set<std::pair<ptrdiff_t, std::string>> folders;  // with their depth
  for (const std::string& file : console::ListFiles(PathBelow(kGameRoot, {}).c_str())) {
    for (size_t end = file.find('/'); end != file.npos; end = file.find('/', end + 1)) {
      // "a/b/c.bin" adds "a" at depth 0 and "a/b" at 1.
      folders.emplace(std::count(file.begin(), file.begin() + ptrdiff_t(end), '/'), file.substr(0, end));
    }
  }
  for (const auto& [depth, folder] : folders) {
    const String root = PathBelow(kGameRoot, folder);
    if (!FileExists(PathBelow(root, name))) continue;
    dataRoot = root;
    return;
  }
}

}  // namespace

const char* FileSearchRoot() { return dataRoot.c_str(); }

String FileResolvePath(std::string_view name) {
  if (name.starts_with('.')) name.remove_prefix(1);
  if (name.starts_with('/')) name.remove_prefix(1);
  // Until a file is found, each miss lists the game's files again; afterwards a missing file costs
  // no search.
  if (!isRootCertain && !FileExists(PathBelow(dataRoot, name))) FindDataRoot(name);
  const String path = PathBelow(dataRoot, name);
  if (!FileExists(path)) return {};
  isRootCertain = true;
  return path;
}

std::optional<console::FileInformation> FileFindInfo(const String& path) {
  console::FileInformation information;
  if (!console::GetFileAttributesEx(path.c_str(), &information)) return std::nullopt;
  return information;
}

bool File::Open(const String& path) {
  Close();
  // Counted before the file is opened, so that threads can't pass the limit together; a failure
  // takes it back.
  if (++openFiles <= kMaxOpen) {
    handle_ = console::CreateFile(path.c_str(), console::kGenericRead, console::kOpenExisting);
  }
  if (handle_ == console::kInvalidHandle) {
    --openFiles;
    return false;
  }
  state_ = State::Open;
  return true;
}

void File::Close() {
  if (state_ == State::Closed) return;
  console::CloseHandle(std::exchange(handle_, console::kInvalidHandle));
  --openFiles;
  state_ = State::Closed;
}

std::optional<console::FileInformation> File::GetInfo() const {
  console::FileInformation information;
  if (!console::GetFileInformationByHandle(handle_, &information)) return std::nullopt;
  return information;
}

std::optional<uint32_t> File::GetSize() const {
  const auto information = GetInfo();
  // The limit also makes the cast to 32 bits exact.
  if (!information || information->size > kMaxSize) return std::nullopt;
  return static_cast<uint32_t>(information->size);
}

bool File::ReadAsync(uint32_t offset, uint32_t size, void* buffer) {
  // The system uses this and the buffer until the read is over, so both have to stay in place
  // until then.
  overlapped_ = {.offset = offset};
  console::ReadFile(handle_, buffer, size, &bytesRead_, &overlapped_);
  state_ = console::GetLastError() == console::kErrorIoPending ? State::Reading : State::Failed;
  return state_ == State::Reading;
}

File::State File::Poll(bool wait) {
  if (state_ != State::Reading) return state_;
  // Meeting the file's end counts as complete. A read still under way leaves the state at Reading.
  if (console::GetOverlappedResult(handle_, &overlapped_, &bytesRead_, wait) ||
      console::GetLastError() == console::kErrorHandleEof) {
    state_ = State::Complete;
  } else if (console::GetLastError() != console::kErrorIoIncomplete) {
    state_ = State::Failed;
  }
  return state_;
}

}  // namespace title
