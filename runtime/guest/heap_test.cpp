#include "runtime/guest/heap.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <random>
#include <vector>

#include "runtime/guest/memory.h"

namespace guest {
namespace {

constexpr uint32_t kSize = 1 << 20;

class HeapTest : public testing::Test {
 protected:
  ~HeapTest() override { VirtualMemory().Free(memory_); }

  void* const memory_ = VirtualMemory().Allocate(kSize);
  std::unique_ptr<Heap> heap_ = std::make_unique<Heap>(memory_, kSize);
};

// Every block keeps its contents while others come and go, and the heap is one free block again at the end.
TEST_F(HeapTest, BlocksStayApartAndMergeAgain) {
  struct Live {
    uint8_t* data;
    uint32_t size;
    uint8_t fill;
  };
  const uint32_t whole = heap_->LargestFree();
  std::mt19937 random(7);
  std::vector<Live> live;
  const auto freeOne = [&](size_t index) {
    const Live block = live[index];
    EXPECT_EQ(heap_->SizeOf(block.data), block.size);
    EXPECT_TRUE(std::all_of(block.data, block.data + block.size, [&](uint8_t byte) { return byte == block.fill; }));
    heap_->Free(block.data);
    live[index] = live.back();
    live.pop_back();
  };

  for (int turn = 0; turn < 50000; ++turn) {
    const uint32_t size = random() % (random() % 16 ? 300 : 40000);
    const uint32_t alignment = 1u << random() % 13;
    const auto end = random() % 2 ? Heap::End::High : Heap::End::Low;
    if (auto* data = static_cast<uint8_t*>(heap_->Allocate(size, alignment, end))) {
      ASSERT_EQ(reinterpret_cast<uintptr_t>(data) % std::max(alignment, Heap::kAlignment), 0u);
      live.push_back({data, size, static_cast<uint8_t>(turn)});
      std::memset(data, turn, size);
    } else {
      ASSERT_LT(heap_->LargestFree(), size + 2 * alignment);
      for (int i = 0; i < 20; ++i) freeOne(random() % live.size());
    }
    if (live.size() > 900) freeOne(random() % live.size());
  }

  size_t used = 0;
  heap_->ForEach([&](const Heap::Block& block) { used += block.used; });
  EXPECT_EQ(used, live.size());
  while (!live.empty()) freeOne(random() % live.size());
  EXPECT_EQ(heap_->LargestFree(), whole);
  void* all = heap_->Allocate(whole);
  EXPECT_TRUE(all);
  EXPECT_FALSE(heap_->Allocate(0));
}

TEST_F(HeapTest, EndsAreFarApart) {
  auto* low = static_cast<char*>(heap_->Allocate(100, 16, Heap::End::Low));
  auto* high = static_cast<char*>(heap_->Allocate(100, 16, Heap::End::High));
  EXPECT_LT(low - static_cast<char*>(memory_), 64);
  EXPECT_LT(static_cast<char*>(memory_) + kSize - high, 192);
}

TEST_F(HeapTest, WrongFreesEndTheProcess) {
  auto* block = static_cast<char*>(heap_->Allocate(100));
  auto* neighbour = heap_->Allocate(100);
  std::memset(block, 0, 100);
  EXPECT_DEATH(heap_->Free(block + 16), "no block in use");
  EXPECT_DEATH(heap_->Free(&block), "no block in use");
  heap_->Free(neighbour);
  heap_->Free(block);
  for (void* freed : {static_cast<void*>(block), neighbour}) {
    EXPECT_FALSE(heap_->Owns(freed));
    EXPECT_DEATH(heap_->Free(freed), "no block in use");
  }
}

#if defined(__SANITIZE_ADDRESS__)
TEST_F(HeapTest, SanitizerSeesOverrunsAndUseAfterFree) {
  auto* block = static_cast<volatile char*>(heap_->Allocate(100));
  EXPECT_DEATH(block[100] = 1, "use-after-poison");
  EXPECT_DEATH(block[112] = 1, "use-after-poison");
  heap_->Free(const_cast<char*>(block));
  EXPECT_DEATH(block[0] = 1, "use-after-poison");
}
#endif

}  // namespace
}  // namespace guest
