/*
 * Shapes a sound's loudness with four ramps in turn: delay, attack, hold and decay. Start lays
 * them out and Apply moves through them block by block. Release and Stop go through End, which
 * puts one ramp to zero in place of what is left. The volume glides on its own and is multiplied
 * in.
 */
#include "title/engine/mixer/envelope.h"

#include <algorithm>

namespace title {

void Envelope::SetVolume(float volume, bool isAtOnce) {
  volume_ = volume;
  if (isAtOnce) reachedVolume_ = volume;
}

void Envelope::Start(float rate) {
  // Set first, as Frames counts with it.
  rate_ = rate;
  phase_ = Phase::Playing;
  ramps_ = {{{Frames(shape_.delay), 0},
             {Frames(shape_.attack), 1},
             {Frames(shape_.hold), 1},
             {Frames(shape_.decay), shape_.sustain}}};
  ramp_ = position_ = 0;
  from_ = 0;
  reachedVolume_ = volume_;
}

void Envelope::Release() {
  // Without a release of its own it ends as if it were stopped, and doesn't click.
  if (phase_ == Phase::Playing) End(Phase::Releasing, std::max(Frames(shape_.release), SampleBlock::kMaxFrames));
}

void Envelope::Stop() {
  if (phase_ == Phase::Playing || phase_ == Phase::Releasing) End(Phase::Stopping, SampleBlock::kMaxFrames);
}

void Envelope::End(Phase phase, uint32_t frames) {
  // Asked before SkipFinished, which passes ramps of no length: without delay and attack the level
  // would already be 1, though nothing was heard.
  const bool hasBegun = ramp_ || position_;
  SkipFinished();
  if (IsFinished()) return;
  phase_ = phase;
  from_ = hasBegun ? Level() : 0;  // what nobody has heard yet stays silent
  // The last slot, so that nothing plays after it. Level has to be read before this changes.
  ramp_ = ramps_.size() - 1;
  ramps_[ramp_] = {frames, 0};
  position_ = 0;
}

uint32_t Envelope::Frames(float milliseconds) const {
  constexpr float kLongest = 1 << 30;
  // 10 ms at a rate of 48000 are 480 frames; a negative time counts as none.
  return static_cast<uint32_t>(std::clamp(rate_ * milliseconds / 1000, 0.0f, kLongest));
}

void Envelope::SkipFinished() {
  for (; ramp_ < ramps_.size() && position_ == ramps_[ramp_].frames; ++ramp_) {
    from_ = ramps_[ramp_].level;
    position_ = 0;
  }
}

float Envelope::Level() const {
  if (ramp_ == ramps_.size()) return from_;
  const Ramp& ramp = ramps_[ramp_];
  // SkipFinished has to run first: a ramp of no length would divide by zero here.
  return from_ + (ramp.level - from_) * (static_cast<float>(position_) / static_cast<float>(ramp.frames));
}

/// The factors of the next samples: one ramp after the other, and the volume's on top.
void Envelope::FollowRamps(std::span<float> factors) {
  const float volumeStep = (volume_ - reachedVolume_) / static_cast<float>(factors.size());
  while (!factors.empty()) {
    SkipFinished();
    const bool isRamp = ramp_ < ramps_.size();
    const float level = Level(), step = isRamp ? (ramps_[ramp_].level - from_) / ramps_[ramp_].frames : 0;
    // With 40 frames left in the ramp and 128 to fill, 40 are done now and 88 in the next turns.
    const size_t frames = isRamp ? std::min<size_t>(factors.size(), ramps_[ramp_].frames - position_) : factors.size();
    for (int i = 0; i < static_cast<int>(frames); ++i) {
      factors[i] = (level + step * i) * (reachedVolume_ + volumeStep * i);
    }
    if (isRamp) position_ += frames;
    reachedVolume_ += volumeStep * frames;
    factors = factors.subspan(frames);
  }
  SkipFinished();
  // Set exactly, as the summed steps may be off by rounding and Apply compares the two for
  // equality.
  reachedVolume_ = volume_;
}

void Envelope::Apply(SampleBlock& block) {
  // For a block without channels the envelope stands still.
  if (block.channels == 0) return;
  SkipFinished();
  std::array<float, SampleBlock::kMaxFrames> factors;
  if (ramp_ == ramps_.size() && reachedVolume_ == volume_) {
    const float factor = from_ * volume_;
    // This also silences what comes before the first Start, when no ramp is left and the level is
    // 0.
    if (factor == 0) block.isActive = {};
    if (factor == 0 || factor == 1) return;
    factors.fill(factor);
  } else {
    FollowRamps(std::span(factors).first(block.frames));
  }
  for (uint32_t channel = 0; channel < block.channels; ++channel) {
    if (!block.isActive[channel]) continue;
    for (uint32_t i = 0; i < block.frames; ++i) block.samples[channel][i] *= factors[i];
  }
}

}  // namespace title
