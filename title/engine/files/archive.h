// Archives: files that hold named members, some of them packed.
#pragma once

#include <cstdint>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/files/loaded_file.h"

namespace title {

/// The members of one archive, by their order in it. The archive has to stay in memory as long as members are read.
class Archive {
 public:
  /// False, without a member left, when it isn't an archive or is damaged.
  bool Parse(LoadedFile& file);
  void Clear() { entries_.clear(); }

  /// The first member of this name, in capitals or not; -1 when there is none.
  int32_t FindIndex(std::string_view name) const;
  /// As it lies in the archive. These are null or 0 when there is no such member.
  const void* EntryData(int32_t index) const;
  uint32_t EntrySize(int32_t index) const;
  /// 0 for a member that isn't packed.
  uint32_t EntryUnpackedSize(int32_t index) const;

  /// Copies or unpacks a member. The destination has room for its unpacked size, or its size when it isn't packed.
  bool Extract(void* destination, int32_t index) const;

 private:
  struct Entry {
    String name;
    std::span<const uint8_t> stored;
    uint32_t unpackedSize;
  };

  const Entry* Find(int32_t index) const;

  Vector<Entry> entries_;
};

}  // namespace title
