/*
 * Resamples a sound by linear interpolation between neighbouring frames. Render pulls input in
 * runs through input_, and carries the last two frames and a fixed-point position on to the next
 * run or block, so that the joins are smooth. Reset must come before another sound, or the old
 * one's last frames blend into it.
 */
#include "title/engine/mixer/rate_converter.h"

#include <algorithm>

namespace title {

void RateConverter::SetRatio(double ratio) {
  constexpr double kLeast = 1.0 / 128, kMost = 128;
  ratio_ = static_cast<uint64_t>(std::max(kLeast, std::min(ratio, kMost)) * kOne);  // the least if it isn't a number
}

void RateConverter::Reset() {
  position_ = kOne;
  last_ = {};
}

void RateConverter::Render(SampleSource& source, SampleBlock& block) {
  block.isActive = {};
  for (uint32_t rendered = 0; rendered < block.frames;) {
    // In runs, for each of which the source has no more than a block to give.
    const uint32_t left = block.frames - rendered;
    // The two remembered frames come first, so the whole part of the last position is the count of
    // new ones: from position 1 at ratio 2, 128 frames would need 255, so 128 are taken and 64
    // come out.
    const auto taken =
        static_cast<uint32_t>(std::min<uint64_t>((position_ + (left - 1) * ratio_) / kOne, SampleBlock::kMaxFrames));
    if (taken > 0) {
      input_.frames = taken;
      source.Render(input_);
    }
    block.channels = input_.channels;
    if (block.channels == 0) return;

    // All whose position lies before the last frame that was taken.
    const uint64_t room = (taken + 1) * kOne - position_;
    const auto frames = static_cast<uint32_t>(std::min<uint64_t>((room + ratio_ - 1) / ratio_, left));
    for (uint32_t channel = 0; channel < block.channels; ++channel) {
      float* output = &block.samples[channel][rendered];
      std::array<float, 2>& last = last_[channel];
      if (!input_.isActive[channel]) {
        // Else the old sound would blend into the first frame after the silence.
        last = {};
        std::fill_n(output, frames, 0.0f);
        continue;
      }
      std::array<float, SampleBlock::kMaxFrames + 2> samples;
      std::ranges::copy(last, samples.begin());
      std::copy_n(input_.samples[channel].begin(), taken, samples.begin() + last.size());
      uint64_t position = position_;
      for (uint32_t i = 0; i < frames; ++i, position += ratio_) {
        const float* pair = &samples[position / kOne];
        const float fraction = static_cast<int32_t>(position % kOne / 2) * 0x1p-31f;
        output[i] = pair[0] + (pair[1] - pair[0]) * fraction;
      }
      last = {samples[taken], samples[taken + 1]};
      block.isActive[channel] = true;
    }
    // The difference may wrap, but the sum is right: 2 + 127 - 128 gives 1.
    position_ += frames * ratio_ - taken * kOne;
    rendered += frames;
  }
}

}  // namespace title
