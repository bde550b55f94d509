// Folds what eight speakers play for those who have one or two.
#pragma once

#include <cstdint>

#include "title/engine/mixer/band_filter.h"
#include "title/engine/mixer/sample_block.h"

namespace title {

/// On one channel, the same on both front speakers, or on the left and the right one. The low-frequency channel is left
/// out, folded in, or keeps its own speaker.
enum class DownmixMode : uint8_t {
  None,  ///< all speakers play their own
  Mono,
  MonoWithLow,
  MonoBesideLow,
  TwinMono,
  TwinMonoWithLow,
  TwinMonoBesideLow,
  Stereo,
  StereoWithLow,
  StereoBesideLow,
};

class Downmix {
 public:
  /// A number that is no mode counts as None.
  void SetMode(DownmixMode mode) { mode_ = mode <= DownmixMode::StereoBesideLow ? mode : DownmixMode::None; }
  DownmixMode Mode() const { return mode_; }

  void Fold(SampleBlock& block);

 private:
  static constexpr float kHighestLow = 120;  // Hz, of the low-frequency channel

  DownmixMode mode_ = DownmixMode::None;
  BandFilter lowPass_{SampleBlock::kStandardRate, 1, kHighestLow};
  BandFilter::History history_;
};

}  // namespace title
