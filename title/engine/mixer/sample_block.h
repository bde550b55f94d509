// A block of sound on its way to the speakers, and what fills one.
#pragma once

#include <array>
#include <bitset>
#include <cstdint>

namespace title {

struct SampleBlock {
  static constexpr uint32_t kMaxChannels = 16;
  static constexpr uint32_t kMaxFrames = 128;
  static constexpr float kStandardRate = 48000;  ///< of all that leaves a voice

  uint32_t frames = kMaxFrames;  ///< how many the caller wants, or has
  float rate = kStandardRate;
  uint32_t channels = 0;               ///< those in use; none when nothing came, as from a voice that pauses
  std::bitset<kMaxChannels> isActive;  ///< the others are silent, whatever their samples hold
  alignas(16) std::array<std::array<float, kMaxFrames>, kMaxChannels> samples;  ///< not cleared when the block is made
};

class SampleSource {
 public:
  virtual ~SampleSource() = default;
  /// Fills the next `block.frames` frames, and sets `channels`, `isActive` and `rate`.
  virtual void Render(SampleBlock& block) = 0;
};

}  // namespace title
