/*
 * Marks a request as pending and later as done, with the record's status as the signal between
 * threads.
 */
#include "runtime/console/overlapped.h"

#include <atomic>

#include "runtime/console/error.h"
#include "runtime/console/sync.h"

namespace console {
namespace {

std::atomic_ref<uint32_t> Status(const Overlapped& overlapped) {
  // atomic_ref needs a mutable reference, even just to read.
  return std::atomic_ref(const_cast<uint32_t&>(overlapped.status));
}

}  // namespace

bool HasOverlappedIoCompleted(const Overlapped& overlapped) {
  return Status(overlapped).load(std::memory_order_acquire) != kErrorIoPending;
}

void BeginOverlapped(Overlapped* overlapped) {
  overlapped->transferred = 0;
  // Relaxed is enough, as there is no result to publish yet.
  Status(*overlapped).store(kErrorIoPending, std::memory_order_relaxed);
  if (overlapped->event) ResetEvent(overlapped->event);
}

void CompleteOverlapped(Overlapped* overlapped, uint32_t error, uint32_t transferred) {
  const Handle event = overlapped->event;  // the record is the title's as soon as its status has changed
  overlapped->transferred = transferred;
  // Pairs with the acquire above: whoever sees the request done also sees transferred.
  Status(*overlapped).store(error, std::memory_order_release);
  if (event) SetEvent(event);
}

}  // namespace console
