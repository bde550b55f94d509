/*
 * Checks data blocks once they are loaded and looks up their entries. DataBlockFixUp has to accept
 * a block first: the lookups follow its pointers and counts without checking them against the
 * file. A block is either an index, with a run of entries for each first character, or a hash
 * table; IsHashed tells which, and both DataBlockFind and DataBlockEntries branch on it. DataFile
 * runs the fix-up as a step of its load.
 */
#include "title/engine/files/data_block.h"

#include <algorithm>
#include <cstring>
#include <span>

#include "title/engine/files/loaded_file.h"

namespace title {
namespace {

constexpr uint32_t kMagic = 0x44484244;  // "DHBD"
constexpr char kFirstIndexed = '0';

struct DataBlockRun {
  s32 count;
  Ptr<DataBlockEntry> first;

  std::span<const DataBlockEntry> Entries() const { return {first.get(), static_cast<size_t>(std::max(+count, 0))}; }
};

/// Entries with the same first character follow each other.
struct DataBlockIndex {
  // From '0' to '~', so 'a' is run 97 - 48 = 49.
  DataBlockRun byCharacter[79];
  DataBlockRun all;
};
static_assert(sizeof(DataBlockIndex) == 640);

bool HasHeader(const DataBlock& block) { return block.magic == kMagic; }
bool IsHashed(const DataBlock& block) {
  return HasHeader(block) && block.kind != static_cast<uint32_t>(DataBlockKind::Index);
}

const DataBlockIndex& IndexOf(const DataBlock& block) {
  return *static_cast<const DataBlockIndex*>(HasHeader(block) ? block.table.get() : &block);
}

uint32_t Hash(DataBlockKind kind, const char* name) {
  uint32_t hash = 0;
  for (; *name; ++name) {
    const auto character = static_cast<uint8_t>(*name);
    // "ab" gives 97 + 98 = 195 by sum and 97 * 31 + 98 = 3105 by 31, which is kept to 24 bits at
    // each step.
    hash = kind == DataBlockKind::HashBySum ? hash + character : (hash * 31 + character) & 0xFFFFFF;
  }
  return hash;
}

int32_t FindHashed(const DataBlock& block, const char* name) {
  const auto kind = static_cast<DataBlockKind>(+block.kind);
  if (kind != DataBlockKind::HashBySum && kind != DataBlockKind::HashBy31) return -1;
  const std::span<const DataBlockEntry> buckets = DataBlockEntries(block);
  if (buckets.empty()) return -1;

  const uint64_t home = Hash(kind, name) % buckets.size();
  // Away from home by the squares of whole numbers first, then bucket by bucket.
  const uint64_t squares = std::max<uint64_t>(buckets.size() / 2, 1);
  // With 7 buckets the distances are 0, 1, 4, then 5, 6, 7 and on. The second part alone passes
  // every bucket once, so the search ends in a full table as well.
  uint64_t distance = 0;
  for (uint64_t probe = 0; probe < squares + buckets.size(); ++probe) {
    distance = probe < squares ? probe * probe : distance + 1;
    const DataBlockEntry& entry = buckets[(home + distance) % buckets.size()];
    // The name would have been put here, so an empty bucket ends the search.
    if (!entry.name) return -1;
    if (std::strcmp(entry.name, name) == 0) return static_cast<int32_t>(+entry.value);
  }
  return -1;
}

void ConvertIndex(LoadedFile& file, Ptr<DataBlockIndex> reference) {
  file.Require(reference);
  const DataBlockIndex* index = file.Follow(reference);
  if (!index) return;
  const std::span<DataBlockEntry> entries = file.Follow(index->all.first, index->all.count);
  // The lookup compares each name it meets, so none may be null.
  for (const DataBlockEntry& entry : entries) file.Require(entry.name);
  for (const DataBlockRun& run : index->byCharacter) {
    file.Require(run.count <= 0 || (run.first && run.count <= entries.data() + entries.size() - run.first));
  }
}

}  // namespace

bool DataBlockFixUp(LoadedFile& file) {
  if (!file.StartsWith(kMagic)) {
    ConvertIndex(file, file.Start<DataBlockIndex>());
    return file.Intact();
  }
  const DataBlock& block = file.Header<DataBlock>();
  if (IsHashed(block)) {
    // Names may be null here, as that marks empty buckets.
    file.Follow(file.As<DataBlockEntry>(block.table), block.bucketCount);
  } else {
    ConvertIndex(file, file.As<DataBlockIndex>(block.table));
  }
  return file.Intact();
}

std::span<const DataBlockEntry> DataBlockEntries(const DataBlock& block) {
  if (!IsHashed(block)) return IndexOf(block).all.Entries();
  return {static_cast<const DataBlockEntry*>(block.table.get()), block.bucketCount};
}

// A stored -1 looks the same as a missing name.
int32_t DataBlockFind(const DataBlock* block, const char* name) {
  if (!block || !name) return -1;
  if (IsHashed(*block)) return FindHashed(*block, name);
  // An empty name and bytes from 0x80, negative as signed, fall below 0. 0x7F gives 79, one behind
  // the last run, and is sought among all entries.
  const int character = static_cast<signed char>(*name) - kFirstIndexed;
  if (character < 0) return -1;
  const DataBlockIndex& index = IndexOf(*block);
  const DataBlockRun& run = character < std::ssize(index.byCharacter) ? index.byCharacter[character] : index.all;
  for (const DataBlockEntry& entry : run.Entries()) {
    if (std::strcmp(entry.name, name) == 0) return static_cast<int32_t>(+entry.value);
  }
  return -1;
}

const char* DataBlockNameOf(const DataBlock* block, int32_t value) {
  if (!block) return nullptr;
  for (const DataBlockEntry& entry : DataBlockEntries(*block)) {
    // The stored values are unsigned, so -5 is compared as 0xFFFFFFFB.
    if (entry.name && entry.value == static_cast<uint32_t>(value)) return entry.name;
  }
  return nullptr;
}

void DataFile::Load(std::string_view name) {
  // Drops the request of an earlier load.
  request_.emplace();
  request_->Load(name, kHeapMain,
                 [](LoadedFile& file) { return DataBlockFixUp(file) ? LoadStep::Done : LoadStep::Damaged; });
}

const DataBlock* DataFile::GetBlock() const {
  return request_ ? static_cast<DataBlock*>(request_->GetData()) : nullptr;
}

}  // namespace title
