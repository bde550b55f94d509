/*
 * Shapes the sound of one voice and brings it to the standard rate. Render pulls from the rate
 * converter, which pulls from shaped_, which calls RenderShaped: envelope and filter thus work at
 * the sound's own rate, before the pitch changes. Start works out the ratio and the filter again,
 * since both depend on that rate.
 */
#include "title/engine/mixer/sample_chain.h"

#include <algorithm>
#include <cmath>

namespace title {
namespace {

constexpr float kLowestFrequency = 24, kHighestFrequency = 24000;
constexpr float kCentsPerOctave = 1200, kLargestPitch = 7 * kCentsPerOctave;

/// From its part of the scale.
float Frequency(float part) {
  // Equal steps are equal intervals: 0.5 gives 24 * sqrt(1000), about 759 Hz.
  return kLowestFrequency * std::pow(kHighestFrequency / kLowestFrequency, std::clamp(part, 0.0f, 1.0f));
}

}  // namespace

void SampleChain::Start(uint32_t rate) {
  rate_ = static_cast<float>(rate);
  envelope_.Start(rate_);
  histories_ = {};
  DesignFilter();
  rateConverter_.Reset();
  rateConverter_.SetRatio(pitch_ * rate_ / SampleBlock::kStandardRate);
  isDelayed_ = startDelay_ > 0;
  delayedFrames_ = 0;
}

void SampleChain::Release() {
  isDelayed_ = false;
  envelope_.Release();
}

void SampleChain::Stop() {
  isDelayed_ = false;
  envelope_.Stop();
}

void SampleChain::SetPitch(float cents) {
  pitch_ = std::exp2(std::clamp(cents, -kLargestPitch, kLargestPitch) / kCentsPerOctave);
  rateConverter_.SetRatio(pitch_ * rate_ / SampleBlock::kStandardRate);
}

void SampleChain::SetBand(float lowest, float highest) {
  if (lowest == lowest_ && highest == highest_) return;
  lowest_ = lowest;
  highest_ = highest;
  DesignFilter();
}

void SampleChain::DesignFilter() {
  if (lowest_ <= 0 && highest_ >= 1) {
    filter_.reset();
    // A filter that is set later must not begin with what an earlier one remembered.
    histories_ = {};
  } else {
    filter_.emplace(rate_, Frequency(lowest_), Frequency(highest_));
  }
}

void SampleChain::RenderShaped(SampleBlock& block) {
  sound_.Render(block);
  envelope_.Apply(block);
  if (!filter_) return;
  for (uint32_t channel = 0; channel < block.channels; ++channel) {
    if (block.isActive[channel])
      filter_->Filter(histories_[channel], std::span(block.samples[channel]).first(block.frames));
  }
}

void SampleChain::Render(SampleBlock& block) {
  block.rate = SampleBlock::kStandardRate;
  block.channels = 0;
  block.isActive = {};
  // This comes first, so that in a pause neither the start delay nor the sound moves on.
  if (isPaused_) return;
  if (!isDelayed_) return rateConverter_.Render(shaped_, block);

  block.channels = 1;
  delayedFrames_ += block.frames;
  // Looked at once a block, so the sound starts on a block's edge: 10 ms are 480 frames, but 512
  // pass.
  isDelayed_ = startDelay_ > static_cast<float>(delayedFrames_) / SampleBlock::kStandardRate * 1000;
}

}  // namespace title
