// The title's files: found under the data root and read in the background.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "runtime/console/file.h"
#include "title/engine/core/containers.h"

namespace title {

/// Where the title's data lies, as the first file tells. Paths of files that aren't loaded whole (streams) start with
/// it.
const char* FileSearchRoot();
/// The path of a file by the name that the title's code and data give it; empty when there is none.
String FileResolvePath(std::string_view name);
/// Its attributes, size and times. Nothing when there is no such file.
std::optional<console::FileInformation> FileFindInfo(const String& path);
inline bool FileExists(const String& path) { return FileFindInfo(path).has_value(); }

/// A file open for reading. It closes with the object.
class File {
 public:
  static constexpr int kMaxOpen = 8;

  enum class State { Closed, Open, Reading, Complete, Failed };

  File() = default;
  ~File() { Close(); }
  File(const File&) = delete;

  /// False when it can't be opened, or too many are open.
  bool Open(const String& path);
  /// Ends a running read first: its buffer can be freed at once.
  void Close();

  std::optional<console::FileInformation> GetInfo() const;
  /// Nothing when it can't be told, or is more than a buffer could hold.
  std::optional<uint32_t> GetSize() const;
  /// Starts the only read at a time. Offset and size are whole sectors, which may lie behind the file's end.
  bool ReadAsync(uint32_t offset, uint32_t size, void* buffer);
  /// How the read is getting on; with `wait`, once it has ended.
  State Poll(bool wait = false);
  /// Of the last read.
  uint32_t BytesRead() const { return bytesRead_; }

 private:
  console::Handle handle_ = console::kInvalidHandle;
  State state_ = State::Closed;
  console::Overlapped overlapped_;
  uint32_t bytesRead_ = 0;
};

}  // namespace title
