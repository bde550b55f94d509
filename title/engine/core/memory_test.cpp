/*
 * Exercises the heaps through their public functions: both ends, exhaustion, wrong frees, random
 * load, the dump and object lifetimes. The heaps are shared by the whole process, so the tests
 * compare statistics with those taken beforehand and give back what they take.
 */
#include "title/engine/core/memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <random>
#include <span>
#include <vector>

#include "title/engine/core/guest.h"

namespace title {
namespace {

std::span<uint8_t> Bytes(void* block, size_t size) { return {static_cast<uint8_t*>(block), size}; }

TEST(Memory, BothSlotsOfAPairShareAHeapFromEitherEnd) {
  void* low = MemHeapAlloc(kHeapMain, 1 << 20);
  void* high = MemHeapAlloc(kHeapMainTop, 1 << 20);
  // The heap has 384 MB, so blocks at opposite ends lie more than 300 MB apart unless it is rather
  // full.
  EXPECT_GT(GuestAddress(high), GuestAddress(low) + (300 << 20));
  const uint32_t used = MemHeapStats(kHeapMain).usedBlocks;
  MemHeapFree(kHeapMain, high);
  MemHeapFree(kHeapMainTop, low);
  EXPECT_EQ(MemHeapStats(kHeapMainTop).usedBlocks, used - 2);
}

TEST(Memory, ExhaustionIsReported) {
  const HeapStats before = MemHeapStats(kHeapUncached);
  EXPECT_EQ(MemHeapAlloc(kHeapUncached, before.largestFree + 1), nullptr);
  void* all = MemHeapAlloc(kHeapUncachedTop, before.largestFree);
  EXPECT_NE(all, nullptr);
  // A size of 0 counts as 4, and those don't fit either.
  EXPECT_EQ(MemHeapAlloc(kHeapUncached, 0), nullptr);
  MemHeapFree(kHeapUncached, all);
  EXPECT_EQ(MemHeapStats(kHeapUncached).largestFree, before.largestFree);

  EXPECT_EQ(MemHeapAlloc(6, 100), nullptr);
  EXPECT_THROW(MemNew(size_t{1} << 32), std::bad_alloc);
}

TEST(Memory, WrongFreesChangeNothing) {
  auto* block = static_cast<uint8_t*>(MemNew(100));
  EXPECT_EQ(block[99], 0xCD);
  const uint32_t used = MemHeapStats(kHeapMain).usedBlocks;
  int elsewhere = 0;
  // No block, an address inside one, and a local variable.
  for (void* wrong : std::initializer_list<void*>{nullptr, block + 16, &elsewhere}) MemDelete(wrong);
  // The block belongs to the main heap, so the device heap ignores it, and slot 6 has no heap.
  MemHeapFree(kHeapDevice, block);
  MemHeapFree(6, block);
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBlocks, used);
  MemDelete(block);
  MemDelete(block);
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBlocks, used - 1);
}

TEST(Memory, BlocksKeepTheirContentsAndAllOfItComesBack) {
  struct Block {
    uint32_t slot;
    std::span<uint8_t> bytes;
    uint8_t value;
  };
  std::mt19937 random(7);
  const auto below = [&](uint32_t limit) { return static_cast<uint32_t>(random() % limit); };
  const HeapStats before = MemHeapStats(kHeapUncached);
  std::vector<Block> blocks;
  const auto free = [&](size_t index) {
    // A copy, since the last block takes over this place in the list.
    const Block block = blocks[index];
    for (const uint8_t byte : block.bytes) ASSERT_EQ(byte, block.value);
    MemHeapFree(block.slot, block.bytes.data());
    blocks[index] = blocks.back();
    blocks.pop_back();
  };
  for (int step = 0; step < 20'000; ++step) {
    // Freeing in about 48 of 100 steps lets blocks pile up, with holes between them.
    if (!blocks.empty() && below(100) < 48) {
      free(below(blocks.size()));
      continue;
    }
    // Sizes run from 1 to 32768, with small ones the more frequent, and alignments from 1 to 4096
    // in powers of two.
    const uint32_t slot = kHeapUncached + below(2), size = 1 + below(1 << below(16)), alignment = 1 << below(13);
    void* place = MemHeapAlloc(slot, size, alignment);
    if (!place) continue;
    ASSERT_EQ(GuestAddress(place) % std::max(alignment, 32u), 0u);
    blocks.push_back({slot, Bytes(place, size), static_cast<uint8_t>(step)});
    std::memset(place, blocks.back().value, size);
  }
  while (!blocks.empty()) free(blocks.size() - 1);
  const HeapStats after = MemHeapStats(kHeapUncached);
  EXPECT_EQ(after.usedBlocks, before.usedBlocks);
  // Equal only if free neighbours are joined again.
  EXPECT_EQ(after.largestFree, before.largestFree);
}

TEST(Memory, ListsItsBlocks) {
  void* block = MemHeapAlloc(kHeapDevice, 12345);
  char line[64];
  std::snprintf(line, sizeof line, "0x%08X used      12345\n", GuestAddress(block));
  EXPECT_NE(MemHeapDump(kHeapDevice).find(line), std::string::npos);
  MemHeapFree(kHeapDevice, block);
}

TEST(Memory, ObjectsAreDestroyedThroughAnyOfTheirBases) {
  struct Named {
    virtual ~Named() = default;
  };
  struct Counted {
    explicit Counted(int& count) : count(count) { ++count; }
    virtual ~Counted() { --count; }
    int& count;
  };
  struct Both : Named, Counted {
    explicit Both(int& count) : Counted(count) {}
  };
  int alive = 0;
  const uint32_t used = MemHeapStats(kHeapMain).usedBlocks;
  // Counted is the second base, so this pointer isn't the start of the block, and MemDelete has to
  // find that first. A wrong address would be ignored and leave the block in use.
  Counted* object = MemNew<Both>(alive);
  EXPECT_EQ(alive, 1);
  MemDelete(object);
  EXPECT_EQ(alive, 0);
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBlocks, used);
}

#if defined(__SANITIZE_ADDRESS__)
TEST(MemoryDeathTest, WritesOutsideARecordAreCaught) {
  struct Record {
    u32 words[5];
  };
  auto* record = MemNew<Record>();
  // A new record is zero, so this writes to index 5, just past the last word.
  EXPECT_DEATH(record->words[5 + record->words[0]] = 1, "AddressSanitizer");
  MemDelete(record);
  EXPECT_DEATH(record->words[0] = 1, "AddressSanitizer");
}
#endif

}  // namespace
}  // namespace title
