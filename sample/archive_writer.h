// Makes archives.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/guest/number.h"

namespace sample {

// `stored` holds the bytes as they go into the archive; `unpackedSize` is written only for "FArC".
struct ArchiveMember {
  std::string name, stored;
  uint32_t unpackedSize = 0;
};

/// `magic` is "FArc", or "FArC" when members may be packed.
inline std::string MakeArchive(const char* magic, const std::vector<ArchiveMember>& members) {
  const bool mayBePacked = std::string_view(magic) == "FArC";
  const auto number = [](uint32_t value) {
    const guest::u32 big = value;
    return std::string(reinterpret_cast<const char*>(&big), sizeof big);
  };
  // Counts what comes behind the length itself: the 16, then for each member its name, a zero byte
  // and two or three numbers, thus 1 + 8 or 1 + 12.
  uint32_t length = 4;
  for (const ArchiveMember& member : members)
    length += static_cast<uint32_t>(member.name.size()) + (mayBePacked ? 13 : 9);
  std::string table, data;
  for (const ArchiveMember& member : members) {
    // Offsets count from the magic: a single member "a" in an "FArc" makes a length of 14, so its
    // data starts at 22.
    table += member.name + '\0' + number(static_cast<uint32_t>(8 + length + data.size())) +
             number(static_cast<uint32_t>(member.stored.size()));
    if (mayBePacked) table += number(member.unpackedSize);
    data += member.stored;
  }
  return magic + number(length) + number(16) + table + data;
}

}  // namespace sample
