/*
 * Turns a folder into one package: a header, a table of the files, then their data, cut into
 * blocks with hash tables between them. ListFolder sets the order, MakeFileTable works out in
 * advance where the blocks of each file will lie, and BlockWriter numbers the blocks as it writes
 * them. The two agree because WritePackage gives both the same list and the same option, and
 * writes the file table before any data.
 */
#include "sample/writers/package_writer.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace sample {
namespace {

using shell::FileEntry, shell::HashTable, shell::kBlocksPerTable, shell::kPackageBlockSize;

// The largest number that 24 bits hold, so Big keeps it whole.
constexpr uint32_t kNoBlock = 0xFFFFFF;

// File entries take the low byte first, hash entries the high byte: 0x012345 becomes 45 23 01 here
// and 01 23 45 in Big.
shell::LittleUint24 Little(uint32_t value) { return {uint8_t(value), uint8_t(value >> 8), uint8_t(value >> 16)}; }
shell::BigUint24 Big(uint32_t value) { return {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)}; }

uint32_t BlockCount(size_t size) { return (size + kPackageBlockSize - 1) / kPackageBlockSize; }

template <class T>
void Write(std::ostream& out, const T& record) {
  out.write(reinterpret_cast<const char*>(&record), sizeof record);
}

/// Writes data blocks one after the other, with the hash tables between them.
class BlockWriter {
 public:
  BlockWriter(std::ostream& out, int tableCopies) : out_(out), tableCopies_(tableCopies) {}

  void AddFile(std::string data, bool consecutive) {
    const uint32_t first = blockCount_, count = BlockCount(data.size());
    // Zeros fill the last block, so that its hash covers a whole block and the next file begins on
    // a new one.
    data.resize(count * kPackageBlockSize);
    for (uint32_t i = 0; i < count; ++i) {
      // Backwards, three parts from block 10 on go out as part 2 in block 10 with no successor,
      // part 1 in block 11 with next 10, and part 0 in block 12 with next 11.
      const uint32_t part = consecutive ? i : count - 1 - i;
      const bool isLast = part == count - 1;
      Add(std::string_view(data).substr(part * kPackageBlockSize, kPackageBlockSize),
          isLast ? kNoBlock : first + i + (consecutive ? 1 : -1));
    }
  }

  // Writes the last group, which may have fewer blocks than its table has entries. Nothing is left
  // when the count came out even.
  void Finish() {
    if (!blocks_.empty()) WriteGroup();
  }

 private:
  void Add(std::string_view block, uint32_t next) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(block.data());
    table_.entries[blockCount_ % kBlocksPerTable] = {shell::Sha1Digest({bytes, block.size()}), 0x80, Big(next)};
    // The blocks wait in memory, because their table stands before them in the file and lacks
    // hashes until the last one is in.
    blocks_ += block;
    if (++blockCount_ % kBlocksPerTable == 0) WriteGroup();
  }

  /// The blocks of one hash table. The tables of tables have their room, but nobody reads them.
  void WriteGroup() {
    // Group 0 has no extra table before it, group 1 has one, and group kBlocksPerTable has two,
    // each times tableCopies_.
    const bool startsUpperTable = group_ == 1 || (group_ && group_ % kBlocksPerTable == 0);
    const bool startsTopTable = group_ == kBlocksPerTable;
    for (int i = 0; i < tableCopies_ * (startsUpperTable + startsTopTable); ++i) Write(out_, HashTable{});
    for (int i = 0; i < tableCopies_; ++i) Write(out_, table_);
    out_ << blocks_;
    table_ = {};
    blocks_.clear();
    ++group_;
  }

  std::ostream& out_;
  const int tableCopies_;
  // Counts data blocks without the tables, as the block numbers in the entries do.
  uint32_t blockCount_ = 0;
  uint32_t group_ = 0;
  HashTable table_{};
  std::string blocks_;
};

std::vector<std::filesystem::path> ListFolder(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> paths;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) paths.push_back(entry.path());
  // A folder sorts before what is in it, which MakeFileTable needs to find the parent's place.
  std::ranges::sort(paths);
  return paths;
}

/// The table of these files, whose data follows it block after block.
std::vector<FileEntry> MakeFileTable(const std::vector<std::filesystem::path>& paths, bool consecutive) {
  std::vector<FileEntry> table;
  std::map<std::filesystem::path, int16_t> places;
  uint32_t nextBlock = BlockCount(paths.size() * sizeof(FileEntry));
  for (const std::filesystem::path& path : paths) {
    const std::string name = path.filename();
    FileEntry entry{};
    if (name.size() > sizeof entry.name) throw std::runtime_error("the name is too long: " + path.string());
    name.copy(entry.name, sizeof entry.name);
    // A name that fills its field has no zero behind it, so its length is kept here, beside the
    // flags.
    entry.flags = name.size();
    const auto parent = places.find(path.parent_path());
    entry.parent = parent == places.end() ? -1 : parent->second;
    if (std::filesystem::is_directory(path)) {
      entry.flags |= FileEntry::kDirectory;
      places[path] = table.size();
    } else {
      entry.size = std::filesystem::file_size(path);
      const uint32_t blocks = BlockCount(entry.size);
      entry.flags |= consecutive ? FileEntry::kConsecutive : 0;
      // A backward file starts at its highest block. An empty one has no last block to point to,
      // so it takes nextBlock as it is.
      entry.firstBlock = Little(consecutive || !blocks ? nextBlock : nextBlock + blocks - 1);
      nextBlock += blocks;
    }
    table.push_back(entry);
  }
  return table;
}

}  // namespace

void WritePackage(const std::filesystem::path& folder, const std::filesystem::path& package,
                  const PackageOptions& options) {
  const std::vector<std::filesystem::path> paths = ListFolder(folder);
  const std::vector<FileEntry> table = MakeFileTable(paths, options.consecutive);

  shell::PackageHeader header{.magic = {'L', 'I', 'V', 'E'},
                              .size = sizeof(shell::PackageHeader),
                              .contentType = options.contentType,
                              .titleId = options.titleId,
                              .singleTables = options.singleTables};
  const std::string_view tableData(reinterpret_cast<const char*>(table.data()), table.size() * sizeof(FileEntry));
  header.fileTableBlocks = BlockCount(tableData.size());
  std::ofstream out(package, std::ios::binary);
  Write(out, header);
  out.seekp(BlockCount(sizeof header) * kPackageBlockSize);

  BlockWriter writer(out, options.singleTables ? 1 : 2);
  writer.AddFile(std::string(tableData), true);
  for (const std::filesystem::path& path : paths) {
    if (std::filesystem::is_directory(path)) continue;
    std::string data(std::filesystem::file_size(path), '\0');
    if (!std::ifstream(path, std::ios::binary).read(data.data(), data.size())) {
      throw std::runtime_error("cannot read " + path.string());
    }
    writer.AddFile(std::move(data), options.consecutive);
  }
  writer.Finish();
  // A stream stays failed, so this also catches a package that couldn't be opened.
  if (!out.flush()) throw std::runtime_error("cannot write " + package.string());
}

}  // namespace sample
