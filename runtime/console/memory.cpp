/*
 * Serves the title's C runtime from one heap in guest memory, made at the first call and never
 * torn down. Each operation on the heap holds its mutex; Realloc is put together from the others
 * and must not hold it, as it isn't recursive.
 */
#include "runtime/console/memory.h"

#include <algorithm>
#include <cstring>
#include <mutex>

#include "runtime/app/cvar.h"
#include "runtime/guest/heap.h"
#include "runtime/guest/memory.h"

namespace console {
namespace {

constexpr int32_t kLargestHeap = 512;
const rex::cvar::Setting<int32_t> heapMegabytes{"rexcrt_heap_size_mb", "Memory",
                                                "Memory of the title's C runtime in MB, from the next start on", 128};

struct RuntimeHeap {
  std::mutex mutex;
  // Clamped before the shift, so that the largest, 512 << 20 = 536870912, fits in 32 bits. It must
  // stay declared before heap, which is built from it.
  const uint32_t size = std::clamp<int32_t>(heapMegabytes, 1, kLargestHeap) << 20;
  guest::Heap heap{guest::VirtualMemory().Allocate(size), size};
};

RuntimeHeap& GetHeap() {
  static RuntimeHeap& heap = *new RuntimeHeap;  // the title's threads may outlive the statics
  return heap;
}

}  // namespace

void* Malloc(uint32_t size) {
  RuntimeHeap& runtime = GetHeap();
  std::lock_guard lock(runtime.mutex);
  return runtime.heap.Allocate(size);
}

void* Realloc(void* block, uint32_t size) {
  void* moved = Malloc(size);
  if (moved && block) {
    // Old and new block exist side by side for the copy; shrinking from 5000 to 3 bytes copies 3.
    std::memcpy(moved, block, std::min(size, MallocSize(block)));
    Free(block);
  }
  return moved;
}

void Free(void* block) {
  if (!block) return;
  RuntimeHeap& runtime = GetHeap();
  std::lock_guard lock(runtime.mutex);
  runtime.heap.Free(block);
}

uint32_t MallocSize(const void* block) {
  RuntimeHeap& runtime = GetHeap();
  std::lock_guard lock(runtime.mutex);
  return runtime.heap.SizeOf(block);
}

}  // namespace console
