/*
 * Maps contents to folders below one host folder, the device. Each call checks the name and, where
 * it needs the device, that the folder can be read; then it works on the content's folder or on
 * the small files beside it. Creating or opening ends in mounting the folder under a root, through
 * which the title reaches the files until XamContentClose. An enumerator takes its whole list when
 * it is created, and XamEnumerate hands it out in portions.
 */
#include "runtime/console/content.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <system_error>
#include <vector>

#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "runtime/console/object.h"
#include "runtime/console/user.h"

namespace console {
namespace {

namespace fs = std::filesystem;

fs::path& Device() {
  static fs::path& folder = *new fs::path;  // the title's threads may outlive the statics
  return folder;
}

uint64_t deviceRoom = UINT64_MAX;

// Makes the folder if it is missing, so that a first start finds a device. Whether that worked
// needs no check of its own, because access() gives the verdict. Listing needs R_OK and entering
// needs X_OK.
bool IsConnected(uint32_t device) {
  std::error_code ignored;
  if (device != kOnlyDevice || Device().empty()) return false;
  fs::create_directories(Device(), ignored);
  return access(Device().c_str(), R_OK | X_OK) == 0;  // what can only be read still has its saves
}

// Keeps a content inside its folder: separators are refused, and the test of the first character
// refuses ".", ".." and hidden names. The length 4 is needed because the set of characters
// contains a NUL, at which a plain literal would end.
bool IsName(std::string_view name) {
  return !name.empty() && name.front() != '.' && name.find_first_of(std::string_view("/\\:\0", 4)) == name.npos;
}

// Saved games lie directly in the device's folder, so "downloads" is one of their neighbours and
// has to be left out when they are listed.
fs::path FolderOf(ContentType type) { return type == ContentType::Download ? Device() / "downloads" : Device(); }

/// Beside a content's folder lie its picture, and its owner and display name in two lines.
fs::path Beside(const ContentData& content, const char* extension) {
  return FolderOf(content.type) / (content.fileName + extension);
}
constexpr const char* kOwner = ".owner";
constexpr const char* kPicture = ".png";

struct Owner {
  std::optional<uint32_t> person;  ///< nothing when the file is missing, as after a move to another machine
  std::string displayName;
};
Owner ReadOwner(const ContentData& content) {
  Owner owner;
  std::ifstream file(Beside(content, kOwner));
  // std::ws eats the line end after the number; without it getline would return an empty name. If
  // no number can be read, person stays empty and so does the name.
  if (uint32_t person; file >> person >> std::ws) owner.person = person;
  std::getline(file, owner.displayName);
  return owner;
}

// Equal contents are not written again, which spares the disk when a game sets the same owner or
// picture with each save.
uint32_t Replace(const fs::path& file, std::string_view contents) {
  try {
    std::ifstream old(file, std::ios::binary);
    if (old && contents == std::string(std::istreambuf_iterator(old), {})) return kSuccess;
    rex::filesystem::RemoveUnfinished(file);
    rex::filesystem::ReplaceFile(file, contents);
    return kSuccess;
  } catch (const std::system_error& error) {
    return ErrorFromHost(error.code().value());
  }
}

/// A content whose first file was never finished is none.
bool HasFiles(const fs::path& folder) {
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    if (entry->is_regular_file(error) && !rex::filesystem::IsUnfinished(entry->path())) return true;
  }
  return false;
}

// XamEnumerate takes from the back, which is why the list is sorted in descending order.
struct Enumerator final : Object {
  std::vector<ContentData> waiting;  ///< the next one last
};

}  // namespace

void KeepContentIn(const fs::path& folder, uint64_t room) {
  Device() = folder;
  deviceRoom = room;
}

uint32_t XamContentGetDeviceData(uint32_t device, DeviceData* data) {
  if (!IsConnected(device)) return kErrorDeviceNotConnected;
  std::error_code error;
  const fs::space_info space = fs::space(Device(), error);
  if (error) return kErrorDeviceNotConnected;
  // Where nothing can be written, it isn't room that is missing: the write itself tells why it fails.
  const bool isWritable = faccessat(AT_FDCWD, Device().c_str(), W_OK, AT_EACCESS) == 0;
  *data = {device, isWritable ? std::min<uint64_t>(space.available, deviceRoom) : UINT64_MAX};
  return kSuccess;
}

