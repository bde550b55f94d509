#include "runtime/guest/image.h"

#include <sys/mman.h>

#include <cstring>
#include <optional>
#include <vector>

#include "runtime/guest/memory.h"
#include "runtime/guest/number.h"

namespace guest {
namespace {

std::span<const uint8_t> loadedImage;

struct FileHeader {
  char magic[4];
  u32 moduleFlags;
  u32 imageOffset;
  u32 reserved;
  u32 securityOffset;
  u32 optionCount;
};
static_assert(sizeof(FileHeader) == 24);

struct Option {
  u32 key;
  u32 value;  ///< or the offset of what doesn't fit into it
};

enum : uint32_t {
  kFormatOption = 0x000003FF,
  kEntryOption = 0x00010100,
  kBaseOption = 0x00010201,
  kExecutionOption = 0x00040006
};
enum : uint16_t { kStoredWhole = 0, kZerosLeftOut = 1 };

struct FormatInfo {
  u32 size;
  u16 encryption;
  u16 compression;
};

/// A piece of the image as the file holds it, and the zeros that follow it.
struct Piece {
  u32 dataSize;
  u32 zeroSize;
};

struct ExecutionInfo {
  u32 mediaId, version, baseVersion, titleId;
  u8 platform, table, disc, discCount;
  u32 savesId;
};

struct SecurityInfo {
  u32 size;
  u32 imageSize;
  u8 signature[256];
  u32 unused, imageFlags;
  u32 loadAddress;
  u8 rest[112];
};

template <class T>
std::optional<T> Read(std::span<const uint8_t> file, size_t offset) {
  if (offset > file.size() || file.size() - offset < sizeof(T)) return {};
  T value;
  std::memcpy(&value, file.data() + offset, sizeof value);
  return value;
}

/// The options of the header, up to the file's end.
std::vector<Option> ReadOptions(std::span<const uint8_t> file) {
  std::vector<Option> options;
  const uint32_t count = Read<FileHeader>(file, 0).value_or(FileHeader{}).optionCount;
  for (uint32_t i = 0; i < count; ++i) {
    const auto option = Read<Option>(file, sizeof(FileHeader) + i * sizeof(Option));
    if (!option) break;
    options.push_back(*option);
  }
  return options;
}

constexpr const char* kNotWhole = "it was copied only in part. Copy it again.";
constexpr const char* kDamaged = "it is damaged. Copy it again.";
constexpr const char* kOther = "it is another program than the game's. Copy the default.xex of the game itself.";

/// The image's pieces in the file, or what is wrong with them.
struct Layout {
  size_t dataOffset = 0;
  std::vector<Piece> pieces;
  std::string error;
};

Layout ReadLayout(std::span<const uint8_t> file, const PPCImageInfo& info) {
  const auto header = Read<FileHeader>(file, 0);
  if (!header || !header->magic[0]) return {.error = kNotWhole};
  if (std::memcmp(header->magic, "XEX2", 4) != 0) return {.error = kOther};
  const auto security = Read<SecurityInfo>(file, header->securityOffset);
  const std::vector<Option> options = ReadOptions(file);
  if (!security || options.size() < header->optionCount) return {.error = kNotWhole};

  uint32_t base = security->loadAddress;
  FormatInfo format{};
  size_t formatOffset = 0;
  for (const Option& option : options) {
    if (option.key == kBaseOption) base = option.value;
    if (option.key == kFormatOption) {
      formatOffset = option.value;
      const auto found = Read<FormatInfo>(file, formatOffset);
      if (!found) return {.error = kNotWhole};
      format = *found;
    }
  }
  constexpr const char* kPlain = "Put a copy in its place that is neither encrypted nor compressed.";
  if (format.encryption != 0) return {.error = std::string("it is encrypted. ") + kPlain};
  if (format.compression != kStoredWhole && format.compression != kZerosLeftOut) {
    return {.error = std::string("it is compressed. ") + kPlain};
  }
  if (base != info.imageBase || security->imageSize > info.imageSize) return {.error = kOther};

  Layout layout{.dataOffset = header->imageOffset};
  if (format.compression == kStoredWhole) {
    layout.pieces = {{security->imageSize, 0}};
  } else {
    for (size_t at = sizeof(FormatInfo); at + sizeof(Piece) <= format.size; at += sizeof(Piece)) {
      const auto piece = Read<Piece>(file, formatOffset + at);
      if (!piece) return {.error = kNotWhole};
      layout.pieces.push_back(*piece);
    }
  }
  uint64_t inFile = layout.dataOffset, inMemory = 0;
  for (const Piece& piece : layout.pieces) {
    inFile += piece.dataSize;
    inMemory += uint64_t{piece.dataSize} + piece.zeroSize;
  }
  if (inFile > file.size()) return {.error = kNotWhole};
  if (inMemory > info.imageSize) return {.error = kDamaged};
  return layout;
}

}  // namespace

std::span<const uint8_t> LoadedImage() { return loadedImage; }

bool LoadImage(std::span<const uint8_t> xex, const PPCImageInfo& info, std::string* error) {
  const Layout layout = ReadLayout(xex, info);
  if (!layout.error.empty()) {
    *error = layout.error;
    return false;
  }
  Commit(info.imageBase, info.imageSize);
  auto* to = static_cast<uint8_t*>(HostPointer(info.imageBase));
  const uint8_t* const end = to + info.imageSize;
  // Most of it is zeros, and this makes them faster than writing does.
  madvise(to, info.imageSize, MADV_DONTNEED);
  const uint8_t* from = xex.data() + layout.dataOffset;
  for (const Piece& piece : layout.pieces) {
    std::memcpy(to, from, piece.dataSize);
    from += piece.dataSize;
    to += piece.dataSize + piece.zeroSize;
  }
  loadedImage = {end - info.imageSize, end};
  if (info.findUnplaced) info.findUnplaced(info);
  return true;
}

std::string CheckImage(std::span<const uint8_t> xex, const PPCImageInfo& info) { return ReadLayout(xex, info).error; }

ImageVersion ReadImageVersion(std::span<const uint8_t> xex) {
  for (const Option& option : ReadOptions(xex)) {
    if (option.key != kExecutionOption) continue;
    const ExecutionInfo found = Read<ExecutionInfo>(xex, option.value).value_or(ExecutionInfo{});
    return {found.titleId, found.version, found.baseVersion};
  }
  return {};
}

std::string WriteImage(const PPCImageInfo& info, uint32_t titleId, uint32_t version) {
  Commit(info.imageBase, info.imageSize);
  const auto* const image = static_cast<const uint8_t*>(HostPointer(info.imageBase));
  const auto isZero = [&](uint32_t offset) {
    static constexpr uint8_t kZeros[kPageSize] = {};
    return std::memcmp(image + offset, kZeros, kPageSize) == 0;
  };
  std::vector<Piece> pieces;
  std::string data;
  for (uint32_t offset = 0; offset < info.imageSize;) {
    const uint32_t start = offset;
    while (offset < info.imageSize && !isZero(offset)) offset += kPageSize;
    const uint32_t dataEnd = offset;
    while (offset < info.imageSize && isZero(offset)) offset += kPageSize;
    data.append(reinterpret_cast<const char*>(image + start), dataEnd - start);
    pieces.push_back({dataEnd - start, offset - dataEnd});
  }

  const uint32_t formatSize = sizeof(FormatInfo) + pieces.size() * sizeof(Piece);
  constexpr uint32_t kOptionCount = 4;
  constexpr uint32_t kExecutionOffset = sizeof(FileHeader) + kOptionCount * sizeof(Option);
  constexpr uint32_t kSecurityOffset = kExecutionOffset + sizeof(ExecutionInfo);
  constexpr uint32_t kFormatOffset = kSecurityOffset + sizeof(SecurityInfo);
  const uint32_t dataOffset = (kFormatOffset + formatSize + kPageSize - 1) & ~(kPageSize - 1);

  std::string file;
  const auto put = [&](const auto& value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
  put(FileHeader{{'X', 'E', 'X', '2'}, 1, dataOffset, 0, kSecurityOffset, kOptionCount});
  put(Option{kFormatOption, kFormatOffset});
  put(Option{kEntryOption, info.codeBase});
  put(Option{kBaseOption, info.imageBase});
  put(Option{kExecutionOption, kExecutionOffset});
  put(ExecutionInfo{.version = version, .baseVersion = version, .titleId = titleId, .disc = 1, .discCount = 1});
  put(SecurityInfo{.size = sizeof(SecurityInfo), .imageSize = info.imageSize, .loadAddress = info.imageBase});
  put(FormatInfo{formatSize, 0, kZerosLeftOut});
  for (const Piece& piece : pieces) put(piece);
  file.resize(dataOffset);
  return file + data;
}

}  // namespace guest
