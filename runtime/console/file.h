// The title's files. Paths start with the name of a root ("game:\data\a.bin"), know no case, and can't leave their
// root.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

#include "runtime/console/error.h"
#include "runtime/console/handle.h"
#include "runtime/console/overlapped.h"

namespace console {

/// Makes a folder of the host reachable under a name: "game" for "game:\". An older root of this name is replaced.
void MountRoot(const std::string& name, const std::filesystem::path& folder, bool writable);
/// For files that nobody may ever see half written, even after a crash. They are made by CreateFile with kCreateAlways,
/// and appear with a write: it gives the old file's place to all that was written, and is done when the disk has it.
void MountSafeRoot(const std::string& name, const std::filesystem::path& folder);
void UnmountRoot(const std::string& name);

enum FileAccess : uint32_t { kGenericRead = 0x80000000, kGenericWrite = 0x40000000 };
enum FileDisposition : uint32_t { kCreateNew = 1, kCreateAlways, kOpenExisting, kOpenAlways, kTruncateExisting };

/// kInvalidHandle when it can't be opened. Every file is ready for overlapped transfers, and the host's cache serves
/// all.
Handle CreateFile(const char* path, uint32_t access, FileDisposition disposition);

/// With a record: false with kErrorIoPending, and the transfer goes on by itself. At the end of the file it ends with
/// kErrorHandleEof. Without one the transfer is done at the file's position; at the end of the file that gives 0 bytes.
bool ReadFile(Handle file, void* buffer, uint32_t size, uint32_t* transferred, Overlapped* overlapped = nullptr);
bool WriteFile(Handle file, const void* data, uint32_t size, uint32_t* transferred, Overlapped* overlapped = nullptr);

/// False with kErrorIoIncomplete while the transfer runs, unless it shall `wait`, or with the transfer's error.
bool GetOverlappedResult(Handle file, const Overlapped* overlapped, uint32_t* transferred, bool wait);

enum FileAttributes : uint32_t { kAttributeReadOnly = 1, kAttributeDirectory = 0x10, kAttributeNormal = 0x80 };

struct FileInformation {
  uint32_t attributes = 0;
  uint64_t size = 0;
  uint64_t creationTime = 0;  ///< times as KeQuerySystemTime gives them
  uint64_t lastAccessTime = 0;
  uint64_t lastWriteTime = 0;
};

bool GetFileInformationByHandle(Handle file, FileInformation* information);
bool GetFileAttributesEx(const char* path, FileInformation* information);

}  // namespace console
