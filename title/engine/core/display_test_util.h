// For tests: a display whose time passes only while the title works or waits.
#pragma once

#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"

namespace title {

class TestDisplay : public FrameDisplay {
 public:
  /// A swap waits for the monitor's next refresh.
  explicit TestDisplay(double refreshRate = 1e6) : refreshTime_(1e6 / refreshRate) { FrameSetDisplay(this); }
  ~TestDisplay() {
    FrameTimingInit();  // nobody after this one is late
    FrameSetDisplay(nullptr);
  }

  /// Starts a second before it wraps around.
  uint32_t Clock() override { return static_cast<uint32_t>(std::llround(time_)) - 1'000'000; }
  uint32_t Blanks() override { return static_cast<uint32_t>(std::floor(time_ / kBlankTime + 1e-6)); }
  void WaitForBlank(uint32_t blanks) override { time_ = std::max(time_, (blanks + 1) * kBlankTime); }
  void Present() override { time_ = (std::floor(time_ / refreshTime_ + 1e-6) + 1) * refreshTime_; }

  void Work(double microseconds) { time_ += microseconds; }
  double Seconds() const { return time_ / 1e6; }

 private:
  static constexpr double kBlankTime = 1e6 / 60;

  double refreshTime_;
  double time_ = 0;
};

}  // namespace title
