// Reverberation: what a sound leaves behind in a large room, from four sides.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/mixer/band_filter.h"
#include "title/engine/mixer/delay_line.h"

namespace title {

struct ReverbSettings {
  static constexpr uint32_t kCombs = 9, kDiffusers = 5;

  float preDelay = 20;     ///< ms
  float decayTime = 3000;  ///< ms, until 60 dB are gone
  // Of each way that the sound takes round the room: how long it is (ms), and what the walls leave of the sound (Hz).
  std::array<float, kCombs> times = {30.1f, 33.7f, 37.9f, 41.3f, 45.1f, 49.9f, 53.3f, 58.7f, 61.7f};
  std::array<float, kCombs> lowEdges{};
  std::array<float, kCombs> highEdges = {8000, 7300, 6700, 6100, 5500, 4900, 4300, 3000, 3600};

  // For rooms of other sizes, which this game hasn't got. The ways differ by a part of the scale; 0: not at all.
  void ScaleTimes(float milliseconds, float spread);
  void ScaleBands(float low, float high, float lowSpread, float highSpread);
};

class Reverb {
 public:
  Reverb() { Apply({}); }
  /// Begins anew, from silence.
  void Apply(const ReverbSettings& settings);

  /// Front left and right, surround left and right.
  std::array<float, 4> Next(float sample);

 private:
  /// Blurs a sound in time, and leaves its spectrum as it is.
  struct Diffuser {
    float Next(float sample);
    DelayLine line;
  };
  struct Comb {
    float Next(float sample);
    DelayLine line;
    BandFilter filter;
    BandFilter::History history;
    float feedback = 0;
  };

  DelayLine preDelay_;
  std::array<Diffuser, ReverbSettings::kDiffusers> diffusers_;
  std::array<Comb, ReverbSettings::kCombs> combs_;
};

}  // namespace title
