/*
 * Checks that the containers' elements lie in guest memory even when a static initialiser makes
 * them, and that blocks which one thread allocated can be freed by another.
 */
#include "title/engine/core/containers.h"

#include <gtest/gtest.h>

#include <thread>

#include "runtime/guest/memory.h"

namespace title {
namespace {

const Map<String, Vector<int>> kMadeBeforeMain{{"a text that is too long to lie inside its string", {1, 2, 3}}};

TEST(Containers, LieInGuestMemoryFromTheFirstInitialiserOn) {
  const auto& [text, numbers] = *kMadeBeforeMain.begin();
  EXPECT_TRUE(guest::IsGuestMemory(text.data()));
  EXPECT_TRUE(guest::IsGuestMemory(&numbers[2]));
  EXPECT_EQ(numbers[2], 3);
}

TEST(Containers, MoveBetweenThreads) {
  constexpr int kThreads = 4, kNumbers = 5000;
  Vector<List<int>> lists(kThreads);
  const auto onThreads = [](auto work) {
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; ++i) threads.emplace_back(work, i);
    // Joining here keeps the filling and the emptying apart, as the lists have no lock.
    for (std::thread& thread : threads) thread.join();
  };
  for (int round = 0; round < 3; ++round) {
    onThreads([&](int i) {
      for (int number = 0; number < kNumbers; ++number) lists[i].push_back(i * kNumbers + number);
    });
    onThreads([&](int i) {
      // Thread 3 takes list 0 and expects 0 to 4999; thread 0 takes list 1 and expects 5000 to
      // 9999.
      List<int>& made = lists[(i + 1) % kThreads];  // by another thread
      int expected = (i + 1) % kThreads * kNumbers;
      for (const int number : made) ASSERT_EQ(number, expected++);
      made.clear();
    });
  }
}

}  // namespace
}  // namespace title
