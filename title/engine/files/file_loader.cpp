/*
 * Loads files through a queue of requests that their owners hold. A pass takes the first request
 * that is cancelled or unfinished and moves it along: open, get a buffer and start the read, see
 * the read end, hand the bytes to the owner's callback. A problem sends the request back to
 * opening, and the third one stops the loader for good. Files read ahead are requests of the
 * loader's own, and a later load copies their bytes instead of reading the disc.
 */
#include "title/engine/files/file_loader.h"

#include <algorithm>
#include <cstring>
#include <list>
#include <stdexcept>
#include <utility>

#include "runtime/app/log.h"
#include "runtime/console/thread.h"
#include "title/engine/files/dirty_disc.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/files/read_ahead.h"

namespace title {
namespace {

constexpr uint32_t kSectorSize = 2048;
constexpr int kMaxAttempts = 3;
constexpr uint32_t kRoomPause = 5;  // milliseconds until a wait looks for room again

// Reads take whole sectors, so the buffer is rounded up to them, and an empty file still gets one:
// 0 gives 2048, 2048 stays, 2049 gives 4096.
uint32_t BufferSize(uint32_t size) { return (std::max(size, 1u) + kSectorSize - 1) & ~(kSectorSize - 1); }

}  // namespace

// Holds plain pointers to the requests, which therefore must not move, and which take themselves
// out when they are destroyed.
class FileLoader {
 public:
  /// Never destroyed: requests of other modules are destroyed at exit.
  static FileLoader& Get() {
    static FileLoader& loader = *new FileLoader;
    return loader;
  }

  void Add(FileRequest* request) {
    Remove(request);  // from where it was released in this pass
    requests_.push_back(request);
  }
  void Remove(FileRequest* request) { std::erase(requests_, request); }

  void Service(bool wait) {
    // Drops only what was released. Finished requests stay listed, so that Shutdown can free their
    // files too.
    std::erase_if(requests_, [](FileRequest* request) { return request->state_ == FileRequest::State::Idle; });
    // After a failure cancelled requests are still served: their reads have to end and their
    // buffers have to be freed.
    const auto next = std::find_if(requests_.begin(), requests_.end(), [this](FileRequest* request) {
      return request->cancelled_ || (request->IsRunning() && !failed_);
    });
    active_ = next != requests_.end();
    // A callback in here may add or remove requests, which makes the iterator invalid. It isn't
    // used again after this call.
    if (active_) (*next)->Step(wait);
  }

  void Fail(std::string_view name) {
    rex::Log("files").error("{} is missing or damaged; no more files are loaded", name);
    failed_ = true;
    SysUiDirtyDiscAsync();
  }

  void Shutdown() {
    // Frees finished files at once but only marks the ones still loading. The passes below give
    // those up, one at a time.
    for (FileRequest* request : requests_) request->Release();
    do Service(true);
    while (active_);
    readAhead_.clear();
  }

  void ReadAhead(std::string_view name, std::function<void(std::span<const uint8_t>)> look) {
    const auto isIt = [name](const FileRequest& request) { return request.name_ == name; };
    // The path is looked up here first, because Load would stop the loader over a missing file,
    // and reading ahead is only a help.
    if (failed_ || std::ranges::any_of(readAhead_, isIt) || FileResolvePath(name).empty()) return;
    readAhead_.emplace_back().Load(name, kHeapMainTop, [look = std::move(look)](const LoadedFile& file) {
      if (look) look(file.Bytes());
      return LoadStep::Done;
    });
  }
  void EndReadAhead() { readAhead_.clear(); }
  /// Whether the request's file was there already. Then the request has it.
  bool TakeReadAhead(FileRequest& request) {
    const auto found = std::ranges::find_if(readAhead_, [&](const FileRequest& other) {
      // The size is compared as well, so a file that has grown or shrunk since is read anew.
      return other.state_ == FileRequest::State::Done && other.path_ == request.path_ && other.size_ == request.size_;
    });
    if (found == readAhead_.end()) return false;
    std::memcpy(request.data_, found->data_, request.size_);
    // Destroys the request, which frees its buffer and takes it out of the queue. What was read
    // ahead serves one load.
    readAhead_.erase(found);
    return true;
  }

  void CountWait() { ++waits_; }
  int GetWaits() const { return waits_; }

  bool HasFailed() const { return failed_; }
  bool IsActive() const { return active_; }

