// The record of a service that goes on by itself: a transfer, a dialog.
#pragma once

#include <cstdint>

#include "runtime/console/handle.h"

namespace console {

/// It belongs to the system until the service has ended.
struct Overlapped {
  uint32_t status = 0;       ///< for HasOverlappedIoCompleted
  uint32_t transferred = 0;  ///< bytes of a transfer
  uint32_t offset = 0;
  uint32_t offsetHigh = 0;
  Handle event = 0;  ///< signalled at the end; 0: none
};

bool HasOverlappedIoCompleted(const Overlapped& overlapped);

/// For services: marks the record as theirs, and gives it back with the result.
void BeginOverlapped(Overlapped* overlapped);
void CompleteOverlapped(Overlapped* overlapped, uint32_t error, uint32_t transferred = 0);

}  // namespace console
