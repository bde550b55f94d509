// Data blocks: files that map names to 32-bit values.
#pragma once

#include <optional>
#include <span>

#include "title/engine/core/guest.h"
#include "title/engine/files/file_loader.h"

namespace title {

struct DataBlockEntry {
  Ptr<const char> name;
  u32 value;
};

enum class DataBlockKind : uint32_t {
  Index,      ///< names in the order of their first characters, with an index of these
  HashBySum,  ///< a hash table with open addressing
  HashBy31,
};

/// A block without this header starts with its index.
struct DataBlock {
  u32 magic;
  u32 kind;  ///< DataBlockKind
  u32 reserved8;
  Ptr<void> table;  ///< DataBlockIndex, or the buckets
  u32 bucketCount;
  u32 reserved20[3];
};
static_assert(sizeof(DataBlock) == 32);

/// Turns a loaded file into a block; false when it is damaged.
bool DataBlockFixUp(LoadedFile& file);

/// Those without a name are empty.
std::span<const DataBlockEntry> DataBlockEntries(const DataBlock& block);
/// The value under this name; -1 when there is none. Case matters.
int32_t DataBlockFind(const DataBlock* block, const char* name);
/// The first name with this value, or null. The engine offers it, but this game only looks for values.
const char* DataBlockNameOf(const DataBlock* block, int32_t value);

/// A block that comes from a file.
class DataFile {
 public:
  void Load(std::string_view name);
  bool IsLoading() const { return request_ && request_->IsBusy(); }
  /// Null while it isn't loaded.
  const DataBlock* GetBlock() const;
  void Free() { request_.reset(); }

 private:
  std::optional<FileRequest> request_;
};

}  // namespace title
