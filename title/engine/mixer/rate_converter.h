// Brings a sound from its own rate to another, and so changes its pitch.
#pragma once

#include <array>

#include "title/engine/mixer/sample_block.h"

namespace title {

class RateConverter {
 public:
  /// How many frames of the sound pass for one that is heard: 1/128 to 128.
  void SetRatio(double ratio);
  /// Another sound begins.
  void Reset();

  /// Takes no more of the source than the block needs.
  void Render(SampleSource& source, SampleBlock& block);

 private:
  // In frames of the source, with 32 bits behind the point.
  static constexpr uint64_t kOne = uint64_t{1} << 32;
  uint64_t ratio_ = kOne;
  uint64_t position_ = kOne;  // of the next frame, from the older one of the last two

  std::array<std::array<float, 2>, SampleBlock::kMaxChannels> last_{};  // frames of the source
  SampleBlock input_;
};

}  // namespace title
