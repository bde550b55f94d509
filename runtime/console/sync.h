// Events, mutexes and semaphores, the waits for them, and the critical section.
#pragma once

#include <atomic>
#include <cstdint>
#include <span>

#include "runtime/console/handle.h"

namespace console {

Handle CreateEvent(bool manualReset, bool signalled);
bool SetEvent(Handle event);
bool ResetEvent(Handle event);

/// Its owner may take it again; each wait needs a release.
Handle CreateMutex(bool owned = false);
bool ReleaseMutex(Handle mutex);  ///< false: the calling thread doesn't own it

Handle CreateSemaphore(uint32_t count, uint32_t maximum);
bool ReleaseSemaphore(Handle semaphore, uint32_t count = 1, uint32_t* previous = nullptr);

inline constexpr uint32_t kInfinite = 0xFFFFFFFF;

enum WaitResult : uint32_t {
  kWaitObject0 = 0,      ///< plus the index of the object that ended the wait
  kWaitAbandoned = 128,  ///< likewise, for a mutex whose owner ended without a release; the caller owns it now
  kWaitTimeout = 258,
  kWaitFailed = 0xFFFFFFFF,
};

/// For events, mutexes, semaphores and threads; a thread is signalled when it has ended.
uint32_t WaitForSingleObject(Handle object, uint32_t milliseconds = kInfinite);
uint32_t WaitForMultipleObjects(std::span<const Handle> objects, bool all, uint32_t milliseconds = kInfinite);

/// A recursive lock of three words that may lie in any memory; zeros are a free one. Works with std::lock_guard.
class CriticalSection {
 public:
  void lock();
  bool try_lock();
  void unlock();

 private:
  enum State : uint32_t { kFree, kTaken, kContended };

  std::atomic<uint32_t> state_ = kFree;
  std::atomic<uint32_t> owner_ = 0;
  uint32_t depth_ = 0;
};

}  // namespace console
