// Where the effects leave the title: the output asks for blocks, and all that changes what they hold takes the lock.
#pragma once

#include <cstdint>
#include <mutex>
#include <span>

#include "title/engine/mixer/sample_block.h"

namespace title {

class SoundContext {
 public:
  /// The source is rendered under the lock, on the output's thread. Null: silence.
  void SetSource(SampleSource* source);

  /// Fills the next `frames` frames, a multiple of SampleBlock::kMaxFrames, of each channel. The channels are speakers;
  /// those that the source doesn't have are silent.
  void Render(std::span<float* const> channels, uint32_t frames);

  /// Nothing is rendered while this is held. A thread that holds it may take it again. What changes together (a start,
  /// its volume and its levels) is done under one lock, and so is heard from the same sample on.
  [[nodiscard]] std::unique_lock<std::recursive_mutex> Lock() { return std::unique_lock(mutex_); }

  /// How many frames were asked for so far, at SampleBlock::kStandardRate.
  uint64_t Time() const;

 private:
  mutable std::recursive_mutex mutex_;
  SampleSource* source_ = nullptr;
  uint64_t time_ = 0;
  SampleBlock block_;
};

/// The title's, which its output plays.
SoundContext& SoundContextGet();

}  // namespace title
