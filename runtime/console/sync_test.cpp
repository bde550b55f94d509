#include "runtime/console/sync.h"

#include <gtest/gtest.h>

#include <array>
#include <atomic>
#include <mutex>
#include <vector>

#include "runtime/console/error.h"
#include "runtime/console/thread.h"

namespace console {
namespace {

void Finish(Handle thread) {
  EXPECT_EQ(WaitForSingleObject(thread), kWaitObject0);
  CloseHandle(thread);
}

TEST(ConsoleSync, EventsResetAsMade) {
  const Handle automatic = CreateEvent(false, true);
  EXPECT_EQ(WaitForSingleObject(automatic, 0), kWaitObject0);
  EXPECT_EQ(WaitForSingleObject(automatic, 0), kWaitTimeout);
  const Handle manual = CreateEvent(true, true);
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitObject0);
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitObject0);
  ResetEvent(manual);
  EXPECT_EQ(WaitForSingleObject(manual, 1), kWaitTimeout);

  EXPECT_FALSE(ReleaseMutex(manual));
  EXPECT_EQ(GetLastError(), kErrorInvalidHandle);
  CloseHandle(manual);
  CloseHandle(automatic);
  EXPECT_FALSE(SetEvent(manual));
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitFailed);
  const Handle next = CreateEvent(true, true);
  EXPECT_FALSE(SetEvent(automatic)) << "an old handle must not name a new object";
  CloseHandle(next);
}

TEST(ConsoleSync, WaitForAllTakesAllOrNothing) {
  EXPECT_EQ(WaitForMultipleObjects({}, true), kWaitFailed);
  const std::array events = {CreateEvent(false, true), CreateEvent(false, false), CreateEvent(false, true)};
  EXPECT_EQ(WaitForMultipleObjects(events, true, 1), kWaitTimeout);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitObject0);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitObject0 + 2);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitTimeout);

  const Handle thread = CreateThread([&] { return WaitForMultipleObjects(events, true); });
  for (const Handle event : events) SetEvent(event);
  Finish(thread);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitTimeout);
  for (const Handle event : events) CloseHandle(event);
}

TEST(ConsoleSync, MutexBelongsToItsThread) {
  const Handle mutex = CreateMutex(true);
  EXPECT_EQ(WaitForSingleObject(mutex, 0), kWaitObject0);
  const auto tryElsewhere = [&] {
    uint32_t result = 0;
    Finish(CreateThread([&] {
      result = WaitForSingleObject(mutex, 0);
      EXPECT_EQ(ReleaseMutex(mutex), result == kWaitObject0);
      return 0;
    }));
    return result;
  };
  EXPECT_EQ(tryElsewhere(), kWaitTimeout);
  EXPECT_TRUE(ReleaseMutex(mutex));
  EXPECT_EQ(tryElsewhere(), kWaitTimeout);
  EXPECT_TRUE(ReleaseMutex(mutex));
  EXPECT_EQ(tryElsewhere(), kWaitObject0);
  EXPECT_FALSE(ReleaseMutex(mutex));
  EXPECT_EQ(GetLastError(), kErrorNotOwner);

  Finish(CreateThread([&] { return WaitForSingleObject(mutex); }));
  EXPECT_EQ(WaitForSingleObject(mutex), kWaitAbandoned);
  EXPECT_TRUE(ReleaseMutex(mutex));
  EXPECT_EQ(WaitForSingleObject(mutex), kWaitObject0);
  CloseHandle(mutex);
}

TEST(ConsoleSync, SemaphoreLetsItsCountThrough) {
  const Handle semaphore = CreateSemaphore(0, 3);
  std::atomic<int> through = 0;
  std::vector<Handle> threads;
  for (int i = 0; i < 5; ++i) {
    threads.push_back(CreateThread([&] {
      WaitForSingleObject(semaphore);
      return ++through;
    }));
  }
  EXPECT_FALSE(ReleaseSemaphore(semaphore, 4));
  EXPECT_EQ(GetLastError(), kErrorTooManyPosts);
  EXPECT_TRUE(ReleaseSemaphore(semaphore, 3));
  while (through < 3) Sleep(0);
  uint32_t previous = 9;
  EXPECT_TRUE(ReleaseSemaphore(semaphore, 2, &previous));
  EXPECT_EQ(previous, 0u);
  for (const Handle thread : threads) Finish(thread);
  EXPECT_EQ(WaitForSingleObject(semaphore, 0), kWaitTimeout);
  CloseHandle(semaphore);
}

TEST(ConsoleSync, CriticalSectionIsRecursiveAndExclusive) {
  alignas(CriticalSection) char zeros[sizeof(CriticalSection)] = {};
  auto& section = *reinterpret_cast<CriticalSection*>(zeros);
  int count = 0;
  std::vector<Handle> threads;
  for (int i = 0; i < 4; ++i) {
    threads.push_back(CreateThread([&] {
      for (int turn = 0; turn < 20000; ++turn) {
        std::lock_guard outer(section);
        std::lock_guard inner(section);
        ++count;
      }
      return 0;
    }));
  }
  for (const Handle thread : threads) Finish(thread);
  EXPECT_EQ(count, 80000);

  section.lock();
  EXPECT_TRUE(section.try_lock());
  section.unlock();
  Finish(CreateThread([&] {
    EXPECT_FALSE(section.try_lock());
    return 0;
  }));
  section.unlock();
}

}  // namespace
}  // namespace console
