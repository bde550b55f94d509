/*
 * Reads an archive's table once, then gives its members out by index. Parse checks each member's
 * range against the file and keeps views into its bytes, not copies, so the later calls need no
 * range checks of their own but depend on those bytes staying in place. FindIndex turns a name
 * into an index; the other readers pass theirs through Find, which makes null of a bad one, so a
 * -1 can be handed straight on.
 */
#include "title/engine/files/archive.h"

#include <strings.h>
#include <zlib.h>

#include <algorithm>
#include <cstring>

#include "title/engine/files/inflate.h"

namespace title {
namespace {

constexpr uint32_t kPlainMagic = 0x46417263;   // "FArc"
constexpr uint32_t kPackedMagic = 0x46417243;  // "FArC": members may be packed
constexpr size_t kMaxName = 127;
constexpr uint32_t kMaxRatio = 1032;  // to which gzip can pack

struct ArchiveHeader {
  u32 magic;
  u32 length;  ///< of what follows
  u32 alignment;
};

/// Follows its name, at any address.
struct MemberNumbers {
  u32 offset, size, unpackedSize;  ///< the last one only where members may be packed
};

}  // namespace

bool Archive::Parse(LoadedFile& file) {
  Clear();
  file.SetBigEndian();
  const std::span<const uint8_t> bytes = file.Bytes();
  ArchiveHeader header{};
  // A shorter file leaves the magic at 0, which is refused below.
  if (bytes.size() >= sizeof header) std::memcpy(&header, bytes.data(), sizeof header);
  const bool mayBePacked = header.magic == kPackedMagic;
  // The length counts from the alignment field at 8, so a length of 20 ends the table at 28.
  const size_t tableEnd = offsetof(ArchiveHeader, alignment) + size_t{header.length};
  file.Require((mayBePacked || header.magic == kPlainMagic) && tableEnd <= bytes.size());
  if (!file.Intact()) return false;

  const size_t numbersSize = mayBePacked ? sizeof(MemberNumbers) : offsetof(MemberNumbers, unpackedSize);
  for (size_t place = sizeof header; place < tableEnd;) {
    const char* name = reinterpret_cast<const char*>(&bytes[place]);
    // A name without its end in the table puts the numbers behind the table, and the loop stops.
    const size_t nameLength = strnlen(name, tableEnd - place);
    const size_t numbers = place + nameLength + 1;
    place = numbers + numbersSize;
    if (place > tableEnd) break;  // padding
    MemberNumbers member{};
    std::memcpy(&member, &bytes[numbers], numbersSize);
    // Subtracts rather than adds, since offset + size could wrap in 32 bits.
    const bool isInside = member.offset <= bytes.size() && member.size <= bytes.size() - member.offset;
    // The place of an empty member may be that of one behind the last.
    if (nameLength > kMaxName || (member.size && !isInside) || member.unpackedSize / kMaxRatio > member.size) {
      // Ten stored bytes may claim up to 11351 unpacked ones; 11352 / 1032 is 11 and refused.
      file.Require(false);
      break;
    }
    // An empty member gets an empty view at the file's start, so its data still isn't null.
    const auto stored = member.size ? bytes.subspan(member.offset, member.size) : bytes.first(0);
    entries_.push_back({String(name, nameLength), stored, member.unpackedSize});
  }
  if (file.Intact()) return true;
  Clear();
  return false;
}

int32_t Archive::FindIndex(std::string_view name) const {
  const auto isIt = [&](const Entry& entry) {
    return entry.name.size() == name.size() && strncasecmp(entry.name.data(), name.data(), name.size()) == 0;
  };
  const auto found = std::find_if(entries_.begin(), entries_.end(), isIt);
  return found == entries_.end() ? -1 : static_cast<int32_t>(found - entries_.begin());
}

const Archive::Entry* Archive::Find(int32_t index) const {
  return index >= 0 && static_cast<size_t>(index) < entries_.size() ? &entries_[index] : nullptr;
}

const void* Archive::EntryData(int32_t index) const {
  const Entry* entry = Find(index);
  return entry ? entry->stored.data() : nullptr;
}

uint32_t Archive::EntrySize(int32_t index) const {
  const Entry* entry = Find(index);
  return entry ? static_cast<uint32_t>(entry->stored.size()) : 0;
}

uint32_t Archive::EntryUnpackedSize(int32_t index) const {
  const Entry* entry = Find(index);
  return entry ? entry->unpackedSize : 0;
}

bool Archive::Extract(void* destination, int32_t index) const {
  const Entry* entry = Find(index);
  if (!destination || !entry || entry->stored.empty()) return false;
  // Members of a plain archive kept a 0 here, so they are copied.
  if (entry->unpackedSize) {
    return InflateMember({static_cast<uint8_t*>(destination), entry->unpackedSize}, entry->stored) == Z_OK;
  }
  std::memcpy(destination, entry->stored.data(), entry->stored.size());
  return true;
}

}  // namespace title
