#include "runtime/console/wait.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace console {
namespace {

/// Takes what the wait is for, if it is there.
std::optional<uint32_t> TryTake(std::span<const std::shared_ptr<Waitable>> objects, bool all, Thread& thread) {
  const auto isSignalled = [&](const auto& object) { return object->IsSignalled(thread); };
  const auto first = std::ranges::find_if(objects, isSignalled);
  if (first == objects.end()) return {};
  if (!all) {
    const auto index = static_cast<uint32_t>(first - objects.begin());
    return ((*first)->Take(thread) ? kWaitAbandoned : kWaitObject0) + index;
  }
  if (!std::all_of(first, objects.end(), isSignalled) || first != objects.begin()) return {};
  bool abandoned = false;
  for (const auto& object : objects) abandoned |= object->Take(thread);
  return abandoned ? kWaitAbandoned : kWaitObject0;
}

}  // namespace

WaitLock LockWaits() {
  static std::mutex& mutex = *new std::mutex;  // the title's threads may outlive the statics
  return WaitLock(mutex);
}

void Waitable::Wake() {
  for (Thread* thread : waiters_) thread->wake.notify_one();
}

uint32_t Wait(std::span<const std::shared_ptr<Waitable>> objects, bool all, uint32_t milliseconds) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
  Thread& thread = Thread::Current();
  WaitLock lock = LockWaits();
  thread.StopWhileSuspended(lock);
  std::optional<uint32_t> result = TryTake(objects, all, thread);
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
    result = TryTake(objects, all, thread);
  }
  for (const auto& object : objects) std::erase(object->waiters_, &thread);
  return result.value_or(kWaitTimeout);
}

}  // namespace console
