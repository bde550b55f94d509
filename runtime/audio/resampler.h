// Reads a stream of samples at any speed without the tones that plain interpolation adds.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "runtime/audio/audio.h"

namespace audio {

inline constexpr size_t kBlockFrames = 256;

/// What is mixed at a time: one row of samples for each channel.
using Block = std::array<std::array<float, kBlockFrames>, kMaximumChannels>;

/// The output lies behind the input by a constant time, so that the speed can change at any block.
class Resampler {
 public:
  /// A step is how many frames of the input pass for one of the output.
  Resampler(uint32_t channels, double maximumStep);

  /// How many frames the input needs before the next block can be read.
  size_t FramesWanted(double step) const;
  /// Where a channel's next frames go, until AddFrames tells how many there are.
  float* Tail(uint32_t channel) { return input_[channel].data() + frames_; }
  void AddFrames(size_t count) { frames_ += count; }
  void AddSilence(size_t count);

  void Read(double step, Block& output);
  /// Forgets the input.
  void Reset();

 private:
  void Interpolate(double position, double step, Block& output, size_t frame);
  const float* WeightsAt(double place);
  void MakeStretchedWeights(double position, double step, size_t first);

  const size_t reach_;  // frames that the slowest filter sees on either side
  std::vector<std::vector<float>> input_;
  size_t frames_ = 0;
  double position_ = 0;         // of the next output, in the input
  std::vector<float> weights_;  // of the frames around an output, kept to allocate nothing while mixing

  /// The weights for a place between two frames. At 32, 24 or 16 kHz the same few places come again and again.
  struct Place {
    double place = -1;
    std::vector<float> weights;
  };
  std::array<Place, 6> places_;
  size_t nextPlace_ = 0;
};

}  // namespace audio
