/*
 * Keeps a record of which bytes were converted as what, so that none are converted twice and
 * references can be checked at the end. Claim reserves a stretch in claims_ before its records are
 * converted, ClaimListEnd does so for the end of a list, and Intact compares the references and
 * links noted on the way with claims_ and empty_. The first problem stays in damage_; from then on
 * claims fail and lists end, so a converter runs out by itself.
 */
#include "title/engine/files/loaded_file.h"

#include <cstring>

#include "runtime/app/log.h"

namespace title {

LoadedFile::LoadedFile(std::string_view name, void* data, uint32_t size)
    : name_(name), begin_(GuestAddress(data)), end_(begin_ + size), base_(begin_) {}

bool LoadedFile::StartsWith(uint32_t number) const {
  if (end_ - begin_ < sizeof number) return false;
  const u32 first = *Start<u32>();
  // A u32 reads as big-endian, so bytes 7 0 0 0 give 0x07000000 and are swapped to 7 for a
  // little-endian file.
  return (isBigEndian_ ? +first : SwapBytes(+first)) == number;
}

std::span<const uint8_t> LoadedFile::BytesFrom(Ptr<const void> place) {
  const uint32_t address = place.Address();
  if (address >= begin_ && address <= end_) return Bytes().subspan(address - begin_);
  Refuse("bytes don't lie in the file", address);
  return {};
}

bool LoadedFile::Claim(uint32_t address, int64_t count, uint32_t recordSize, Kind kind) {
  if (!damage_.empty()) return false;
  if (count <= 0) {
    // Remembered so that a reference to an array of no records still passes in Intact.
    empty_.emplace(address, kind);
    return false;
  }
  if (!address) {
    Refuse("records are counted that aren't there", begin_);
    return false;
  }
  // Divides instead of multiplying, which a huge count could overflow: 100 bytes left take at most
  // 12 records of 8.
  if (address < begin_ || address > end_ || count > (end_ - address) / recordSize) {
    Refuse("records don't fit into the file", address);
    return false;
  }
  const uint32_t end = address + static_cast<uint32_t>(count) * recordSize;
  const auto next = claims_.upper_bound(address);
  const auto previous = next == claims_.begin() ? claims_.end() : std::prev(next);
  // Claims don't overlap each other, so the neighbours on both sides are enough to look at.
  if ((next != claims_.end() && next->first < end) || (previous != claims_.end() && previous->second.end > address)) {
    Refuse("two records overlap", address);
    return false;
  }
  // Records of one kind in a row share a range, which keeps their boundaries at multiples of
  // recordSize.
  if (previous != claims_.end() && previous->second.end == address && previous->second.kind == kind) {
    previous->second.end = end;
  } else {
    claims_.emplace_hint(next, address, Range{end, recordSize, kind});
  }
  return true;
}

bool LoadedFile::ClaimListEnd(uint32_t address, uint32_t size, ListEnd end, Kind endKind, Kind kind) {
  // True also on damage, to end the loop in FollowMixedList.
  if (!damage_.empty()) return true;
  if (address < begin_ || address > end_ || size > end_ - address) {
    Refuse("a list has no end", address);
    return true;
  }
  const auto* bytes = static_cast<const uint8_t*>(HostPointer(address));
  if (std::any_of(bytes, bytes + size, [&](uint8_t byte) { return byte != static_cast<uint8_t>(end); })) return false;
  const auto known = empty_.lower_bound({address, nullptr});
  if (known == empty_.end() || known->first != address) Claim(address, 1, size, endKind);  // lists may share an end
  empty_.emplace(address, kind);
  return true;
}

std::map<uint32_t, LoadedFile::Range>::const_iterator LoadedFile::FindClaim(uint32_t address) const {
  const auto next = claims_.upper_bound(address);
  if (next == claims_.begin()) return claims_.end();
  const auto claim = std::prev(next);
  return address < claim->second.end ? claim : claims_.end();
}

bool LoadedFile::LeadsToRecord(uint32_t address, Kind kind) const {
  const auto claim = FindClaim(address);
  // In a range from 100 with records of 12, 124 is a beginning and 130 isn't.
  return claim != claims_.end() && claim->second.kind == kind &&
         (address - claim->first) % claim->second.recordSize == 0;
}

bool LoadedFile::LeadsToText(uint32_t address) const {
  if (address < begin_ || address > end_ || FindClaim(address) != claims_.end()) return false;
  const auto next = claims_.upper_bound(address);
  // The text's zero has to come before the next converted record.
  const uint32_t limit = next == claims_.end() ? end_ : next->first;
  return std::memchr(HostPointer(address), 0, limit - address) != nullptr;
}

void LoadedFile::Refuse(const char* reason, uint32_t address) {
  if (damage_.empty()) damage_ = fmt::format("{} (at {})", reason, static_cast<int64_t>(address) - begin_);
}

bool LoadedFile::Intact() {
  for (const Reference& reference : references_) {
    if (!damage_.empty()) break;
    const uint32_t target = *Ptr<u32>::At(reference.place);
    if (!target) continue;  // the converter has cleared it
    const bool leadsToIt = reference.kind == &kKindOf<char>
                               ? LeadsToText(target)
                               : LeadsToRecord(target, reference.kind) || LeadsToEmptyList(target, reference.kind);
    if (!leadsToIt) Refuse("a reference leads to nothing of its kind", reference.place);
  }
  // Links wait until here because their record may be converted after Link was called.
  for (const auto& [target, kind] : links_) {
    if (damage_.empty() && !LeadsToRecord(target, kind)) Refuse("a link leads to no record", target);
  }
  if (damage_.empty()) return true;
  if (!name_.empty()) rex::Log("files").error("{} is damaged: {}", name_, damage_);
  return false;
}

}  // namespace title
