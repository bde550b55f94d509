/*
 * Replaces samples by their echoes, which go back into the delay line scaled by the feedback.
 */
#include "title/engine/mixer/echo.h"

#include "title/engine/mixer/sample_block.h"

namespace title {

void Echo::SetTime(float milliseconds) {
  constexpr float kLongest = 10'000;
  frames_ = static_cast<uint32_t>(std::clamp(milliseconds, 0.0f, kLongest) * SampleBlock::kStandardRate / 1000);
  line_ = DelayLine(frames_);
}

void Echo::SetFeedback(float gain) {
  feedback_ = gain;
  line_ = DelayLine(frames_);
}

void Echo::Render(std::span<float> samples) {
  for (float& sample : samples) {
    // Read before Push, which overwrites this very slot.
    const float echo = line_.Delayed();
    line_.Push(echo * feedback_ + sample);
    sample = echo;
  }
}

}  // namespace title
