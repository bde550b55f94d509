// One region of guest memory that gives out blocks from either end. What it knows of its blocks lies outside the
// region, so a title that writes past a block can't damage the heap.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <mutex>
#include <string>

namespace title {

struct HeapStats {
  uint32_t size;
  uint32_t blocksInUse;
  uint32_t bytesInUse;
  uint32_t freeBlocks;
  uint32_t bytesFree;
  uint32_t largestFree;
};

class Heap {
 public:
  static constexpr uint32_t kAlignment = 32;

  /// `fills`: a block starts as 0xCD and ends as 0xDD, so that use before and after its life shows.
  Heap(std::string name, uint32_t size, bool fills);

  /// Null when no gap is large enough.
  void* Alloc(size_t size, uint32_t alignment, bool fromTop);
  /// False: no block in use starts there.
  bool Free(void* block);

  bool Owns(const void* place) const;
  /// As it was asked for; 0 when no block in use starts there.
  uint32_t BlockSize(const void* block) const;
  HeapStats Stats() const;
  /// A line for each block, in the order of their addresses.
  std::string Dump() const;

 private:
  struct Block {
    uint32_t size;      // as asked for
    uint32_t span;      // with the room behind it
    uint32_t sequence;  // counts the heap's allocations
  };

  const std::string name_;
  const bool fills_;
  const uint32_t size_;
  const uint32_t base_;
  mutable std::mutex mutex_;
  std::map<uint32_t, Block> blocks_;   // by address
  std::map<uint32_t, uint32_t> gaps_;  // address, length
  uint32_t sequence_ = 0;
};

}  // namespace title
