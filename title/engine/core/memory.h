// The title's memory: every allocation comes from one of three heaps in guest memory. It works from the first static
// initialiser on, and from any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <new>
#include <string>
#include <type_traits>
#include <utility>

namespace title {

/// Two slots share one heap: the even one takes memory from its low end, the odd one from its high end. Files and
/// records name heaps by these numbers.
enum HeapSlot : uint32_t {
  kHeapDevice = 0,
  kHeapDeviceTop = 1,
  kHeapUncached = 2,
  kHeapUncachedTop = 3,
  kHeapMain = 4,
  kHeapMainTop = 5,
};

/// Null when the heap has no room or the slot names none. A size of 0 counts as 4. Blocks are aligned to
/// 32 bytes, or to a larger power of two.
void* MemHeapAlloc(uint32_t slot, size_t size, uint32_t alignment = 0);
/// For megabytes that are written before anybody reads them, such as a file's.
void* MemHeapAllocUnfilled(uint32_t slot, size_t size, uint32_t alignment = 0);
/// Either slot of the heap will do. What isn't a block in use is ignored.
void MemHeapFree(uint32_t slot, void* block);

// For tests, and for whoever looks for lost memory in a debugger.

struct HeapStats {
  uint32_t usedBlocks, usedBytes;
  uint32_t freeBlocks, freeBytes, largestFree;
};
HeapStats MemHeapStats(uint32_t slot);
/// A line for each block, from the lowest address on.
std::string MemHeapDump(uint32_t slot);

// The main heap.

/// Filled with zeros; null when there is no room.
void* MemAllocZeroed(size_t size);

/// Never null: throws std::bad_alloc when there is no room.
void* MemNew(size_t size);
void MemDelete(void* block);

/// An object or record. Without arguments a record starts as zeros.
template <class T, class... Arguments>
T* MemNew(Arguments&&... arguments) {
  void* place = MemNew(sizeof(T));
  try {
    return new (place) T(std::forward<Arguments>(arguments)...);
  } catch (...) {
    MemDelete(place);
    throw;
  }
}

/// `count` records that start as zeros.
template <class T>
T* MemNewArray(size_t count) {
  static_assert(std::is_trivially_destructible_v<T>, "a Vector destroys its elements");
  T* records = static_cast<T*>(MemNew(count * sizeof(T)));
  std::uninitialized_value_construct_n(records, count);
  return records;
}

template <class T>
requires(!std::is_void_v<T>) void MemDelete(T* object) {
  if (!object) return;
  void* block = object;
  if constexpr (std::is_polymorphic_v<T>) block = dynamic_cast<void*>(object);
  std::destroy_at(object);
  MemDelete(block);
}

}  // namespace title
