// The course of a sound's loudness: up, down to a level that stays, and out when it is released.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "title/engine/mixer/sample_block.h"
#include "title/engine/mixer/sound_settings.h"

namespace title {

class Envelope {
 public:
  /// Holds from the next start, or for the release, on.
  void SetShape(const EnvelopeShape& shape) { shape_ = shape; }
  /// Reached within a block while the sound plays.
  void SetVolume(float volume, bool isAtOnce);

  /// `rate` is the sound's own.
  void Start(float rate);
  /// Out within the time that the shape says. Not again.
  void Release();
  /// Out within a block, also of a release.
  void Stop();
  /// Nothing is heard any more, until the next start.
  bool IsFinished() const { return phase_ != Phase::Idle && ramp_ == ramps_.size() && from_ == 0; }

  void Apply(SampleBlock& block);

 private:
  enum class Phase { Idle, Playing, Releasing, Stopping };
  struct Ramp {
    uint32_t frames;
    float level;  ///< at its end
  };

  uint32_t Frames(float milliseconds) const;
  void End(Phase phase, uint32_t frames);
  void SkipFinished();
  void FollowRamps(std::span<float> factors);
  float Level() const;

  EnvelopeShape shape_;
  Phase phase_ = Phase::Idle;
  float rate_ = SampleBlock::kStandardRate;

  std::array<Ramp, 4> ramps_{};
  size_t ramp_ = ramps_.size();  // the one that plays; behind the last the level stays
  uint32_t position_ = 0;        // in it
  float from_ = 0;               // the level at its start

  float volume_ = 1;
  float reachedVolume_ = 1;  // at the end of the last block
};

}  // namespace title
