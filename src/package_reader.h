// Reads an Xbox 360 content package and writes its files out. Blocks that don't match their hash are counted and used
// as they are.
#pragma once

#include <array>
#include <filesystem>
#include <fstream>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "src/package_format.h"

namespace shell {

/// The title's program at the top of its files, in whatever case. ExtractPackage writes it last: once it is there,
/// nothing is missing.
constexpr const char* kTitleProgram = "default.xex";

/// A file or directory of a package.
struct PackageFile {
  std::filesystem::path path;  ///< stays inside the folder it is joined to
  bool isDirectory;
  bool isConsecutive;
  uint32_t firstBlock;
  uint32_t size;
};

class PackageReader {
 public:
  /// Nothing when it can't be read or is no package.
  static std::optional<PackageReader> Open(const std::filesystem::path& path);

  uint32_t ContentType() const { return header_.contentType; }
  uint32_t TitleId() const { return header_.titleId; }
  uint32_t FailedBlocks() const { return failedBlocks_; }

  std::vector<PackageFile> ReadFileTable();
  /// Why the file can't be written, if so. What the package lacks of it is zero.
  std::error_code Extract(const PackageFile& file, const std::filesystem::path& path);

 private:
  using Sink = std::function<void(std::span<const uint8_t>)>;

  PackageReader() = default;
  uint64_t OffsetOf(uint32_t block) const;
  const BlockEntry& EntryOf(uint32_t block);
  void ReadAt(uint64_t offset, std::span<uint8_t> buffer);
  void ReadBlocks(uint32_t first, uint32_t count, bool consecutive, const Sink& sink);

  std::ifstream file_;
  uint64_t fileSize_ = 0;
  uint64_t blocksLeft_ = 0;  ///< to read: so a small package whose entries share blocks can't fill the disk
  PackageHeader header_;
  uint32_t failedBlocks_ = 0;
  std::vector<uint8_t> buffer_;
  std::optional<uint32_t> loadedTable_;
  std::array<HashTable, 2> tableCopies_{};  ///< of the table loaded last; a package may hold only one
};

struct Extraction {
  std::string error;  ///< empty: every file is written
  uint32_t failedBlocks = 0;
};

Extraction ExtractPackage(const std::filesystem::path& package, const std::filesystem::path& folder);

}  // namespace shell
