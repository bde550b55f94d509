/*
 * Checks what waits do to events: which kinds lose their signal, which index is returned, and that
 * a wait for all leaves everything alone until it can have everything. A timeout of 0 serves to
 * look at a state without blocking, but on an automatic event that look also takes the signal.
 */
#include "runtime/console/sync.h"

#include <gtest/gtest.h>

#include <array>

#include "runtime/console/error.h"
#include "runtime/console/thread.h"

namespace console {
namespace {

TEST(ConsoleSync, EventsResetAsMade) {
  const Handle automatic = CreateEvent(false, true);
  EXPECT_EQ(WaitForSingleObject(automatic, 0), kWaitObject0);
  EXPECT_EQ(WaitForSingleObject(automatic, 0), kWaitTimeout);
  const Handle manual = CreateEvent(true, true);
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitObject0);
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitObject0);
  ResetEvent(manual);
  EXPECT_EQ(WaitForSingleObject(manual, 1), kWaitTimeout);

  EXPECT_EQ(ResumeThread(manual), 0xFFFFFFFF) << "it is no thread";
  EXPECT_EQ(GetLastError(), kErrorInvalidHandle);
  CloseHandle(manual);
  CloseHandle(automatic);
  EXPECT_FALSE(SetEvent(manual));
  EXPECT_EQ(WaitForSingleObject(manual, 0), kWaitFailed);
  // The new event may get the place of a closed one, yet the old handle must still fail.
  const Handle next = CreateEvent(true, true);
  EXPECT_FALSE(SetEvent(automatic)) << "an old handle must not name a new object";
  CloseHandle(next);
}

TEST(ConsoleSync, WaitForAllTakesAllOrNothing) {
  EXPECT_EQ(WaitForMultipleObjects({}, true), kWaitFailed);
  const std::array events = {CreateEvent(false, true), CreateEvent(false, false), CreateEvent(false, true)};
  // The second event isn't set, so this times out. It must not have taken the first and third,
  // which the next two waits then find, at index 0 and 2.
  EXPECT_EQ(WaitForMultipleObjects(events, true, 1), kWaitTimeout);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitObject0);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitObject0 + 2);
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitTimeout);

  const Handle thread = CreateThread([&] { return WaitForMultipleObjects(events, true); });
  for (const Handle event : events) SetEvent(event);
  EXPECT_EQ(WaitForSingleObject(thread), kWaitObject0);
  CloseHandle(thread);
  // The thread's wait took all three signals.
  EXPECT_EQ(WaitForMultipleObjects(events, false, 0), kWaitTimeout);
  for (const Handle event : events) CloseHandle(event);
}

}  // namespace
}  // namespace console
