// The console's clocks.
#pragma once

#include <cstdint>

namespace console {

uint32_t GetTickCount();  ///< milliseconds since the start; wraps

uint64_t QueryPerformanceCounter();
uint64_t QueryPerformanceFrequency();  ///< counts a second

uint64_t KeQuerySystemTime();  ///< 100 ns since 1601, UTC

}  // namespace console
