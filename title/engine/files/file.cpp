#include "title/engine/files/file.h"

#include <algorithm>
#include <atomic>
#include <utility>

namespace title {
namespace {

constexpr char kDataRoot[] = "game:";
constexpr uint64_t kMaxSize = 1 << 30;  // more than the title's memory

std::atomic<int> openFiles = 0;

}  // namespace

const char* FileSearchRoot() { return kDataRoot; }

String FileResolvePath(std::string_view name) {
  if (name.starts_with('.')) name.remove_prefix(1);
  if (name.starts_with('/')) name.remove_prefix(1);
  String path = kDataRoot;
  path += '/';
  path += name;
  for (size_t found; (found = path.find("./")) != String::npos;) path.erase(found, 2);
  std::replace(path.begin(), path.end(), '/', '\\');
  return FileExists(path) ? path : String();
}

bool FileExists(const String& path) { return console::GetFileAttributesEx(path.c_str(), nullptr); }

bool File::Open(const String& path) {
  Close();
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

std::optional<uint32_t> File::GetSize() const {
  console::FileInformation information;
  if (!console::GetFileInformationByHandle(handle_, &information) || information.size > kMaxSize) return std::nullopt;
  return static_cast<uint32_t>(information.size);
}

bool File::ReadAsync(uint32_t offset, uint32_t size, void* buffer) {
  overlapped_ = {.offset = offset};
  console::ReadFile(handle_, buffer, size, &bytesRead_, &overlapped_);
  state_ = console::GetLastError() == console::kErrorIoPending ? State::Reading : State::Failed;
  return state_ == State::Reading;
}

File::State File::Poll(bool wait) {
  if (state_ != State::Reading) return state_;
  if (console::GetOverlappedResult(handle_, &overlapped_, &bytesRead_, wait) ||
      console::GetLastError() == console::kErrorHandleEof) {
    state_ = State::Complete;
  } else if (console::GetLastError() != console::kErrorIoIncomplete) {
    state_ = State::Failed;
  }
  return state_;
}

}  // namespace title
