/*
 * Allocates blocks from one stretch of guest memory, with a header before each block and free
 * blocks sorted by size into bins. Two levels of bit masks, levels_ and bins_, tell which bins
 * hold anything, so Allocate finds a candidate without walking the heap. It cuts what it doesn't
 * need off the block and links the remainders again; Free joins a block with free neighbours, so
 * no two free blocks lie side by side. A block must leave its bin before its span changes, because
 * the span tells which bin it is in.
 */
#include "runtime/guest/heap.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstdlib>

#include "runtime/guest/memory.h"
#include "runtime/guest/poison.h"

namespace guest {
namespace {

#if defined(__SANITIZE_ADDRESS__)
constexpr uint32_t kGuard = 16;  // stays poisoned behind each block
#else
constexpr uint32_t kGuard = 0;
#endif
// Shares the word with the span, whose lowest bit is zero because spans are multiples of
// kAlignment.
constexpr uint32_t kUsed = 1;

uintptr_t AlignUp(uintptr_t value, uintptr_t alignment) { return (value + alignment - 1) & ~(alignment - 1); }
uintptr_t AlignDown(uintptr_t value, uintptr_t alignment) { return value & ~(alignment - 1); }

}  // namespace

/// Stands right before each block's data, which is aligned. The spans, multiples of kAlignment, lead from block to
/// block both ways; the last header closes the heap.
struct Heap::Header {
  uint32_t mark;          ///< the span, header included, and kUsed
  uint32_t previousSpan;  ///< 0: there is no block before
  union {
    uint32_t size;
    uint32_t next;  ///< free blocks of the same bin
  };
  uint32_t previous;  ///< of a free block

  static Header* At(uint32_t address) { return address ? static_cast<Header*>(HostPointer(address)) : nullptr; }
  static Header* FirstIn(void* heap) {
    return Of(reinterpret_cast<void*>(AlignUp(reinterpret_cast<uintptr_t>(heap) + sizeof(Header), kAlignment)));
  }
  static Header* Of(const void* data) { return static_cast<Header*>(const_cast<void*>(data)) - 1; }

