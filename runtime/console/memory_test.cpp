/*
 * Checks that contents survive moving and failing, and that threads can use the heap at once
 * without getting into each other's blocks.
 */
#include "runtime/console/memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "runtime/console/sync.h"
#include "runtime/console/thread.h"
#include "runtime/guest/memory.h"

namespace console {
namespace {

TEST(ConsoleMemory, ReallocKeepsTheContents) {
  void* block = Malloc(10);
  EXPECT_TRUE(guest::IsGuestMemory(block));
  std::memcpy(block, "0123456789", 10);
  block = Realloc(block, 5000);
  EXPECT_EQ(MallocSize(block), 5000u);
  EXPECT_EQ(std::memcmp(block, "0123456789", 10), 0);
  // The failed call must leave the block alone, as the next lines go on using it.
  EXPECT_FALSE(Realloc(block, 0xFFFFFFFF));
  block = Realloc(block, 3);
  EXPECT_EQ(std::memcmp(block, "012", 3), 0);
  Free(block);
  Free(nullptr);
  // The death happens in a child process, so the test itself goes on.
  EXPECT_DEATH(Free(block), "no block in use");
}

TEST(ConsoleMemory, ThreadsShareTheHeap) {
  std::array<Handle, 4> threads;
  for (Handle& thread : threads) {
    // The thread's index, 0 to 3, is the byte that it fills its blocks with; any other byte found
    // later came from elsewhere.
    thread = CreateThread([id = &thread - threads.data()] {
      std::array<char*, 100> blocks = {};
      for (uint32_t turn = 0; turn < 10000; ++turn) {
        char*& block = blocks[turn % blocks.size()];
        // In the first 100 turns the block is null, whose size must be 0. Later slot 5, say, holds
        // 5, 105 or 205 bytes.
        const uint32_t size = MallocSize(block);
        EXPECT_EQ(std::count(block, block + size, static_cast<char>(id)), size);
        Free(block);
        block = static_cast<char*>(Malloc(turn % 300));
        std::memset(block, static_cast<char>(id), turn % 300);
      }
      for (char* block : blocks) Free(block);
      return 0;
    });
  }
  WaitForMultipleObjects(threads, true);
  for (const Handle thread : threads) CloseHandle(thread);
}

}  // namespace
}  // namespace console
