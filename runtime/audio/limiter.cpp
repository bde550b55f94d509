#include "runtime/audio/limiter.h"

#include <algorithm>
#include <cmath>

namespace audio {

void Limiter::Apply(Block& block) {
  constexpr float kRecovery = 0.005f;  // in a block: half a second after the loudest moments

  std::array<float, kBlockFrames> peaks{};
  for (const auto& channel : block) {
    for (size_t i = 0; i < peaks.size(); ++i) peaks[i] = std::max(peaks[i], std::abs(channel[i]));
  }
  const float loudest = *std::ranges::max_element(peaks);
  const float gain = std::min({1.f, 1 / loudest, gain_ + kRecovery});
  if (gain == 1 && gain_ == 1) return;

  // It falls before the first sample that would be too loud, and rises over the whole block.
  const auto end =
      gain < gain_ ? std::ranges::find_if(peaks, [this](float peak) { return peak * gain_ > 1; }) : peaks.end();
  const float way = static_cast<float>(end - peaks.begin());
  for (auto& channel : block) {
    for (size_t i = 0; i < peaks.size(); ++i) {
      channel[i] *= i < way ? std::lerp(gain_, gain, static_cast<float>(i) / way) : gain;
    }
  }
  gain_ = gain;
}

}  // namespace audio
