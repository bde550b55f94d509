// Finds a player's save on a storage device, and reads and writes it while the title goes on.
//
//   if (!files.EnumStart()) ...
//   while (!files.EnumStep("options")) ...
//   error = files.ReadStart(*files.GetFound(), kLargest);
//   while (error == console::kErrorIoPending) error = files.Finish();  // one step a frame
//   const auto data = SaveFileUnpack(files.GetContents());
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "runtime/console/content.h"
#include "runtime/console/error.h"
#include "runtime/console/file.h"
#include "title/engine/core/containers.h"

namespace title {

using Bytes = std::span<const uint8_t>;

/// A save file: the data behind a header that tells whether they are whole.
constexpr uint32_t kSaveHeaderSize = 16;
Vector<uint8_t> SaveFilePack(Bytes data);
/// The data; null when the file isn't a save, or is damaged.
Bytes SaveFileUnpack(Bytes file);

/// What a device has to have free for a new content with a file of this size.
uint64_t ContentSize(uint32_t fileSize);

class SaveFiles {
 public:
  ~SaveFiles() { Close(); }

  int user = 0;
  uint32_t device = console::kNoDevice;

  /// Asks the player for the device, at least when he `chooses` anew. False while the console shows something else.
  bool ShowDeviceSelector(bool chooses);
  bool IsChoosing() const { return !console::HasOverlappedIoCompleted(request_); }
  bool HasDevice(console::DeviceData* data = nullptr) const;

  /// False without a device.
  bool EnumStart(console::ContentType type = console::ContentType::SavedGame);
  /// True at the end of the list. Only the content with this very name is found: others may be somebody's copies.
  /// Without a name all are found.
  bool EnumStep(std::string_view name = {});
  /// Null when there is none, or no more.
  const console::ContentData* GetFound() const { return found_.empty() ? nullptr : &found_.back(); }
  void TurnToNext() { found_.pop_back(); }

  // Each returns an error, or kErrorIoPending when it goes on.
  /// A file that is larger counts as damaged.
  uint32_t ReadStart(const console::ContentData& content, uint32_t largest);
  uint32_t WriteStart(const console::ContentData& content, Bytes data);
  uint32_t Finish();
  Bytes GetContents() const { return contents_; }

  /// Checksum of the save that was read or written last.
  uint32_t GetChecksum() const;
  /// Checksum in the file as it is now; null when there is none.
  std::optional<uint32_t> ReadChecksum(const console::ContentData& content);

  /// Writes data at once, into a file of their own beside the save. False when that fails.
  bool KeepAside(const console::ContentData& content, Bytes data);
  bool IsCreator(const console::ContentData& content) const;

 private:
  uint32_t Open(const console::ContentData& content, console::ContentAction action, const char* file,
                console::FileAccess access);
  uint32_t Close(uint32_t result = console::kSuccess);

  console::Overlapped request_;  ///< of the selector and the list
  console::Handle enumerator_ = 0;
  console::ContentData items_[10];
  Vector<console::ContentData> found_;

  console::Handle file_ = console::kInvalidHandle;
  console::Overlapped transfer_;
  Vector<uint8_t> contents_;
};

}  // namespace title
