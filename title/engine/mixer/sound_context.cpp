#include "title/engine/mixer/sound_context.h"

#include <algorithm>

namespace title {

void SoundContext::SetSource(SampleSource* source) {
  const auto lock = Lock();
  source_ = source;
}

void SoundContext::Render(std::span<float* const> channels, uint32_t frames) {
  const auto lock = Lock();
  for (uint32_t begin = 0; begin < frames; begin += SampleBlock::kMaxFrames) {
    block_.frames = SampleBlock::kMaxFrames;
    block_.channels = 0;
    if (source_) source_->Render(block_);
    for (uint32_t channel = 0; channel < channels.size(); ++channel) {
      float* samples = channels[channel] + begin;
      if (channel < block_.channels && block_.isActive[channel]) {
        std::ranges::copy(block_.samples[channel], samples);
      } else {
        std::fill_n(samples, SampleBlock::kMaxFrames, 0.f);
      }
    }
  }
  time_ += frames;
}

uint64_t SoundContext::Time() const {
  const std::scoped_lock lock(mutex_);
  return time_;
}

SoundContext& SoundContextGet() {
  static SoundContext context;
  return context;
}

}  // namespace title
