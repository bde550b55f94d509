// Gives samples back a set time later.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>

#include "title/engine/core/containers.h"

namespace title {

class DelayLine {
 public:
  /// At least one frame.
  explicit DelayLine(uint32_t frames = 1) : samples_(std::max(frames, 1u)) {}

  float Delayed() const { return samples_[next_]; }
  void Push(float sample) {
    samples_[next_] = sample;
    if (++next_ == samples_.size()) next_ = 0;
  }

 private:
  Vector<float> samples_;
  size_t next_ = 0;
};

}  // namespace title
