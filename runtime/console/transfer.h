// Reads and writes of open host files; overlapped ones are done by a few host threads.
#pragma once

#include <cstdint>

#include "runtime/console/file.h"

namespace console {

enum class Direction { Read, Write };

struct Transfer {
  int file;
  Direction direction;
  void* buffer;
  uint32_t size;
  std::filesystem::path target;  ///< gets the file's contents with each write, unless it is empty
};

/// At once, at `offset`. Returns the error.
uint32_t RunTransfer(const Transfer& transfer, uint64_t offset, uint32_t* transferred);

/// In turn, at the record's offset.
void QueueTransfer(const Transfer& transfer, Overlapped* overlapped);
void WaitForTransfer(const Overlapped& overlapped);
/// None of the file's transfers runs, or starts any more, when this returns.
void CancelTransfers(int file);

/// For tests of a slow disk: overlapped transfers wait until they are let through.
void HoldTransfers(bool held);
/// Lets those through that wait now, and returns when all have ended.
void RunHeldTransfers();

}  // namespace console
