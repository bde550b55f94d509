/*
 * Unpacks a package into a folder. ExtractPackage opens it, reads the file table and writes each
 * file under a temporary name before it gets its own. The table and the files' contents both come
 * through ReadBlocks, which follows the block numbers, finds places with OffsetOf, checks hashes
 * from EntryOf and hands runs of blocks to a sink. One reader's calls share the buffer, the hash
 * table loaded last and the number of blocks that may still be read, so what one file uses is gone
 * for the next.
 */
#include "src/package_reader.h"

#include <fcntl.h>
#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <string_view>

namespace shell {
namespace {

constexpr uint32_t kBlocksPerRead = 64;
// Ends the walk through parents that run in a circle.
constexpr int kMaximumDepth = 64;

std::string_view NameOf(const FileEntry& entry) {
  // The flags can give a length of up to 63, but the field has 40 bytes.
  return {entry.name, std::min<size_t>(entry.flags & FileEntry::kNameLength, sizeof entry.name)};
}

bool IsPlainName(std::string_view name) {
  using namespace std::string_view_literals;
  // The literal needs its sv: as a plain C string the set would end before the zero byte.
  return name != "." && name != ".." && name.find_first_of("/\\:\0"sv) == name.npos;
}

/// From the outermost directory that the table has to the entry itself; empty when a name would lead elsewhere.
std::string PathOf(const std::vector<FileEntry>& table, int index) {
  std::string path;
  // Goes from the entry up through its parents and puts each name in front: "b", then "a/b". A
  // parent outside the table, such as -1, ends the walk.
  for (int depth = 0; depth < kMaximumDepth && index >= 0 && index < std::ssize(table); ++depth) {
    const std::string_view name = NameOf(table[index]);
    if (name.empty()) break;
    if (!IsPlainName(name)) return {};
    path.insert(0, path.empty() ? "" : "/").insert(0, name);
    index = table[index].parent;
  }
  return path;
}

bool IsTitleProgram(const PackageFile& file) { return strcasecmp(file.path.c_str(), kTitleProgram) == 0; }

/// Waits until all that was written is on the disk of the folder.
std::error_code SyncDisk(const std::filesystem::path& folder) {
  const int directory = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
  // errno is taken before close, which may change it.
  const int problem = directory >= 0 && syncfs(directory) == 0 ? 0 : errno;
  if (directory >= 0) close(directory);
  return {problem, std::generic_category()};
}

/// Writes the file in one step. When the power fails, the title's program has its name only if all files are whole.
std::error_code ExtractWhole(PackageReader& reader, const PackageFile& file, const std::filesystem::path& path) {
  const std::filesystem::path unfinished = path.string() + ".part";
  std::error_code problem = reader.Extract(file, unfinished), ignored;
  // This must come before the rename. ExtractPackage puts the program last, so the sync covers the
  // other files as well as the unfinished program.
  if (!problem && IsTitleProgram(file)) problem = SyncDisk(path.parent_path());
  if (!problem) std::filesystem::rename(unfinished, path, problem);
  if (problem) std::filesystem::remove(unfinished, ignored);
  return problem;
}

}  // namespace

std::optional<PackageReader> PackageReader::Open(const std::filesystem::path& path) {
  PackageReader reader;
  reader.file_.open(path, std::ios::binary);
  if (!reader.file_.read(reinterpret_cast<char*>(&reader.header_), sizeof(PackageHeader))) return {};
  const std::string_view magic(reader.header_.magic, sizeof reader.header_.magic);
  if (magic != "CON " && magic != "LIVE" && magic != "PIRS") return {};
  reader.fileSize_ = reader.file_.seekg(0, std::ios::end).tellg();
  // The file table and all files share this budget: a package of 1,000,000 bytes allows 976
  // blocks.
  reader.blocksLeft_ = 4 * reader.fileSize_ / kPackageBlockSize;
  reader.buffer_.resize(kBlocksPerRead * kPackageBlockSize);
  return reader;
}

uint64_t PackageReader::OffsetOf(uint32_t block) const {
  constexpr uint32_t kBlocksPerUpperTable = kBlocksPerTable * kBlocksPerTable;
  // Counts the tables in front of the block. With single tables, block 170 has two hash tables and
  // one table of tables before it, and so lies 173 blocks behind the start. Block 28,900 is the
  // first with the top table before it too: 171 + 2 + 1 = 174.
  uint64_t tables = block / kBlocksPerTable + 1;
  if (block >= kBlocksPerTable) tables += block / kBlocksPerUpperTable + 1;
  if (block >= kBlocksPerUpperTable) ++tables;
  if (!(header_.singleTables & 1)) tables *= 2;
  const uint64_t start = (uint64_t{header_.size} + kPackageBlockSize - 1) / kPackageBlockSize;
  return (start + tables + block) * kPackageBlockSize;
}

// The result refers into tableCopies_, so a call for a block of another table overwrites it.
const BlockEntry& PackageReader::EntryOf(uint32_t block) {
  const uint32_t table = block / kBlocksPerTable;
  if (table != loadedTable_) {
    // With single tables the second copy is never filled and stays zero, so the choice below falls
    // on the first.
    const std::span copies(reinterpret_cast<uint8_t*>(&tableCopies_),
                           header_.singleTables & 1 ? kPackageBlockSize : 2 * kPackageBlockSize);
    // A table ends where its first data block begins: block 200 belongs to table 1, which lies
    // right before block 170.
    ReadAt(OffsetOf(table * kBlocksPerTable) - copies.size(), copies);
    loadedTable_ = table;
  }
  const BlockEntry& first = tableCopies_[0].entries[block % kBlocksPerTable];
  const BlockEntry& second = tableCopies_[1].entries[block % kBlocksPerTable];
  return first.hash == Sha1Hash{} && second.hash != Sha1Hash{} ? second : first;
}

/// What lies behind the end of the package is zero.
void PackageReader::ReadAt(uint64_t offset, std::span<uint8_t> buffer) {
  // A read past the end leaves the stream failed, and seekg would then do nothing.
  file_.clear();
  file_.seekg(offset).read(reinterpret_cast<char*>(buffer.data()), buffer.size());
  std::ranges::fill(buffer.subspan(file_.gcount()), 0);
}

/// Hands over the data of `count` blocks, or less when the package ends before.
void PackageReader::ReadBlocks(uint32_t first, uint32_t count, bool consecutive, const Sink& sink) {
  const auto next = [&](uint32_t block) { return consecutive ? block + 1 : EntryOf(block).next; };

  // A chain that is longer than the package runs in a circle.
  uint32_t left = std::min<uint64_t>({count, fileSize_ / kPackageBlockSize, blocksLeft_});
  const uint32_t missing = count - left;
  for (uint32_t block = first; left && OffsetOf(block) < fileSize_;) {
    uint32_t last = block;
    // Joins blocks that also lie side by side in the package, to read them at once. Before each
    // multiple of 170 a table comes between, so 168 and 169 can be read together, while 170 starts
    // a new run.
    while (last + 1 - block < std::min(left, kBlocksPerRead) && (last + 1) % kBlocksPerTable &&
           next(last) == last + 1) {
      ++last;
    }
    const std::span data = std::span(buffer_).first((last + 1 - block) * kPackageBlockSize);
    ReadAt(OffsetOf(block), data);
    for (size_t at = 0; at < data.size(); at += kPackageBlockSize) {
      const uint32_t checked = block + at / kPackageBlockSize;
      if (Sha1Digest(data.subspan(at, kPackageBlockSize)) != EntryOf(checked).hash) ++failedBlocks_;
    }
    sink(data);
    left -= last + 1 - block;
    blocksLeft_ -= last + 1 - block;
    block = next(last);
  }
  // Blocks that were never reached count as failed too, whether a limit, the end of the package or
  // a broken link stopped the loop.
  failedBlocks_ += missing + left;
}

std::vector<PackageFile> PackageReader::ReadFileTable() {
  std::vector<FileEntry> table;
  ReadBlocks(header_.fileTableStart, header_.fileTableBlocks, false, [&](std::span<const uint8_t> data) {
    // A block holds 64 entries of 64 bytes, so none is split between two calls.
    const auto* entries = reinterpret_cast<const FileEntry*>(data.data());
    table.insert(table.end(), entries, entries + data.size() / sizeof(FileEntry));
  });
  std::vector<PackageFile> files;
  for (int i = 0; i < std::ssize(table); ++i) {
    const FileEntry& entry = table[i];
    const std::string path = PathOf(table, i);
    if (path.empty()) continue;
    files.push_back({.path = path,
                     .isDirectory = (entry.flags & FileEntry::kDirectory) != 0,
                     .isConsecutive = (entry.flags & FileEntry::kConsecutive) != 0,
                     .firstBlock = entry.firstBlock,
                     .size = entry.size});
  }
  return files;
}

std::error_code PackageReader::Extract(const PackageFile& file, const std::filesystem::path& path) {
  std::error_code problem;  // the first: what comes after it has others
  const auto check = [&problem](const std::ofstream& out) {
    // Streams don't tell the reason of a failure; errno may, and EIO stands in when it is 0.
    if (!out && !problem) problem.assign(errno ? errno : EIO, std::generic_category());
  };
  errno = 0;
  std::ofstream out(path, std::ios::binary);
  check(out);
  uint64_t written = 0;
  const uint32_t blocks = (uint64_t{file.size} + kPackageBlockSize - 1) / kPackageBlockSize;
  ReadBlocks(file.firstBlock, blocks, file.isConsecutive, [&](std::span<const uint8_t> data) {
    // The last block is cut to the file's size: of 4097 bytes, the second block gives 1.
    data = data.first(std::min<uint64_t>(data.size(), file.size - written));
    out.write(reinterpret_cast<const char*>(data.data()), data.size());
    check(out);
    written += data.size();
  });
  out.close();
  check(out);
  if (!problem && written < file.size) std::filesystem::resize_file(path, file.size, problem);
  return problem;
}

Extraction ExtractPackage(const std::filesystem::path& package, const std::filesystem::path& folder) {
  std::optional<PackageReader> reader = PackageReader::Open(package);
  if (!reader) return {.error = package.filename().string() + " is not an Xbox 360 package"};

  std::vector<PackageFile> files = reader->ReadFileTable();
  std::ranges::stable_partition(files, std::not_fn(IsTitleProgram));

  for (const PackageFile& file : files) {
    const std::filesystem::path path = folder / file.path;
    std::error_code problem;
    std::filesystem::create_directories(file.isDirectory ? path : path.parent_path(), problem);
    if (file.isDirectory) continue;  // where it is missing, its files tell
    if (!problem) problem = ExtractWhole(*reader, file, path);
    // The first failure ends the work. Files written before it stay; the program comes last, so
    // this run hasn't given it its name.
    if (problem) {
      return {.error = "cannot write " + path.string() + ": " + problem.message() +
                       "\n\nThe program needs a folder with room for the game, in which it may write.",
              .failedBlocks = reader->FailedBlocks()};
    }
  }
  return {.failedBlocks = reader->FailedBlocks()};
}

}  // namespace shell
