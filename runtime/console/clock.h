// The console's clocks.
#pragma once

#include <cstdint>

namespace console {

uint32_t GetTickCount();  ///< milliseconds; wraps

uint64_t QueryPerformanceCounter();
inline constexpr uint64_t kPerformanceFrequency = 50'000'000;  ///< counts a second

uint64_t KeQuerySystemTime();  ///< 100 ns since 1601, UTC
/// The same for a time of the host, which counts from 1970.
uint64_t FileTime(int64_t seconds, int64_t nanoseconds);

}  // namespace console
