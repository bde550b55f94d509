/*
 * Hands out blocks of one guest memory region, first fit from the bottom or from the top. Two maps
 * describe the region: blocks_ holds the spans in use and gaps_ the free stretches, and together
 * they cover it without overlap. Alloc cuts a span out of a gap, and Free joins it with the gaps
 * beside it. Poisoning goes along with both, so that just the bytes asked for are open to access.
 */
#include "title/core/heap.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>

#include "runtime/guest/memory.h"
#include "runtime/guest/poison.h"

namespace title {
namespace {

constexpr uint32_t kRegionAlignment = 0x10000;
constexpr uint32_t kRoomBehind = 32;  // stays unused; the address sanitizer reports what is written there
constexpr int kFreshFill = 0xCD, kFreedFill = 0xDD;

uint64_t AlignUp(uint64_t value, uint32_t alignment) { return (value + alignment - 1) / alignment * alignment; }

/// Where in the gap a block of this span goes.
std::optional<uint32_t> Fit(uint64_t gap, uint64_t length, uint64_t span, uint32_t alignment, bool fromTop) {
  if (length < span) return {};
  // Rounding can push the start out of the gap, which the next line catches. With a gap at 0x1000
  // of length 0x100, span 0x60 and alignment 0x40, a block from the top moves from 0x10A0 down to
  // 0x1080.
  const uint64_t start = fromTop ? (gap + length - span) / alignment * alignment : AlignUp(gap, alignment);
  if (start < gap || start + span > gap + length) return {};
  return static_cast<uint32_t>(start);
}

}  // namespace

Heap::Heap(std::string name, uint32_t size, bool fills)
    : name_(std::move(name)),
      fills_(fills),
      size_(size),
      base_(guest::GuestAddress(guest::PhysicalMemory().Allocate(size, kRegionAlignment))) {
  if (!base_) throw std::bad_alloc();
  gaps_.emplace(base_, size_);
  guest::Poison(guest::HostPointer(base_), size_);
}

void* Heap::Alloc(size_t size, uint32_t alignment, bool fromTop) {
  // Also keeps sizes beyond 32 bits away from the casts below.
  if (size >= size_) return nullptr;
  // 40 bytes become 64 by rounding, then 96 with the room behind.
  const auto span = static_cast<uint32_t>(AlignUp(size, kAlignment)) + kRoomBehind;
  alignment = std::max(alignment, kAlignment);

  std::lock_guard lock(mutex_);
  const auto take = [&](auto gap, uint32_t start) {
    const auto [low, length] = *gap;
    gaps_.erase(gap);
    if (start > low) gaps_.emplace(low, start - low);
    if (start + span < low + length) gaps_.emplace(start + span, low + length - start - span);
    blocks_.emplace(start, Block{static_cast<uint32_t>(size), span, ++sequence_});
    void* block = guest::HostPointer(start);
    guest::Unpoison(block, size);
    if (fills_) std::memset(block, kFreshFill, size);
    return block;
  };
  const auto search = [&](auto gap, auto end) -> void* {
    for (; gap != end; ++gap) {
      if (const auto start = Fit(gap->first, gap->second, span, alignment, fromTop)) {
        // The iterator may be a reverse one, which erase doesn't accept, so the gap is looked up
        // again by its address. It is invalid after take, but the loop ends here.
        return take(gaps_.find(gap->first), *start);
      }
    }
    return nullptr;
  };
  return fromTop ? search(gaps_.rbegin(), gaps_.rend()) : search(gaps_.begin(), gaps_.end());
}

bool Heap::Free(void* block) {
  if (!Owns(block)) return false;
  std::lock_guard lock(mutex_);
  const auto found = blocks_.find(guest::GuestAddress(block));
  // An address inside a block isn't a key, so only the exact start frees it.
  if (found == blocks_.end()) return false;
  auto [start, freed] = *found;
  blocks_.erase(found);
  // Has to come before Poison, or the sanitizer would report this write.
  if (fills_) std::memset(block, kFreedFill, freed.size);
  guest::Poison(block, freed.size);

  uint32_t length = freed.span;
  auto next = gaps_.lower_bound(start);
  if (next != gaps_.end() && next->first == start + length) {
    length += next->second;
    next = gaps_.erase(next);
  }
  // When both neighbours are free, the next gap is already swallowed, and the previous one grows
  // over all three.
  if (next != gaps_.begin()) {
    const auto previous = std::prev(next);
    if (previous->first + previous->second == start) {
      previous->second += length;
      return true;
    }
  }
  gaps_.emplace_hint(next, start, length);
  return true;
}

bool Heap::Owns(const void* place) const {
  // Below base_ the unsigned difference wraps to a huge number, so one comparison checks both
  // ends.
  return guest::IsGuestMemory(place) && guest::GuestAddress(place) - base_ < size_;
}

uint32_t Heap::BlockSize(const void* block) const {
  if (!Owns(block)) return 0;
  std::lock_guard lock(mutex_);
  const auto found = blocks_.find(guest::GuestAddress(block));
  return found == blocks_.end() ? 0 : found->second.size;
}

HeapStats Heap::Stats() const {
  std::lock_guard lock(mutex_);
  HeapStats stats{.size = size_,
                  .blocksInUse = static_cast<uint32_t>(blocks_.size()),
                  .freeBlocks = static_cast<uint32_t>(gaps_.size())};
  for (const auto& [start, length] : gaps_) {
    stats.bytesFree += length;
    stats.largestFree = std::max(stats.largestFree, length);
  }
  // Includes the rounding and the room behind: a block of 40 bytes counts as 96 here, but as 40 in
  // BlockSize.
  stats.bytesInUse = size_ - stats.bytesFree;
  return stats;
}

std::string Heap::Dump() const {
  std::lock_guard lock(mutex_);
  std::string text = fmt::format("heap {}: 0x{:08X} to 0x{:08X}\n", name_, base_, base_ + size_);
  auto gap = gaps_.begin();
  // Goes on from where the last call stopped, which merges the two sorted maps into one list.
  const auto listGapsBelow = [&](uint32_t address) {
    for (; gap != gaps_.end() && gap->first < address; ++gap) {
      text += fmt::format("0x{:08X} free {:10}\n", gap->first, gap->second);
    }
  };
  for (const auto& [start, block] : blocks_) {
    listGapsBelow(start);
    text += fmt::format("0x{:08X} used {:10} #{}\n", start, block.size, block.sequence);
  }
  listGapsBelow(base_ + size_);
  return text;
}

}  // namespace title