std::string DescribeDeviceProblem() {
  if (IsConnected(kOnlyDevice)) return {};
  return "Nothing can be saved in " + Device().string() +
         ". Allow the game to write there, or start it with another folder: --user_data_root=FOLDER";
}

uint32_t XamContentCreateEnumerator(uint32_t device, ContentType type, Handle* enumerator) {
  if (!IsConnected(device)) return kErrorDeviceNotConnected;
  const auto found = std::make_shared<Enumerator>();
  std::error_code error;
  // An error ends the loop instead of failing the call: when there is no "downloads" folder yet,
  // the list is simply empty.
  for (fs::directory_iterator entry(FolderOf(type), error), end; !error && entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename();
    if (!IsName(name) || !entry->is_directory(error) || !HasFiles(entry->path())) continue;
    // This folder can hold regular files of its own, such as "extra.owner", and would otherwise be
    // listed as a saved game.
    if (entry->path() == FolderOf(ContentType::Download)) continue;
    found->waiting.push_back({.device = device, .type = type, .fileName = name});
    found->waiting.back().displayName = ReadOwner(found->waiting.back()).displayName;
  }
  std::ranges::sort(found->waiting, std::greater(), &ContentData::fileName);
  *enumerator = OpenHandle(found);
  return kSuccess;
}

// Each call goes on where the last one stopped. With three contents and room for two, the calls
// transfer 2, 1 and 0, the last with kErrorNoMoreFiles.
uint32_t XamEnumerate(Handle enumerator, std::span<ContentData> items, Overlapped* overlapped) {
  const auto list = Find<Enumerator>(enumerator);
  if (!list) return kErrorInvalidHandle;
  BeginOverlapped(overlapped);
  uint32_t count = 0;
  for (; count < items.size() && !list->waiting.empty(); ++count) {
    items[count] = std::move(list->waiting.back());
    list->waiting.pop_back();
  }
  CompleteOverlapped(overlapped, count ? kSuccess : kErrorNoMoreFiles, count);
  return kErrorIoPending;
}

uint32_t XamContentCreateEx(uint32_t, const std::string& root, const ContentData& content, ContentAction action) {
  if (!IsName(content.fileName)) return kErrorInvalidParameter;
  if (!IsConnected(content.device)) return kErrorDeviceNotConnected;
  const fs::path folder = FolderOf(content.type) / content.fileName;
  std::error_code error;
  if (action == ContentAction::Create) {
    // An existing folder is no error here, so creating a content again keeps its files and only
    // renews the owner and the display name.
    fs::create_directory(folder, error);
    if (error) return ErrorFromHost(error.value());
    const uint32_t failure =
        Replace(Beside(content, kOwner), fmt::format("{}\n{}\n", kOnlyPerson, content.displayName));
    if (failure != kSuccess) return failure;
  } else if (!fs::is_directory(folder, error)) {
    return kErrorFileNotFound;
  }
  // Mounted last, so a call that fails leaves the root as it was.
  MountSafeRoot(root, folder);
  return kSuccess;
}

void XamContentClose(const std::string& root) { UnmountRoot(root); }

uint32_t XamContentSetThumbnail(const ContentData& content, std::span<const uint8_t> picture) {
  if (!IsName(content.fileName)) return kErrorInvalidParameter;
  return Replace(Beside(content, kPicture), {reinterpret_cast<const char*>(picture.data()), picture.size()});
}

uint32_t XamContentGetCreator(uint32_t, const ContentData& content, bool* isCreator) {
  if (!IsName(content.fileName)) return kErrorInvalidParameter;
  *isCreator = ReadOwner(content).person.value_or(kOnlyPerson) == kOnlyPerson;
  return kSuccess;
}

}  // namespace console
