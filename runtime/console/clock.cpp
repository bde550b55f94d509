/*
 * Derives the console's tick, performance and system times from two host clocks: the monotonic one
 * for intervals, the real-time one for dates.
 */
#include "runtime/console/clock.h"

#include <ctime>

namespace console {
namespace {

constexpr uint64_t kNanoseconds = 1'000'000'000;

uint64_t Monotonic() {
  timespec time{};
  clock_gettime(CLOCK_MONOTONIC, &time);
  return time.tv_sec * kNanoseconds + time.tv_nsec;
}

}  // namespace

// The cast keeps the low 32 bits, so the count starts again at 0 after about 49.7 days.
uint32_t GetTickCount() { return static_cast<uint32_t>(Monotonic() / 1'000'000); }

// One count is 1,000,000,000 / 50,000,000 = 20 ns.
uint64_t QueryPerformanceCounter() { return Monotonic() / (kNanoseconds / kPerformanceFrequency); }

uint64_t KeQuerySystemTime() {
  timespec time{};
  clock_gettime(CLOCK_REALTIME, &time);
  return FileTime(time.tv_sec, time.tv_nsec);
}

uint64_t FileTime(int64_t seconds, int64_t nanoseconds) {
  constexpr int64_t kFrom1601To1970 = 11'644'473'600;
  return (seconds + kFrom1601To1970) * 10'000'000 + nanoseconds / 100;
}

}  // namespace console
