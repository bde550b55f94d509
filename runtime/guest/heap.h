// A general allocator over a range of guest memory. It takes no lock of its own.
#pragma once

#include <cstdint>
#include <functional>

namespace guest {

class Heap {
 public:
  enum class End { Low, High };  ///< which end of a free block an allocation is cut from

  struct Block {
    void* data;
    uint32_t size;  ///< as it was asked for; of a free block, what it could hold
    uint32_t tag;
    bool used;
  };

  static constexpr uint32_t kAlignment = 16;

  /// The range is committed memory that the heap has for itself.
  Heap(void* start, uint32_t size);
  Heap(const Heap&) = delete;

  /// Null when no free block is large enough. `alignment` is a power of two, `tag` a word for the listing.
  void* Allocate(uint32_t size, uint32_t alignment = kAlignment, End end = End::Low, uint32_t tag = 0);
  /// Ends the process when the pointer is no block in use: its memory may have been overwritten by then.
  void Free(void* block);

  bool Owns(const void* block) const;        ///< whether it is a block in use
  uint32_t SizeOf(const void* block) const;  ///< as it was asked for; 0 when it is no block in use
  uint32_t TagOf(const void* block) const;
  uint32_t LargestFree() const;

  /// Every block from the lowest address on.
  void ForEach(const std::function<void(const Block&)>& visit) const;

  void* Start() const { return start_; }
  uint32_t Size() const { return size_; }

 private:
  struct Header;

  void* start_;
  uint32_t size_;
};

}  // namespace guest
