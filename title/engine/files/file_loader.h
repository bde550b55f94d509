// Loads files whole and in the background, one after the other in the order in which they were asked for. Everything
// here belongs to the title's main thread.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/files/file.h"

namespace title {

class LoadedFile;

/// What the owner of a loaded file says to it.
enum class LoadStep {
  Done,
  Again,    ///< goes on at the next pass; until then no other file is loaded
  Damaged,  ///< counts as if the file couldn't be read
};

/// One file that is or was loaded. Its memory belongs to the request.
class FileRequest {
 public:
  /// May release its request, but not destroy it.
  using Loaded = std::function<LoadStep(LoadedFile& file)>;
  /// Called when a load is given up; the buffer, if there is one, is freed afterwards.
  using Aborted = std::function<void(void* data)>;

  FileRequest() = default;
  ~FileRequest();
  FileRequest(const FileRequest&) = delete;

  /// False, and nothing has changed, when the request is busy or there is no such file. The latter stops the loader.
  bool Load(std::string_view name, HeapSlot heap, Loaded loaded = {}, Aborted aborted = {});
  /// Also when the loader has stopped: nothing will be loaded any more.
  bool IsBusy() const;
  /// Throws when the loader has stopped.
  void Wait();

  /// Null until the file is loaded.
  void* GetData() const { return HasData() ? data_ : nullptr; }
  uint32_t GetSize() const { return HasData() ? size_ : 0; }  ///< for tests

  /// Frees the file. A load that is still running is given up at the loader's next pass.
  void Release();

 private:
  friend class FileLoader;

  enum class State { Idle, Queued, Opened, Reading, Loaded, Done };

  bool HasData() const { return state_ == State::Loaded || state_ == State::Done; }
  bool IsLoading() const { return state_ != State::Idle && !HasData(); }
  bool IsRunning() const { return IsLoading() || state_ == State::Loaded; }
  void Step(bool wait);
  void Open();
  void StartReading(bool wait);
  void FinishReading(bool wait);
  void HandOver();
  void Retry(const char* problem);
  void Abort();
  void Free();

  State state_ = State::Idle;
  HeapSlot heap_ = kHeapMain;
  String name_, path_;
  Loaded loaded_;
  Aborted aborted_;
  File file_;
  uint32_t size_ = 0;
  void* data_ = nullptr;
  int failures_ = 0;
  bool lacksRoom_ = false;
  bool cancelled_ = false;
};

/// One pass: the first file that isn't finished gets a step further.
void FileLoaderTick();
/// Whether there was anything to do in the last pass.
bool FileLoaderActivity();
/// Set for good by a file that doesn't exist or can't be read.
bool FileLoaderHasFailed();
/// Releases every file and gives up those that are being loaded.
void FileLoaderExit();

}  // namespace title
