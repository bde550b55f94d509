/*
 * Lets a thread sleep until one or all of a set of objects can be taken, under the single lock
 * from LockWaits. Wait tries at once, and otherwise enters its thread in each object's list; Wake
 * notifies the listed threads, and each then tries again for itself.
 */
#include "runtime/console/wait.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace console {
namespace {

/// Takes what the wait is for, if it is there.
std::optional<uint32_t> TryTake(std::span<const std::shared_ptr<Waitable>> objects, bool all) {
  const auto isSignalled = [](const auto& object) { return object->IsSignalled(); };
  const auto first = std::ranges::find_if(objects, isSignalled);
  if (first == objects.end()) return {};
  if (!all) {
    (*first)->Take();
    return kWaitObject0 + static_cast<uint32_t>(first - objects.begin());
  }
  if (!std::ranges::all_of(objects, isSignalled)) return {};
  // Nothing is taken before all are signalled, so a failed try changes no object.
  for (const auto& object : objects) object->Take();
  return kWaitObject0;
}

}  // namespace

WaitLock LockWaits() {
  static std::mutex& mutex = *new std::mutex;  // the title's threads may outlive the statics
  return WaitLock(mutex);
}

void Waitable::Wake() {
  // Only a hint: another thread may take the object before the woken one gets the lock.
  for (Thread* thread : waiters_) thread->wake.notify_one();
}

uint32_t Wait(std::span<const std::shared_ptr<Waitable>> objects, bool all, uint32_t milliseconds) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
  Thread& thread = Thread::Current();
  WaitLock lock = LockWaits();
  thread.StopWhileSuspended(lock);
  std::optional<uint32_t> result = TryTake(objects, all);
  if (result || milliseconds == 0) return result.value_or(kWaitTimeout);

  for (const auto& object : objects) object->waiters_.push_back(&thread);
  bool inTime = true;
  while (!result && inTime) {
    if (milliseconds == kInfinite) {
      thread.wake.wait(lock);
    } else {
      inTime = thread.wake.wait_until(lock, deadline) == std::cv_status::no_timeout;
    }
    thread.StopWhileSuspended(lock);
    // Tried even after the deadline, so an object signalled at the last moment still counts.
    result = TryTake(objects, all);
  }
  for (const auto& object : objects) std::erase(object->waiters_, &thread);
  return result.value_or(kWaitTimeout);
}

}  // namespace console
