/*
 * Serves the title's allocations from three guest heaps, each behind its own mutex. A slot number
 * selects the heap and its end, and the main-heap functions build on the slot ones. In the two
 * filled heaps, MemHeapAlloc overwrites a block before handing it out, and MemHeapFree does so
 * again on release.
 */
#include "title/engine/core/memory.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <functional>
#include <iterator>
#include <mutex>

#include "runtime/guest/heap.h"
#include "runtime/guest/memory.h"

namespace title {
namespace {

constexpr uint32_t kMegabyte = 1 << 20;
// Blocks start and end as these, so that a use before or after their life shows. What the device reads is only written.
constexpr int kNewFill = 0xCD, kFreedFill = 0xDD;

struct TitleHeap {
  TitleHeap(uint32_t size, bool filled) : filled(filled), heap(guest::PhysicalMemory().Allocate(size), size) {}

  const bool filled;
  std::mutex mutex;
  guest::Heap heap;
};

/// Null when the slot has no heap. Static initialisers call this first and destructors last, so no heap is destroyed.
TitleHeap* HeapOfSlot(uint32_t slot) {
  static TitleHeap* const heaps[] = {
      new TitleHeap(256 * kMegabyte, false),
      new TitleHeap(32 * kMegabyte, true),
      new TitleHeap(384 * kMegabyte, true),
  };
  // Slots 4 and 5 both give index 2; slot 6 gives 3, which is past the end.
  return slot / 2 < std::size(heaps) ? heaps[slot / 2] : nullptr;
}

// The lock is held during every visit, so `visit` must not allocate from the same heap or free to
// it.
void ForEachBlock(uint32_t slot, const std::function<void(const guest::Heap::Block&)>& visit) {
  TitleHeap* owner = HeapOfSlot(slot);
  if (!owner) return;
  std::lock_guard lock(owner->mutex);
  owner->heap.ForEach(visit);
}

}  // namespace

void* MemHeapAllocUnfilled(uint32_t slot, size_t size, uint32_t alignment) {
  TitleHeap* owner = HeapOfSlot(slot);
  // Checked before the size is narrowed to 32 bits: 1 << 32 would turn into 0.
  if (!owner || size > owner->heap.Size()) return nullptr;

  std::lock_guard lock(owner->mutex);
  const auto end = slot % 2 ? guest::Heap::End::High : guest::Heap::End::Low;
  return owner->heap.Allocate(static_cast<uint32_t>(size), alignment, end);
}

void* MemHeapAlloc(uint32_t slot, size_t size, uint32_t alignment) {
  if (size == 0) size = 4;
  void* block = MemHeapAllocUnfilled(slot, size, alignment);
  // This needs no lock, as nobody else has the block yet.
  if (block && HeapOfSlot(slot)->filled) std::memset(block, kNewFill, size);
  return block;
}

void MemHeapFree(uint32_t slot, void* block) {
  TitleHeap* owner = HeapOfSlot(slot);
  if (!owner) return;
  std::lock_guard lock(owner->mutex);
  // The check and the release share one lock, so that two threads can't both free the block.
  if (!owner->heap.Owns(block)) return;
  // Must come before Free, after which another thread may get the block.
  if (owner->filled) std::memset(block, kFreedFill, owner->heap.SizeOf(block));
  owner->heap.Free(block);
}

HeapStats MemHeapStats(uint32_t slot) {
  HeapStats stats{};
  ForEachBlock(slot, [&](const guest::Heap::Block& block) {
    ++(block.used ? stats.usedBlocks : stats.freeBlocks);
    (block.used ? stats.usedBytes : stats.freeBytes) += block.size;
    if (!block.used) stats.largestFree = std::max(stats.largestFree, block.size);
  });
  return stats;
}

std::string MemHeapDump(uint32_t slot) {
  std::string text;
  ForEachBlock(slot, [&](const guest::Heap::Block& block) {
    text +=
        fmt::format("0x{:08X} {} {:10}\n", guest::GuestAddress(block.data), block.used ? "used" : "free", block.size);
  });
  return text;
}

void* MemAllocZeroed(size_t size) {
  void* block = MemHeapAlloc(kHeapMain, size);
  return block ? std::memset(block, 0, size) : nullptr;
}

void* MemNew(size_t size) {
  void* block = MemHeapAlloc(kHeapMain, size);
  if (!block) throw std::bad_alloc();
  return block;
}

// Blocks from kHeapMainTop can come here too, since the heap is the same.
void MemDelete(void* block) { MemHeapFree(kHeapMain, block); }

}  // namespace title
