/*
 * Gives each of the title's threads a record that handles lead to, and runs it on a guest thread.
 * A new thread first ties itself to its record, applies the priority that was set so far and stops
 * while it is suspended; only then does it run the title's function. Counts, priorities and the
 * end are guarded by the same lock as the waits, so a suspension and a resume can't miss each
 * other.
 */
#include "runtime/console/thread.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <system_error>
#include <thread>
#include <utility>

#include "runtime/console/wait.h"

namespace console {
namespace {

constexpr uint32_t kFailed = 0xFFFFFFFF;
constexpr uint32_t kHardwareThreads = 6;

thread_local uint32_t currentId = 0;

// Begins at 1, which leaves 0 to mean in `currentId` that none has been given yet.
uint32_t NextId() {
  static std::atomic<uint32_t> last = 0;
  return ++last;
}

std::shared_ptr<Thread> FindThread(Handle handle) {
  return handle == kCurrentThread ? Thread::Current().shared_from_this() : Find<Thread>(handle);
}

/// Keeps the thread that ended last, as no thread can free the stack that it runs on. Frees the one before.
void KeepLastEnded(std::unique_ptr<guest::Thread> thread) {
  // If A ends and then B, B is kept here and A is freed. The exit handler puts in null, which
  // frees the last one.
  static std::unique_ptr<guest::Thread>& last = []() -> auto& {
    std::atexit([] { KeepLastEnded(nullptr); });
    return *new std::unique_ptr<guest::Thread>;
  }
  ();
  WaitLock lock = LockWaits();
  last.swap(thread);
  lock.unlock();  // the one before may still be on its way out
  thread.reset();
}

/// An ordinary user may lower a thread's priority on this system, but never raise it again.
bool MayRaisePriority() {
  static const bool may = [] {
    rlimit limit{};
    // The limit lets the nice value fall to 20 minus the limit, so 20 is just enough to come back
    // to 0.
    constexpr rlim_t kForNiceZero = 20;
    return geteuid() == 0 || (getrlimit(RLIMIT_NICE, &limit) == 0 && limit.rlim_cur >= kForNiceZero);
  }();
  return may;
}

}  // namespace

thread_local Thread::Attachment Thread::current;

// A thread that CreateThread didn't start gets its record here, when it is first asked for.
Thread& Thread::Current() {
  if (!current.thread) current.thread = std::make_shared<Thread>(GetCurrentThreadId());
  return *current.thread;
}

void Thread::Start(std::function<uint32_t()> run, uint32_t stackSize) {
  const WaitLock lock = LockWaits();  // the new thread waits until it is whole
  host_ = std::make_unique<guest::Thread>(
      [self = shared_from_this(), run = std::move(run)] {
        // The captured pointer keeps the record alive, even if the title closes the handle while
        // the thread runs.
        current.thread = self;
        currentId = self->id;
        {
          WaitLock lock = LockWaits();
          self->hostId_ = gettid();
          // Before `hostId_` was known, SetPriority could only store the level.
          self->SetPriority(self->priority);
          self->StopWhileSuspended(lock);
        }
        // Written without the lock, which is enough because GetExitCodeThread reads it only after
        // End has set `ended` under the lock.
        self->exitCode = run();
      },
      stackSize);
}

void Thread::End() {
  // Comes before the lock below, as KeepLastEnded takes the wait lock itself.
  KeepLastEnded(std::move(host_));
  const WaitLock lock = LockWaits();
  ended = true;
  // The system may give the number to another thread, whose priority must not be changed through
  // this record.
  hostId_ = 0;
  Wake();
}

void Thread::StopWhileSuspended(WaitLock& lock) {
  while (suspensions > 0) wake.wait(lock);
}

void Thread::SetPriority(int32_t level) {
  priority = level;
  constexpr int kNicePerLevel = -3;
  // Level 2 becomes nice -6 and -2 becomes 6; 15 would be -45 and is cut to -15, and -15 would be
  // 45 and is cut to 19. Where priorities can't be raised again, the level is only remembered.
  if (hostId_ && MayRaisePriority()) setpriority(PRIO_PROCESS, hostId_, std::clamp(level * kNicePerLevel, -15, 19));
}

Handle CreateThread(std::function<uint32_t()> run, bool suspended, uint32_t stackSize, uint32_t* id) {
  const auto thread = std::make_shared<Thread>(NextId());
  thread->suspensions = suspended;
  try {
    thread->Start(std::move(run), stackSize);
  } catch (const std::system_error&) {
    SetLastError(kErrorNotEnoughMemory);
    return 0;
  }
  if (id) *id = thread->id;
  return OpenHandle(thread);
}

uint32_t GetCurrentThreadId() {
  if (currentId == 0) currentId = NextId();
  return currentId;
}

bool GetExitCodeThread(Handle thread, uint32_t* code) {
  const auto object = FindThread(thread);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  *code = object->ended ? object->exitCode : kStillActive;
  return true;
}

uint32_t SuspendThread(Handle thread) {
  const auto object = FindThread(thread);
  if (!object) return kFailed;
  WaitLock lock = LockWaits();
  const uint32_t previous = object->suspensions++;
  // The lock is held from the count to the wait, so a resume can't slip in between and be lost.
  if (object.get() == &Thread::Current()) object->StopWhileSuspended(lock);
  return previous;
}

uint32_t ResumeThread(Handle thread) {
  const auto object = FindThread(thread);
  if (!object) return kFailed;
  const WaitLock lock = LockWaits();
  const uint32_t previous = object->suspensions;
  // Only the resume that brings the count to 0 wakes the thread. At 0 it stays 0, and the caller
  // learns that nothing was suspended.
  if (previous > 0 && --object->suspensions == 0) object->wake.notify_one();
  return previous;
}

bool SetThreadPriority(Handle thread, int32_t priority) {
  const auto object = FindThread(thread);
  if (!object) return false;
  const WaitLock lock = LockWaits();
  object->SetPriority(priority);
  return true;
}

int32_t GetThreadPriority(Handle thread) {
  const auto object = FindThread(thread);
  if (!object) return kPriorityError;
  const WaitLock lock = LockWaits();
  return object->priority;
}

// The title's threads aren't tied to the host's processors: another program's work on one of them would then stop a
// thread that could run elsewhere.
uint32_t XSetThreadProcessor(Handle thread, uint32_t hardwareThread) {
  const auto object = FindThread(thread);
  if (!object) return kFailed;
  if (hardwareThread >= kHardwareThreads) {
    SetLastError(kErrorInvalidParameter);
    return kFailed;
  }
  const WaitLock lock = LockWaits();
  // The number is only remembered, to be returned by the next call.
  return std::exchange(object->hardwareThread, hardwareThread);
}

void Sleep(uint32_t milliseconds) {
  if (milliseconds == 0) std::this_thread::yield();
  // Called for 0 too, as a sleep is a place where a suspended thread stops.
  Wait({}, false, milliseconds);
}

}  // namespace console
