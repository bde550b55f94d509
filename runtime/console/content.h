// What users keep on storage devices. A content is a folder of files with a name, reached under a root while it is
// open. There is one device: a folder of the host.
#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>

#include "runtime/console/overlapped.h"

namespace console {

/// Makes this folder the device. `room`: the most that is ever free there.
void KeepContentIn(const std::filesystem::path& folder, uint64_t room = UINT64_MAX);

constexpr uint32_t kNoDevice = 0, kOnlyDevice = 1;

struct DeviceData {
  uint32_t device;
  uint64_t freeBytes;
};
/// Returns the error; kErrorDeviceNotConnected also when nothing can be read there.
uint32_t XamContentGetDeviceData(uint32_t device, DeviceData* data);
/// For the user, while the device isn't connected; else empty.
std::string DescribeDeviceProblem();

/// What the user has saved, or got from the console's network. Each has its own folder on a device.
enum class ContentType { SavedGame, Download };

struct ContentData {
  uint32_t device = kNoDevice;
  ContentType type = ContentType::SavedGame;
  std::string displayName;
  std::string fileName;  ///< tells it from the others of its device
};

/// Lists a device's contents of this type. Returns the error.
uint32_t XamContentCreateEnumerator(uint32_t device, ContentType type, Handle* enumerator);
/// kErrorIoPending: the record tells how many were written to `items`, and in the end kErrorNoMoreFiles.
uint32_t XamEnumerate(Handle enumerator, std::span<ContentData> items, Overlapped* overlapped);

enum class ContentAction { Open, Create };
/// Opens a content as a root for paths: "save" for "save:\". A new one, or one created again, is the user's; what is in
/// it stays until it is written again. Returns the error.
uint32_t XamContentCreateEx(uint32_t user, const std::string& root, const ContentData& content, ContentAction action);
void XamContentClose(const std::string& root);

/// Returns the error.
uint32_t XamContentSetThumbnail(const ContentData& content, std::span<const uint8_t> picture);
uint32_t XamContentGetCreator(uint32_t user, const ContentData& content, bool* isCreator);

}  // namespace console