  uint32_t Span() const { return mark & ~kUsed; }
  bool Used() const { return mark & kUsed; }
  void* Data() { return this + 1; }
  Header* Step(int32_t span) { return reinterpret_cast<Header*>(reinterpret_cast<char*>(this) + span); }
  Header* After() { return Step(static_cast<int32_t>(Span())); }
  Header* Before() { return previousSpan ? Step(-static_cast<int32_t>(previousSpan)) : nullptr; }
};

namespace {

constexpr uint32_t kHeader = 16;

/// Where a block of `span` bytes starts in the free range [begin, end); 0 when it doesn't fit.
uintptr_t Place(uintptr_t begin, uintptr_t end, uint32_t span, uint32_t alignment, Heap::End from) {
  if (end - begin < span) return 0;
  if (from == Heap::End::Low) {
    // It is the data behind the header that must be aligned: from 0x1000 with alignment 0x100 the
    // data goes to 0x1100 and the block starts at 0x10F0. The bytes before it become a free block
    // of their own.
    const uintptr_t place = AlignUp(begin + kHeader, alignment) - kHeader;
    return place + span <= end ? place : 0;
  }
  const uintptr_t place = AlignDown(end - span + kHeader, alignment) - kHeader;
  return place >= begin ? place : 0;
}

}  // namespace

Heap::Heap(void* start, uint32_t size) : start_(start), size_(size) {
  static_assert(sizeof(Header) == kHeader);
  Header* block = Header::FirstIn(start);
  // Leaves space behind the one big free block for the closing header, which has span 0 and counts
  // as used. That way Free never joins past the end and ForEach knows where to stop.
  const uintptr_t room = reinterpret_cast<uintptr_t>(start) + size - reinterpret_cast<uintptr_t>(block) - kHeader;
  const auto span = static_cast<uint32_t>(AlignDown(room, kAlignment));
  *block = {span, 0, {0}, 0};
  *block->After() = {kUsed, span, {0}, 0};
  Poison(block->Data(), span - kHeader);
  Link(block);
}

// Whoever gets this memory next must be able to touch all of it.
Heap::~Heap() { Unpoison(start_, size_); }

uint32_t Heap::BinOf(uint32_t span) {
  constexpr uint32_t kExact = kBinsOfLevel * kAlignment;  // below, each bin holds one size
  if (span < kExact) return span / kAlignment;
  const int width = std::bit_width(span);
  // Larger spans share a bin when their top six bits agree: 0x11000 to 0x117FF all give 34 when
  // shifted right by 11. Such a bin may hold blocks smaller than the span that was asked for, so
  // Allocate tests each one.
  return (width - std::bit_width(kExact) + 1) * kBinsOfLevel + (span >> (width - 6)) % kBinsOfLevel;
}

uint32_t Heap::NextBin(uint32_t from) const {
  uint32_t level = from / kBinsOfLevel;
  if (level < kLevels) {
    // The shift drops the bins below `from`: with bins 3 and 9 filled and `from` 5, bit 4 is the
    // lowest left, and 5 + 4 is 9.
    if (const uint32_t bins = bins_[level] >> from % kBinsOfLevel) return from + std::countr_zero(bins);
    if (const uint32_t levels = levels_ >> (level + 1)) {
      level += 1 + std::countr_zero(levels);
      return level * kBinsOfLevel + std::countr_zero(bins_[level]);
    }
  }
  // One past the last bin means that nothing was found. Allocate may also pass this number in,
  // which the check of the level catches.
  return kLevels * kBinsOfLevel;
}

void Heap::Link(Header* block) {
  const uint32_t bin = BinOf(block->Span());
  Header* next = first_[bin];
  block->next = GuestAddress(next);
  block->previous = 0;
  if (next) next->previous = GuestAddress(block);
  first_[bin] = block;
  bins_[bin / kBinsOfLevel] |= 1u << bin % kBinsOfLevel;
  levels_ |= 1u << bin / kBinsOfLevel;
}

void Heap::Unlink(Header* block) {
  Header* next = Header::At(block->next);
  if (next) next->previous = block->previous;
  if (Header* previous = Header::At(block->previous)) {
    previous->next = block->next;
    // A block with a predecessor wasn't the first, so its bin still holds something and the masks
    // stay as they are.
    return;
  }
  const uint32_t bin = BinOf(block->Span());
  first_[bin] = next;
  if (next) return;
  uint32_t& bins = bins_[bin / kBinsOfLevel];
  bins &= ~(1u << bin % kBinsOfLevel);
  if (!bins) levels_ &= ~(1u << bin / kBinsOfLevel);
}

/// Cuts a free block in two; neither is in a bin afterwards.
void Heap::Split(Header* block, uint32_t span) {
  const uint32_t rest = block->Span() - span;
  Header* second = block->Step(static_cast<int32_t>(span));
  // The new header falls into what was poisoned free space.
  Unpoison(second, sizeof *second);
  block->mark = span;
  *second = {rest, span, {0}, 0};
  second->After()->previousSpan = rest;
}

/// Adds the block behind, which is free and in no bin, to this one.
void Heap::Join(Header* block) {
  Header* second = block->After();
  // The span must grow first, as After() then leads to the block beyond the joined one, which has
  // to learn the new size.
  block->mark += second->Span();
  block->After()->previousSpan = block->Span();
  Poison(second, sizeof *second);
}

void* Heap::Allocate(uint32_t size, uint32_t alignment, End end) {
  // Stops huge sizes before the sum below, where 0xFFFFFFF8 + 16 would wrap to 8 and pass for a
  // tiny block.
  if (size >= size_) return nullptr;
  const auto span = static_cast<uint32_t>(AlignUp(size + kHeader + kGuard, kAlignment));
  alignment = std::max(alignment, kAlignment);

  for (uint32_t bin = NextBin(BinOf(span)); bin < kLevels * kBinsOfLevel; bin = NextBin(bin + 1)) {
    for (Header* block = first_[bin]; block; block = Header::At(block->next)) {
      const auto begin = reinterpret_cast<uintptr_t>(block);
      const uintptr_t place = Place(begin, begin + block->Span(), span, alignment, end);
      if (!place) continue;

      // Has to come before the splits, which change the span, and before `size` is written, which
      // shares its storage with `next`.
      Unlink(block);
      // Alignment, or taking the high end, left space in front; it goes back to a bin as a free
      // block and the work goes on with the part behind it.
      if (place != begin) {
        Split(block, static_cast<uint32_t>(place - begin));
        Link(block);
        block = block->After();
      }
      if (block->Span() != span) {
        Split(block, span);
        Link(block->After());
      }
      block->mark |= kUsed;
      block->size = size;
      // Only the bytes asked for open up; the rounding and the guard behind them stay poisoned.
      Unpoison(block->Data(), size);
      return block->Data();
    }
  }
  return nullptr;
}

void Heap::Free(void* data) {
  if (!Owns(data)) {
    std::fprintf(stderr, "Title: 0x%08X was freed but is no block in use\n", GuestAddress(data));
    std::abort();
  }
  Header* block = Header::Of(data);
  block->mark &= ~kUsed;
  Poison(data, block->Span() - kHeader);
  // The block behind is joined first, while `block` is still the one being freed; then the block
  // before swallows the result. Each neighbour leaves its bin before the join.
  if (Header* after = block->After(); !after->Used()) {
    Unlink(after);
    Join(block);
  }
  if (Header* before = block->Before(); before && !before->Used()) {
    Unlink(before);
    Join(before);
    block = before;
  }
  Link(block);
}

// The range is checked before the header is read, and the span before it is followed to the
// neighbour. A block already freed fails for lack of kUsed, the closing header for its span of 0.
bool Heap::Owns(const void* data) const {
  const auto address = reinterpret_cast<uintptr_t>(data);
  const auto start = reinterpret_cast<uintptr_t>(start_);
  if (address % kAlignment || address < start + kHeader || address >= start + size_) return false;
  Header* block = Header::Of(data);
  // The header of a block is told from other data by its neighbour, which knows its size as well.
  return !IsPoisoned(block) && block->Used() && block->Span() && block->Span() <= start + size_ - address &&
         !IsPoisoned(block->After()) && block->After()->previousSpan == block->Span();
}

uint32_t Heap::SizeOf(const void* data) const { return Owns(data) ? Header::Of(data)->size : 0; }

uint32_t Heap::LargestFree() const {
  if (!levels_) return 0;
  const uint32_t level = std::bit_width(levels_) - 1;
  const uint32_t bin = level * kBinsOfLevel + std::bit_width(bins_[level]) - 1;
  uint32_t largest = 0;
  // The highest filled bin can mix sizes, so its blocks are compared one by one.
  for (Header* block = first_[bin]; block; block = Header::At(block->next)) largest = std::max(largest, block->Span());
  return largest - kHeader - kGuard;
}

void Heap::ForEach(const std::function<void(const Block&)>& visit) const {
  // The step to the next block reads this header after `visit` returns, so the visitor must not
  // allocate or free in this heap.
  for (Header* block = Header::FirstIn(start_); block->Span(); block = block->After()) {
    const bool used = block->Used();
    visit({block->Data(), used ? block->size : block->Span() - kHeader - kGuard, used});
  }
}

}  // namespace guest
