// Where the effects leave the title: the output asks for blocks, and all that changes what they hold takes the lock.
#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <span>

#include "title/engine/mixer/downmix.h"
#include "title/engine/mixer/sample_block.h"

namespace title {

/// Changes all that is heard, right before it leaves.
class OutputStage {
 public:
  virtual ~OutputStage() = default;
  virtual void Process(SampleBlock& block) = 0;
};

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

  // The engine offers these as well; this game plays its sounds as they are mixed.

  void SetDownmix(DownmixMode mode);
  DownmixMode GetDownmix() const { return downmix_.Mode(); }
  /// The stage gets what the downmix has made. False while there is another one.
  bool Insert(OutputStage& stage);
  void Remove(OutputStage& stage);
  /// Called with (0, 0) before each rendering and with (1, frames) after it, under the lock. Null: none.
  using RenderHook = std::function<void(uint32_t phase, uint32_t frames)>;
  void SetRenderHook(RenderHook hook);

 private:
  mutable std::recursive_mutex mutex_;
  SampleSource* source_ = nullptr;
  Downmix downmix_;
  OutputStage* stage_ = nullptr;
  RenderHook hook_;
  uint64_t time_ = 0;
  SampleBlock block_;
};

/// The title's, which its output plays.
SoundContext& SoundContextGet();

}  // namespace title
