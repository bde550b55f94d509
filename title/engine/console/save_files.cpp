/*
 * Stores a save as a 16-byte header with a checksum in front of the data, and finds, reads and
 * writes it on a device. Long work is split: a start function begins it, and EnumStep or Finish is
 * called until it is over. request_ serves both the device selector and the list, and file_ serves
 * every file access, so two uses of the same member must not overlap. Open makes the content
 * reachable, and Close lets go of file and content, also after a failure.
 */
#include "title/engine/console/save_files.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <string>
#include <utility>

#include "runtime/console/system_ui.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/core/guest.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/files/checksum.h"

namespace title {
namespace {

constexpr const char* kRoot = "save";
constexpr const char* kFile = "save:\\data.bin";
constexpr const char* kFileAside = "save:\\rejected-{:08x}.bin";  ///< with the checksum of what it holds

// The defaults are what SaveFileUnpack compares with, so another mark or version makes it refuse
// the saves that exist. The struct goes into the file just as it lies in memory.
struct SaveHeader {
  u32 mark = 100;
  u32 version = 0x20090909;
  u32 checksum;
  u32 size;
};
static_assert(sizeof(SaveHeader) == kSaveHeaderSize);

uint32_t Crc32(Bytes data) { return ~Crc32Compute(data.data(), data.size()); }

}  // namespace

Vector<uint8_t> SaveFilePack(Bytes data) {
  SaveHeader header;
  header.checksum = Crc32(data);
  header.size = uint32_t(data.size());
  Vector<uint8_t> file(sizeof header + data.size());
  std::memcpy(file.data(), &header, sizeof header);
  std::ranges::copy(data, file.begin() + sizeof header);
  return file;
}

Bytes SaveFileUnpack(Bytes file) {
  SaveHeader header;
  if (file.size() < sizeof header) return {};
  std::memcpy(&header, file.data(), sizeof header);
  if (header.mark != SaveHeader().mark || header.version != SaveHeader().version) return {};
  if (header.size > file.size() - sizeof header) return {};
  // A view into `file`, not a copy: it is valid only as long as the buffer behind it.
  const Bytes data = file.subspan(sizeof header, header.size);
  return Crc32(data) == header.checksum ? data : Bytes();
}

// For a file of 16884 bytes: 5 blocks and 2 more are 7, lower is 1, middle and upper are 0, so 1 *
// 2 + 7 + 26 = 35 blocks, or 143360 bytes. From 171 blocks on, lower is at least 2 and middle at
// least 1.
uint64_t ContentSize(uint32_t fileSize) {
  constexpr uint64_t kBlock = 4096, kHashes = 170;
  const uint64_t blocks = (fileSize + kBlock - 1) / kBlock + 2;
  const uint64_t lower = (blocks + kHashes - 1) / kHashes;
  const uint64_t middle = blocks > kHashes ? (lower + kHashes - 1) / kHashes : 0;
  const uint64_t upper = middle >= 2;
  return ((lower + middle + upper) * 2 + blocks + 26) * kBlock;
}

bool SaveFiles::ShowDeviceSelector(bool chooses) {
  if (SysUiBusy()) return false;
  // Cleared first, so no old device is left when the selector fails to open. The choice arrives in
  // this member later, so the object has to stay in place until IsChoosing is false.
  device = console::kNoDevice;
  if (console::XamShowDeviceSelectorUI(chooses, &device, &request_) != console::kErrorIoPending) return false;
  signinState.systemUiActive = true;
  return true;
}

bool SaveFiles::HasDevice(console::DeviceData* data) const {
  console::DeviceData ignored;
  return console::XamContentGetDeviceData(device, data ? data : &ignored) == console::kSuccess;
}

bool SaveFiles::EnumStart(console::ContentType type) {
  found_.clear();
  if (console::XamContentCreateEnumerator(device, type, &enumerator_) != console::kSuccess) return false;
  console::XamEnumerate(enumerator_, items_, &request_);
  return true;
}

// Takes a batch of up to ten contents and asks for the next, until a request fails, which ends the
// list. The enumerator is closed then, so another EnumStart must come before the next call.
bool SaveFiles::EnumStep(std::string_view name) {
  if (!console::HasOverlappedIoCompleted(request_)) return false;
  if (request_.status != console::kSuccess) {
    console::CloseHandle(enumerator_);
    return true;
  }
  for (const console::ContentData& item : std::span(items_, request_.transferred)) {
    if (name.empty() || item.fileName == name) found_.push_back(item);
  }
  console::XamEnumerate(enumerator_, items_, &request_);
  return false;
}

uint32_t SaveFiles::Open(const console::ContentData& content, console::ContentAction action, const char* file,
                         console::FileAccess access) {
  const uint32_t error = console::XamContentCreateEx(uint32_t(user), kRoot, content, action);
  if (error != console::kSuccess) return error;
  file_ = console::CreateFile(file, access,
                              access == console::kGenericRead ? console::kOpenExisting : console::kCreateAlways);
  // The error is read before Close runs, whose own calls could replace it.
  return file_ == console::kInvalidHandle ? Close(console::GetLastError()) : console::kSuccess;
}

uint32_t SaveFiles::Close(uint32_t result) {
  if (file_ != console::kInvalidHandle) console::CloseHandle(std::exchange(file_, console::kInvalidHandle));
  console::XamContentClose(kRoot);
  return result;
}

uint32_t SaveFiles::ReadStart(const console::ContentData& content, uint32_t largest) {
  const uint32_t error = Open(content, console::ContentAction::Open, kFile, console::kGenericRead);
  if (error != console::kSuccess) return error;
  console::FileInformation information;
  if (!console::GetFileInformationByHandle(file_, &information)) return Close(console::GetLastError());
  if (information.size == 0 || information.size > largest) return Close(console::kErrorFileCorrupt);
  contents_.resize(information.size);
  console::ReadFile(file_, contents_.data(), uint32_t(contents_.size()), nullptr, &transfer_);
  return console::kErrorIoPending;
}

uint32_t SaveFiles::WriteStart(const console::ContentData& content, Bytes data) {
  const uint32_t error = Open(content, console::ContentAction::Create, kFile, console::kGenericWrite);
  if (error != console::kSuccess) return error;
  // A packed copy, so `data` may change after this call, while contents_ must stay as it is until
  // Finish reports the end.
  contents_ = SaveFilePack(data);
  console::WriteFile(file_, contents_.data(), uint32_t(contents_.size()), nullptr, &transfer_);
  return console::kErrorIoPending;
}

uint32_t SaveFiles::Finish() {
  uint32_t size = 0;
  // Doesn't wait: an unfinished transfer comes back as kErrorIoPending, and any other outcome
  // closes file and content.
  if (console::GetOverlappedResult(file_, &transfer_, &size, false)) return Close();
  const uint32_t error = console::GetLastError();
  return error == console::kErrorIoIncomplete ? uint32_t(console::kErrorIoPending) : Close(error);
}

// Taken from the header, not computed anew. contents_ must hold a whole header, as after
// WriteStart or a read that SaveFileUnpack accepted.
uint32_t SaveFiles::GetChecksum() const {
  SaveHeader header;
  std::memcpy(&header, contents_.data(), sizeof header);
  return header.checksum;
}

// Reads at once and into a header of its own, so GetChecksum still tells of the last transfer and
// the two can be compared. The data behind the header aren't checked.
std::optional<uint32_t> SaveFiles::ReadChecksum(const console::ContentData& content) {
  if (Open(content, console::ContentAction::Open, kFile, console::kGenericRead) != console::kSuccess) return {};
  SaveHeader header;
  uint32_t size = 0;
  console::ReadFile(file_, &header, sizeof header, &size);
  Close();
  if (size < sizeof header) return {};
  return header.checksum;
}

bool SaveFiles::KeepAside(const console::ContentData& content, Bytes data) {
  // Named by checksum, so keeping the same data twice rewrites one file instead of adding another.
  const std::string file = fmt::format(kFileAside, Crc32(data));
  if (Open(content, console::ContentAction::Open, file.c_str(), console::kGenericWrite) != console::kSuccess) {
    return false;
  }
  const bool isWritten = console::WriteFile(file_, data.data(), uint32_t(data.size()), nullptr);
  Close();
  return isWritten;
}

// An error counts as not being the creator.
bool SaveFiles::IsCreator(const console::ContentData& content) const {
  bool isCreator = false;
  return console::XamContentGetCreator(uint32_t(user), content, &isCreator) == console::kSuccess && isCreator;
}

}  // namespace title
