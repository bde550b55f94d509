/*
 * Offers the console's file calls on top of host descriptors. CreateFile turns a path into a File
 * behind a handle; reads and writes share DoTransfer, which either runs the transfer at once at
 * the file's own position or queues it with an overlapped record. Files below a safe root are
 * written in memory and carry a target path, which goes along with each transfer. Failures return
 * false or kInvalidHandle and leave their reason in the thread's last error.
 */
#include "runtime/console/file.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <mutex>

#include "runtime/app/filesystem.h"
#include "runtime/console/clock.h"
#include "runtime/console/object.h"
#include "runtime/console/path.h"
#include "runtime/console/transfer.h"

namespace console {
namespace {

// Owns the descriptor. The mutex guards position, which only transfers without an overlapped
// record use.
class File final : public Object {
 public:
  explicit File(int host, std::filesystem::path target = {}) : host(host), target(std::move(target)) {}
  ~File() override {
    // Must come before close(): the host may give the same number to the next file, and a waiting
    // transfer would then reach that one.
    CancelTransfers(host);
    close(host);
  }
  // Closing the handle ends the transfers at once, even if a running call still holds the object
  // and so delays its destructor.
  void OnClose() override { CancelTransfers(host); }

  const int host;
  const std::filesystem::path target;  ///< of a file that is only seen whole; `host` is then in memory
  std::mutex mutex;
  uint64_t position = 0;
};

/// The result of a service: true, or false with the error.
bool Succeeded(uint32_t error) {
  if (error != kSuccess) SetLastError(error);
  return error == kSuccess;
}

// Without kGenericWrite the file is opened for reading, whatever else was asked. kOpenExisting
// adds no flag, so a missing file is an error.
int HostFlags(uint32_t access, FileDisposition disposition) {
  int flags = O_CLOEXEC;
  flags |= !(access & kGenericWrite) ? O_RDONLY : access & kGenericRead ? O_RDWR : O_WRONLY;
  if (disposition == kCreateNew) flags |= O_CREAT | O_EXCL;
  if (disposition == kCreateAlways) flags |= O_CREAT | O_TRUNC;
  if (disposition == kOpenAlways) flags |= O_CREAT;
  if (disposition == kTruncateExisting) flags |= O_TRUNC;
  return flags;
}

bool DoTransfer(Handle file, Direction direction, void* buffer, uint32_t size, uint32_t* transferred,
                Overlapped* overlapped) {
  // Set first, so that the caller reads 0 on the ways out that transfer nothing or only queue.
  if (transferred) *transferred = 0;
  const auto object = Find<File>(file);
  if (!object) return false;
  const Transfer transfer{object->host, direction, buffer, size, object->target};
  // Returns false with kErrorIoPending even though all went well, and the file's position is
  // neither used nor moved. The queued transfer keeps the plain pointer, so the buffer has to live
  // until it is complete.
  if (overlapped) {
    QueueTransfer(transfer, overlapped);
    return Succeeded(kErrorIoPending);
  }
  // Held during the whole transfer, so two threads that read from one handle get successive parts
  // and not the same one twice.
  std::lock_guard lock(object->mutex);
  uint32_t done = 0;
  const uint32_t error = RunTransfer(transfer, object->position, &done);
  // Moves by what was really transferred, also when an error cut it short: 100 of 300 bytes move
  // it by 100.
  object->position += done;
  if (transferred) *transferred = done;
  return Succeeded(error);
}

uint64_t ToFileTime(const statx_timestamp& time) { return FileTime(time.tv_sec, time.tv_nsec); }

// An empty path with AT_EMPTY_PATH means the descriptor itself. Without information the call only
// tells whether the file exists.
bool ReadInformation(int folder, const char* path, int flags, FileInformation* information) {
  struct statx status {};
  if (statx(folder, path, flags, STATX_BASIC_STATS | STATX_BTIME, &status) != 0) {
    return Succeeded(ErrorFromHost(errno));
  }
  if (!information) return true;
  const bool writable = status.stx_mode & S_IWUSR;
  information->attributes = S_ISDIR(status.stx_mode) ? kAttributeDirectory
                            : writable               ? kAttributeNormal
                                                     : kAttributeReadOnly;
  information->size = S_ISDIR(status.stx_mode) ? 0 : status.stx_size;
  // Not every file system records when a file was made; the mask tells, and the time of the last
  // write stands in.
  information->creationTime = ToFileTime(status.stx_mask & STATX_BTIME ? status.stx_btime : status.stx_mtime);
  information->lastAccessTime = ToFileTime(status.stx_atime);
  information->lastWriteTime = ToFileTime(status.stx_mtime);
  return true;
}

// Only kCreateAlways is possible here, since the file starts empty in memory and nothing of an old
// one is loaded. Other dispositions fail with kErrorInvalidParameter.
Handle CreateSafeFile(const std::filesystem::path& place, FileDisposition disposition) {
  const int host = disposition == kCreateAlways ? memfd_create("file", MFD_CLOEXEC) : -1;
  if (host < 0) {
    SetLastError(disposition == kCreateAlways ? ErrorFromHost(errno) : kErrorInvalidParameter);
    return kInvalidHandle;
  }
  rex::filesystem::RemoveUnfinished(place);
  return OpenHandle(std::make_shared<File>(host, place));
}

}  // namespace

Handle CreateFile(const char* path, uint32_t access, FileDisposition disposition) {
  // Dispositions other than kOpenExisting can create or empty a file, so they count as writing
  // even with read access alone.
  const bool mayWrite = access & kGenericWrite || disposition != kOpenExisting;
  bool isSafe = false;
  const std::filesystem::path place = HostPath(path, mayWrite, &isSafe);
  if (place.empty()) return kInvalidHandle;
  if (isSafe && mayWrite) return CreateSafeFile(place, disposition);
  // What is written stays where it is: no link may lead out of the root.
  const int host = open(place.c_str(), HostFlags(access, disposition) | (mayWrite ? O_NOFOLLOW : 0), 0644);
  if (host < 0) {
    SetLastError(ErrorFromHost(errno));
    return kInvalidHandle;
  }
  // Takes over the descriptor before the checks, so the early return below closes it as well.
  const auto file = std::make_shared<File>(host);
  struct stat status {};
  // open() also succeeds on a folder when it is only read, so the kind of file has to be checked.
  if (fstat(host, &status) != 0 || !S_ISREG(status.st_mode)) {
    SetLastError(kErrorAccessDenied);
    return kInvalidHandle;
  }
  return OpenHandle(file);
}

bool ReadFile(Handle file, void* buffer, uint32_t size, uint32_t* transferred, Overlapped* overlapped) {
  return DoTransfer(file, Direction::Read, buffer, size, transferred, overlapped);
}

bool WriteFile(Handle file, const void* data, uint32_t size, uint32_t* transferred, Overlapped* overlapped) {
  return DoTransfer(file, Direction::Write, const_cast<void*>(data), size, transferred, overlapped);
}

bool GetOverlappedResult(Handle file, const Overlapped* overlapped, uint32_t* transferred, bool wait) {
  if (!Find<File>(file)) return false;
  if (wait) WaitForTransfer(*overlapped);
  // Reached without waiting, or while the record is still pending; the caller may ask again later.
  if (!HasOverlappedIoCompleted(*overlapped)) return Succeeded(kErrorIoIncomplete);
  if (transferred) *transferred = overlapped->transferred;
  return Succeeded(overlapped->status);
}

bool GetFileInformationByHandle(Handle file, FileInformation* information) {
  const auto object = Find<File>(file);
  return object && ReadInformation(object->host, "", AT_EMPTY_PATH, information);
}

bool GetFileAttributesEx(const char* path, FileInformation* information) {
  const std::filesystem::path place = HostPath(path, false);
  return !place.empty() && ReadInformation(AT_FDCWD, place.c_str(), 0, information);
}

}  // namespace console
