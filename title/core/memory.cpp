#include "title/core/memory.h"

#include <cstring>

#include "title/core/heap.h"

namespace title {
namespace {

/// The heap behind a slot; null when the slot has none. Static initialisers come here first, and destructors last.
Heap* HeapOfSlot(uint32_t slot) {
  static Heap* const heaps[] = {
      new Heap("device", 256 << 20, false),
      new Heap("uncached", 32 << 20, true),
      new Heap("main", 384 << 20, true),
  };
  return slot < kHeapNone ? heaps[slot / 2] : nullptr;
}

}  // namespace

void* MemHeapAlloc(uint32_t slot, size_t size, uint32_t alignment) {
  Heap* heap = HeapOfSlot(slot);
  return heap ? heap->Alloc(size ? size : 4, alignment, slot % 2) : nullptr;
}

void MemHeapFree(uint32_t slot, void* block) {
  if (Heap* heap = HeapOfSlot(slot)) heap->Free(block);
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

void MemDelete(void* block) { MemHeapFree(kHeapMain, block); }

}  // namespace title
