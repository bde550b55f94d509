/*
 * Keeps the latest frame durations in milliseconds, shifting out the oldest at each Tick; Last
 * copies them under the same lock.
 */
#include "runtime/app/frame_times.h"

#include <algorithm>

namespace rex {

void FrameTimes::Tick() {
  std::lock_guard lock(mutex_);
  const auto now = std::chrono::steady_clock::now();
  std::shift_left(times_.begin(), times_.end(), 1);
  times_.back() = std::chrono::duration<float, std::milli>(now - previous_).count();
  previous_ = now;
}

FrameTimes::Milliseconds FrameTimes::Last() const {
  std::lock_guard lock(mutex_);
  return times_;
}

}  // namespace rex
