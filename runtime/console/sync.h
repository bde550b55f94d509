// Events, and the waits for them and for threads.
#pragma once

#include <cstdint>
#include <span>

#include "runtime/console/handle.h"

namespace console {

Handle CreateEvent(bool manualReset, bool signalled);
bool SetEvent(Handle event);
bool ResetEvent(Handle event);

inline constexpr uint32_t kInfinite = 0xFFFFFFFF;

enum WaitResult : uint32_t {
  kWaitObject0 = 0,  ///< plus the index of the object that ended the wait
  kWaitTimeout = 258,
  kWaitFailed = 0xFFFFFFFF,
};

/// A thread is signalled when it has ended.
uint32_t WaitForSingleObject(Handle object, uint32_t milliseconds = kInfinite);
uint32_t WaitForMultipleObjects(std::span<const Handle> objects, bool all, uint32_t milliseconds = kInfinite);

}  // namespace console
