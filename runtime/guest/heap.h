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
    uint32_t size;  ///< as it was asked for; of a free block, what it can hold
    bool used;
  };

  static constexpr uint32_t kAlignment = 32;  ///< of every block

  /// The range is committed memory that the heap has for itself.
  Heap(void* start, uint32_t size);
  ~Heap();
  Heap(const Heap&) = delete;

  /// Null when no free block can hold it. `alignment` is a power of two.
  void* Allocate(uint32_t size, uint32_t alignment = kAlignment, End end = End::Low);
  /// Ends the process when this is no block in use: something else may own its memory by then.
  void Free(void* block);

  /// Whether it is a block in use. True for nothing else, as long as nobody writes outside his blocks.
  bool Owns(const void* block) const;
  uint32_t SizeOf(const void* block) const;  ///< as it was asked for; 0 when it is no block in use
  uint32_t LargestFree() const;              ///< the largest size that can be allocated

  /// Every block from the lowest address on.
  void ForEach(const std::function<void(const Block&)>& visit) const;

  void* Start() const { return start_; }
  uint32_t Size() const { return size_; }

 private:
  struct Header;

  static constexpr uint32_t kBinsOfLevel = 32;
  static constexpr uint32_t kLevels = 24;

  static uint32_t BinOf(uint32_t span);
  uint32_t NextBin(uint32_t from) const;
  void Link(Header* block);
  void Unlink(Header* block);
  void Split(Header* block, uint32_t span);
  void Join(Header* block);

  void* start_;
  uint32_t size_;
  // Free blocks by size: 32 bins for each power of two, and bits that tell which levels and bins hold any.
  uint32_t levels_ = 0;
  uint32_t bins_[kLevels] = {};
  Header* first_[kLevels * kBinsOfLevel] = {};
};

}  // namespace guest