 private:
  Vector<FileRequest*> requests_;  ///< in the order of their start
  // A list, because requests_ points to its elements and they keep their addresses while others
  // come and go.
  std::list<FileRequest> readAhead_;
  int waits_ = 0;
  bool failed_ = false;
  bool active_ = false;
};

FileRequest::~FileRequest() {
  // The owner still hears of a load that ends this way, through its aborted callback.
  if (IsLoading()) Abort();
  Free();
  FileLoader::Get().Remove(this);
}

bool FileRequest::Load(std::string_view name, HeapSlot heap, Loaded loaded, Aborted aborted) {
  if (IsBusy()) return false;
  String path = FileResolvePath(name);
  if (path.empty()) {
    FileLoader::Get().Fail(name);
    return false;
  }
  // Gives back the file of an earlier load, so that a request can be used again without a Release.
  Free();
  name_ = name;
  path_ = std::move(path);
  heap_ = heap;
  loaded_ = std::move(loaded);
  aborted_ = std::move(aborted);
  failures_ = 0;
  lacksRoom_ = false;
  state_ = State::Queued;
  FileLoader::Get().Add(this);
  return true;
}

bool FileRequest::IsBusy() const { return FileLoader::Get().HasFailed() || IsRunning(); }

void FileRequest::Wait() {
  while (IsBusy()) {
    // Serves the front of the queue, not this request in particular: everything asked for earlier
    // is loaded first.
    FileLoader::Get().Service(true);
    // IsBusy stays true once the loader has stopped, so without this the loop wouldn't end.
    if (FileLoader::Get().HasFailed()) throw std::runtime_error("a file of the title can't be loaded");
  }
}

void FileRequest::Release() {
  if (IsLoading()) {
    cancelled_ = true;
  } else {
    Free();
  }
}

void FileRequest::Step(bool wait) {
  if (cancelled_) return Abort();
  // These checks follow each other without else, so one pass can open a file and start its read,
  // and the next can finish the read and hand the file over.
  if (state_ == State::Queued) Open();
  if (state_ == State::Opened) return StartReading(wait);
  if (state_ == State::Reading) FinishReading(wait);
  if (state_ == State::Loaded) HandOver();
}

void FileRequest::Open() {
  if (!file_.Open(path_)) return Retry("can't be opened");
  const std::optional<uint32_t> size = file_.GetSize();
  if (!size) return Retry("is too large");
  size_ = *size;
  state_ = State::Opened;
}

void FileRequest::StartReading(bool wait) {
  data_ = MemHeapAllocUnfilled(heap_, BufferSize(size_));
  if (!data_) {  // there may be room at a later pass
    if (!std::exchange(lacksRoom_, true)) rex::Log("files").warn("{} waits for room in heap {}", name_, +heap_);
    // Wait runs passes without a break, and this keeps it from spinning. The state stays Opened,
    // so the next pass tries the allocation again.
    if (wait) console::Sleep(kRoomPause);
    return;
  }
  if (FileLoader::Get().TakeReadAhead(*this)) {
    file_.Close();
    state_ = State::Loaded;
    return;
  }
  // Reached only when the file wasn't read ahead, so this counts reads that start while somebody
  // waits.
  if (wait) FileLoader::Get().CountWait();
  if (!file_.ReadAsync(0, BufferSize(size_), data_)) return Retry("can't be read");
  state_ = State::Reading;
}

void FileRequest::FinishReading(bool wait) {
  const File::State state = file_.Poll(wait);
  if (state == File::State::Reading) return;
  // The size dates from the opening. If the file was cut since, fewer bytes arrive, and the retry
  // asks for the size again.
  if (state == File::State::Failed || file_.BytesRead() < size_) return Retry("can't be read to its end");
  file_.Close();
  state_ = State::Loaded;
}

void FileRequest::HandOver() {
  if (loaded_) {
    const Loaded loaded = loaded_;  // it may load another file with this request
    LoadedFile file(name_, data_, size_);
    const LoadStep step = loaded(file);
    // Again leaves the state at Loaded, so the next pass calls back once more. Any other state
    // means that the callback released the request or started a new load, which Done would
    // overwrite.
    if (step == LoadStep::Again || state_ != State::Loaded) return;
    if (step == LoadStep::Damaged) return Retry("is damaged");
  }
  state_ = State::Done;
}

void FileRequest::Retry(const char* problem) {
  rex::Log("files").warn("{} {}", name_, problem);
  file_.Close();
  MemHeapFree(heap_, data_);
  data_ = nullptr;
  // The request keeps its place in the queue, so it is tried again before later files. Problems of
  // all kinds add up to the limit, as only Load resets the count.
  state_ = State::Queued;
  if (++failures_ == kMaxAttempts) FileLoader::Get().Fail(name_);
}

void FileRequest::Abort() {
  // A read may still be filling the buffer during this call. It ends when Free closes the file.
  if (aborted_) aborted_(data_);
  Free();
}

void FileRequest::Free() {
  file_.Close();  // before its buffer goes
  MemHeapFree(heap_, data_);
  data_ = nullptr;
  state_ = State::Idle;
  cancelled_ = false;
}

void FileLoaderTick() { FileLoader::Get().Service(false); }
bool FileLoaderActivity() { return FileLoader::Get().IsActive(); }
bool FileLoaderHasFailed() { return FileLoader::Get().HasFailed(); }
void FileLoaderExit() { FileLoader::Get().Shutdown(); }

void FileReadAhead(std::string_view name, std::function<void(std::span<const uint8_t> bytes)> look) {
  FileLoader::Get().ReadAhead(name, std::move(look));
}
void FileReadAheadEnd() { FileLoader::Get().EndReadAhead(); }
int FileWaitCount() { return FileLoader::Get().GetWaits(); }

}  // namespace title
