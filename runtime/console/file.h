// The title's files. Paths start with the name of a root ("game:\data\a.bin"), know no case, and can't leave their
// root.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

#include "runtime/console/error.h"
#include "runtime/console/handle.h"

namespace console {

/// Makes a folder of the host reachable as `name` + ":\". An older root of this name is replaced.
void MountRoot(const std::string& name, const std::filesystem::path& folder, bool writable);
void UnmountRoot(const std::string& name);

enum FileAccess : uint32_t { kGenericRead = 0x80000000, kGenericWrite = 0x40000000 };
enum FileShare : uint32_t { kShareNone = 0, kShareRead = 1, kShareWrite = 2 };
enum FileDisposition : uint32_t { kCreateNew = 1, kCreateAlways, kOpenExisting, kOpenAlways, kTruncateExisting };
enum FileFlags : uint32_t { kFileNormal = 0x80, kFileNoBuffering = 0x20000000, kFileOverlapped = 0x40000000 };
enum FileAttributes : uint32_t { kAttributeReadOnly = 1, kAttributeDirectory = 0x10, kAttributeNormal = 0x80 };

/// One asynchronous transfer. It belongs to the system until the transfer has ended.
struct Overlapped {
  uint32_t status = 0;  ///< read it through HasOverlappedIoCompleted and GetOverlappedResult
  uint32_t transferred = 0;
  uint32_t offset = 0;
  uint32_t offsetHigh = 0;
  Handle event = 0;  ///< 0, or an event that is signalled at the end
};

/// kInvalidHandle when it can't be opened.
Handle CreateFile(const char* path, uint32_t access, uint32_t share, FileDisposition disposition, uint32_t flags);

/// With an overlapped record on a file opened for it: false with kErrorIoPending, and the transfer goes on by itself.
/// Otherwise the transfer is done at the file's position. At the end of the file an overlapped read ends with
/// kErrorHandleEof, any other with 0 bytes.
bool ReadFile(Handle file, void* buffer, uint32_t size, uint32_t* transferred, Overlapped* overlapped = nullptr);
bool WriteFile(Handle file, const void* data, uint32_t size, uint32_t* transferred, Overlapped* overlapped = nullptr);

bool HasOverlappedIoCompleted(const Overlapped& overlapped);
/// False with kErrorIoIncomplete while the transfer runs (and `wait` isn't set), or with the transfer's error.
bool GetOverlappedResult(Handle file, Overlapped* overlapped, uint32_t* transferred, bool wait);
/// Ends the file's transfers: those that didn't start yet end with kErrorOperationAborted. None runs when this returns.
bool CancelIo(Handle file);

struct FileInformation {
  uint32_t attributes = 0;  ///< FileAttributes
  uint64_t size = 0;
  uint64_t creationTime = 0;  ///< times in 100 ns since 1601
  uint64_t lastAccessTime = 0;
  uint64_t lastWriteTime = 0;
};

bool GetFileInformationByHandle(Handle file, FileInformation* information);
/// By path, without opening the file.
bool GetFileAttributesEx(const char* path, FileInformation* information);

/// The system keeps no file cache of its own: the host's serves all files.
void XSetFileCacheSize(uint32_t bytes);

}  // namespace console
