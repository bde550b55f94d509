// Makes archives.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/guest/number.h"

namespace sample {

// `stored` goes into the archive just as it is: nothing is packed here. `unpackedSize` is written
// only for "FArC".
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
  // Counts the alignment word and, for each member, the name, its closing zero and two or three
  // words: 9 or 13 bytes besides the name.
  uint32_t length = 4;
  for (const ArchiveMember& member : members)
    length += static_cast<uint32_t>(member.name.size()) + (mayBePacked ? 13 : 9);
  constexpr uint32_t kAlignment = 16;
  std::string archive = magic + number(length) + number(kAlignment);
  std::string data;
  // The magic and the length word, 8 bytes, are not part of the length. One "FArc" member named
  // "a.bin" gives length 4 + 5 + 9 = 18, so the table ends at 26 and the data begins at 32.
  const size_t tableEnd = 8 + length;
  for (const ArchiveMember& member : members) {
    const size_t place = (tableEnd + data.size() + kAlignment - 1) / kAlignment * kAlignment;
    archive +=
        member.name + '\0' + number(static_cast<uint32_t>(place)) + number(static_cast<uint32_t>(member.stored.size()));
    if (mayBePacked) archive += number(member.unpackedSize);
    if (member.stored.empty()) continue;  // without padding: the last one's place may be behind the end
    data.resize(place - tableEnd);
    data += member.stored;
  }
  return archive + data;
}

}  // namespace sample
