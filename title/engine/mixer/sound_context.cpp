/*
 * Fills an output's speaker buffers block by block: the source renders into the one shared block,
 * the downmix folds it, the inserted stage changes the result, and then it is copied out. Render
 * holds the lock from the first hook call to the last, so a setter on another thread takes effect
 * between two calls and never between two blocks.
 */
#include "title/engine/mixer/sound_context.h"

#include <algorithm>
#include <utility>

namespace title {

void SoundContext::SetSource(SampleSource* source) {
  const auto lock = Lock();
  source_ = source;
}

void SoundContext::SetDownmix(DownmixMode mode) {
  const auto lock = Lock();
  downmix_.SetMode(mode);
}

bool SoundContext::Insert(OutputStage& stage) {
  const auto lock = Lock();
  if (stage_) return false;
  stage_ = &stage;
  return true;
}

void SoundContext::Remove(OutputStage& stage) {
  const auto lock = Lock();
  if (stage_ == &stage) stage_ = nullptr;
}

void SoundContext::SetRenderHook(RenderHook hook) {
  const auto lock = Lock();
  hook_ = std::move(hook);
}

void SoundContext::Render(std::span<float* const> channels, uint32_t frames) {
  const auto lock = Lock();
  if (hook_) hook_(0, 0);
  for (uint32_t begin = 0; begin < frames; begin += SampleBlock::kMaxFrames) {
    block_.frames = SampleBlock::kMaxFrames;
    // Without a source nothing raises this count again before the downmix, so the last block's
    // sound isn't repeated.
    block_.channels = 0;
    if (source_) source_->Render(block_);
    downmix_.Fold(block_);
    if (stage_) stage_->Process(block_);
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
  if (hook_) hook_(1, frames);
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
