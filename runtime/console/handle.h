// Handles: the numbers by which the title names its open files, events, threads and other system objects.
#pragma once

#include <cstdint>

namespace console {

using Handle = uint32_t;

inline constexpr Handle kInvalidHandle = 0xFFFFFFFF;

/// False, with kErrorInvalidHandle, when the handle isn't open. A file's reads have ended when this returns.
bool CloseHandle(Handle handle);

}  // namespace console
