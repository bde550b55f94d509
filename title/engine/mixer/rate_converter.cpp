#include "title/engine/mixer/rate_converter.h"

#include <algorithm>

namespace title {

void RateConverter::SetRatio(double ratio) { ratio_ = std::clamp(ratio, 1.0 / 128, 128.0); }

void RateConverter::Reset() {
  position_ = 1;
  last_ = {};
}

void RateConverter::Render(SampleSource& source, SampleBlock& block) {
  block.isActive = {};
  for (uint32_t rendered = 0; rendered < block.frames;) {
    // In runs, for each of which the source has no more than a block to give.
    const double lastPosition = position_ + (block.frames - rendered - 1) * ratio_;
    const uint32_t taken = static_cast<uint32_t>(std::min<double>(lastPosition, SampleBlock::kMaxFrames));
    if (taken > 0) {
      input_.frames = taken;
      source.Render(input_);
    }
    block.channels = input_.channels;
    if (block.channels == 0) return;

    std::array<uint32_t, SampleBlock::kMaxFrames> before;
    std::array<float, SampleBlock::kMaxFrames> fraction;
    uint32_t frames = 0;
    for (; rendered + frames < block.frames && position_ < taken + 1; ++frames, position_ += ratio_) {
      before[frames] = static_cast<uint32_t>(position_);
      fraction[frames] = static_cast<float>(position_ - before[frames]);
    }
    position_ -= taken;

    for (uint32_t channel = 0; channel < block.channels; ++channel) {
      float* output = &block.samples[channel][rendered];
      std::array<float, 2>& last = last_[channel];
      if (!input_.isActive[channel]) {
        last = {};
        std::fill_n(output, frames, 0.0f);
        continue;
      }
      std::array<float, SampleBlock::kMaxFrames + 2> samples;
      std::ranges::copy(last, samples.begin());
      std::copy_n(input_.samples[channel].begin(), taken, samples.begin() + last.size());
      for (uint32_t i = 0; i < frames; ++i) {
        const float* pair = &samples[before[i]];
        output[i] = pair[0] + (pair[1] - pair[0]) * fraction[i];
      }
      last = {samples[taken], samples[taken + 1]};
      block.isActive[channel] = true;
    }
    rendered += frames;
  }
}

}  // namespace title
