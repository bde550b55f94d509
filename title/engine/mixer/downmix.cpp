/*
 * Folds a block's speakers into one or two front channels, with the low-frequency channel left
 * out, mixed in or kept beside them. Fold sums the speakers in a buffer of its own, then replaces
 * the front channels and the block's marks.
 */
#include "title/engine/mixer/downmix.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <span>

#include "title/engine/mixer/mixer.h"

namespace title {
namespace {

constexpr float kHalfPower = 0.70710678f;

/// How loud each speaker's channel is on the left and on the right one.
constexpr std::array<std::array<float, 2>, kSpeakers> kSides{{{1, 0},
                                                              {0, 1},
                                                              {kHalfPower, 0},
                                                              {0, kHalfPower},
                                                              {kHalfPower, kHalfPower},
                                                              {kHalfPower, kHalfPower},
                                                              {0.5f, 0},
                                                              {0, 0.5f}}};

}  // namespace

void Downmix::Fold(SampleBlock& block) {
  if (mode_ == DownmixMode::None) return;
  // Relies on the order of DownmixMode, three modes to a form: TwinMonoWithLow is 5, so form is 1
  // and low is 1.
  const uint32_t form = (static_cast<uint32_t>(mode_) - 1) / 3, low = (static_cast<uint32_t>(mode_) - 1) % 3;
  const bool isTwin = form == 1, isStereo = form == 2, foldsLow = low == 1, keepsLow = low == 2;

  // Summed apart, as the front channels are sources too and must not change before they are read.
  std::array<std::array<float, SampleBlock::kMaxFrames>, 2> folded{};
  std::bitset<SampleBlock::kMaxChannels> isActive;
  const auto add = [&](uint32_t speaker, uint32_t to, float gain) {
    if (gain == 0) return;
    for (uint32_t i = 0; i < block.frames; ++i) folded[to][i] += gain * block.samples[speaker][i];
    isActive[to] = true;
  };
  for (uint32_t speaker = 0; speaker < std::min<uint32_t>(block.channels, kSpeakers); ++speaker) {
    if (!block.isActive[speaker]) continue;
    if (speaker == kLowFrequency) {
      isActive[speaker] = keepsLow;
      if (!foldsLow) continue;
      // Filters the block's own samples in place; history_ carries the filter on into the next
      // block.
      lowPass_.Filter(history_, std::span(block.samples[speaker]).first(block.frames));
    }
    const auto [left, right] = kSides[speaker];
    if (isStereo) {
      add(speaker, kFrontLeft, left);
      add(speaker, kFrontRight, right);
    } else {
      // On one channel a front speaker comes in at 0.71, and one that is at half power on both
      // sides at 1.
      add(speaker, kFrontLeft, kHalfPower * (left + right));
    }
  }
  if (isTwin) {
    folded[kFrontRight] = folded[kFrontLeft];
    isActive[kFrontRight] = isActive[kFrontLeft];
  }
  block.samples[kFrontLeft] = folded[kFrontLeft];
  block.samples[kFrontRight] = folded[kFrontRight];
  // Silences the folded speakers, also those that the channel count still takes in when the low
  // one is kept.
  block.isActive = isActive;
  block.channels = keepsLow ? kLowFrequency + 1 : isTwin || isStereo ? 2 : 1;
}

}  // namespace title
