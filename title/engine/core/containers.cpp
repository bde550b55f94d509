#include "title/engine/core/containers.h"

#include <algorithm>
#include <mutex>

#include "runtime/guest/poison.h"

namespace title {
namespace {

constexpr size_t kSmallSizes[] = {64, 128};
constexpr size_t kLargestSmallSize = 128;
constexpr size_t kGap = 16;  // behind each small block; the address sanitizer reports what is written there
constexpr size_t kBatch = 32;

/// Free blocks of one size, for all threads.
struct Stock {
  std::mutex mutex;
  std::vector<void*> blocks;

  void Refill(size_t blockSize) {
    constexpr size_t kBlocks = 1024;
    const size_t stride = blockSize + kGap;
    char* chunk = static_cast<char*>(MemNew(kBlocks * stride));
    guest::Poison(chunk, kBlocks * stride);
    for (size_t i = kBlocks; i-- > 0;) blocks.push_back(chunk + i * stride);
  }
};

/// Never destroyed: containers live on until the last destructor has run.
Stock& StockOf(size_t sizeClass) {
  static Stock* const stocks = new Stock[std::size(kSmallSizes)];
  return stocks[sizeClass];
}

/// Free blocks that one thread keeps to itself, so that it seldom takes the lock.
struct Shelf {
  size_t sizeClass;
  size_t count;
  void* blocks[2 * kBatch];

  void* Take() {
    if (count == 0) Fetch();
    return blocks[--count];
  }
  void Put(void* block) {
    if (count == std::size(blocks)) GiveBack(kBatch);
    blocks[count++] = block;
  }

  void Fetch() {
    Stock& stock = StockOf(sizeClass);
    std::lock_guard lock(stock.mutex);
    if (stock.blocks.size() < kBatch) stock.Refill(kSmallSizes[sizeClass]);
    std::copy(stock.blocks.end() - kBatch, stock.blocks.end(), blocks);
    stock.blocks.resize(stock.blocks.size() - kBatch);
    count = kBatch;
  }
  void GiveBack(size_t given) {
    Stock& stock = StockOf(sizeClass);
    std::lock_guard lock(stock.mutex);
    stock.blocks.insert(stock.blocks.end(), blocks + count - given, blocks + count);
    count -= given;
  }
};

// Static destructors still use those of the main thread, after its end: they have no destructor of their own.
constinit thread_local Shelf shelves[] = {{.sizeClass = 0}, {.sizeClass = 1}};

struct ThreadEnd {
  ~ThreadEnd() {
    for (Shelf& shelf : shelves) shelf.GiveBack(shelf.count);
  }
};

Shelf& ShelfFor(size_t size) {
  thread_local ThreadEnd threadEnd;
  return shelves[size > kSmallSizes[0]];
}

}  // namespace

void* MemContainerAlloc(size_t size) {
  if (size > kLargestSmallSize) return MemNew(size);
  void* block = ShelfFor(size).Take();
  guest::Unpoison(block, size);
  return block;
}

void MemContainerFree(void* block, size_t size) {
  if (size > kLargestSmallSize) return MemDelete(block);
  guest::Poison(block, size);
  ShelfFor(size).Put(block);
}

}  // namespace title
