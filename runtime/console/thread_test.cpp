/*
 * Runs real threads through their whole life: created, suspended, resumed, waited for and closed.
 * Many checks rest on the counts that SuspendThread and ResumeThread return, which are those
 * before the call. Short timeouts show that a thread is still stopped.
 */
#include "runtime/console/thread.h"

#include <gtest/gtest.h>

#include <atomic>

#include "runtime/console/error.h"
#include "runtime/console/sync.h"
#include "runtime/guest/memory.h"

namespace console {
namespace {

// The code is read after the wait, when it is final, and before the handle is closed.
uint32_t Finish(Handle thread) {
  EXPECT_EQ(WaitForSingleObject(thread), kWaitObject0);
  uint32_t code = 0;
  EXPECT_TRUE(GetExitCodeThread(thread, &code));
  EXPECT_TRUE(CloseHandle(thread));
  return code;
}

TEST(ConsoleThread, RunsOnGuestStackAndReportsItsEnd) {
  uint32_t id = 0, seen = 0;
  const Handle thread = CreateThread(
      [&] {
        // `thread` is a local of the test, so this checks the stack that the test itself runs on;
        // `local` below is on the new thread's.
        EXPECT_TRUE(guest::IsGuestMemory(&thread));
        const int local = 0;
        EXPECT_TRUE(guest::IsGuestMemory(&local));
        seen = GetCurrentThreadId();
        return 7;
      },
      true, 0, &id);
  uint32_t code = 0;
  EXPECT_EQ(WaitForSingleObject(thread, 0), kWaitTimeout);
  EXPECT_TRUE(GetExitCodeThread(thread, &code));
  EXPECT_EQ(code, kStillActive);
  EXPECT_EQ(ResumeThread(thread), 1u);
  EXPECT_EQ(Finish(thread), 7u);
  EXPECT_EQ(seen, id);
  EXPECT_NE(id, GetCurrentThreadId());
  EXPECT_EQ(ResumeThread(thread), 0xFFFFFFFF);
  EXPECT_EQ(GetLastError(), kErrorInvalidHandle);
}

// The stacks of ended threads are used again: all of them together would not fit.
TEST(ConsoleThread, EndedThreadsLeaveNothing) {
  // 64 MiB each, so 20 threads would need 1280 MiB if no stack were used again.
  constexpr uint32_t kStack = 64 << 20;
  for (int i = 0; i < 20; ++i) ASSERT_EQ(Finish(CreateThread([] { return 1; }, false, kStack)), 1u);
}

// A worker that stops itself when there is nothing to do takes every job, however its stop and the resume meet.
TEST(ConsoleThread, SelfSuspensionMatchesResumes) {
  constexpr int kJobs = 20000;
  std::atomic<int> done = 0;
  const Handle worker = CreateThread([&] {
    while (done < kJobs) {
      SuspendThread(kCurrentThread);
      ++done;
    }
    return 0;
  });
  // A resume that returns 0 came before the worker had stopped and changed nothing, so it is
  // repeated. Each one that counts lets through a single job, and the next waits until that job is
  // done.
  for (int job = 1; job <= kJobs; ++job) {
    while (ResumeThread(worker) == 0) Sleep(0);
    while (done < job) Sleep(0);
  }
  Finish(worker);
}

TEST(ConsoleThread, SuspensionsCount) {
  std::atomic<bool> ran = false;
  const Handle thread = CreateThread([&] { return ran = true; }, true);
  // The count goes 1, 2, 1, 0, and the thread runs only at 0.
  EXPECT_EQ(SuspendThread(thread), 1u);
  EXPECT_EQ(ResumeThread(thread), 2u);
  EXPECT_EQ(WaitForSingleObject(thread, 5), kWaitTimeout);
  EXPECT_FALSE(ran);
  EXPECT_EQ(ResumeThread(thread), 1u);
  Finish(thread);
}

// Suspended in the middle of its waits, a thread doesn't take what it waits for.
TEST(ConsoleThread, SuspendedThreadTakesNothing) {
  const Handle event = CreateEvent(false, false);
  const Handle thread = CreateThread([&] { return WaitForSingleObject(event); });
  // The thread may be in its wait already or not yet there; neither way may it take the event.
  SuspendThread(thread);
  SetEvent(event);
  EXPECT_EQ(WaitForSingleObject(thread, 5), kWaitTimeout);
  // The signal is still there, and this wait uses it up, so it has to be set again for the thread.
  EXPECT_EQ(WaitForSingleObject(event, 0), kWaitObject0);
  SetEvent(event);
  ResumeThread(thread);
  EXPECT_EQ(Finish(thread), kWaitObject0);
  CloseHandle(event);
}

TEST(ConsoleThread, KeepsPriorityAndPlace) {
  const Handle thread = CreateThread([] { return 0; }, true);
  EXPECT_TRUE(SetThreadPriority(thread, -15));
  EXPECT_EQ(GetThreadPriority(thread), -15);
  EXPECT_EQ(XSetThreadProcessor(thread, 4), 0u);
  EXPECT_EQ(XSetThreadProcessor(thread, 6), 0xFFFFFFFF);
  // Returns 4, so the refused 6 has left the place as it was.
  EXPECT_EQ(XSetThreadProcessor(thread, 2), 4u);
  ResumeThread(thread);
  Finish(thread);
}

}  // namespace
}  // namespace console
