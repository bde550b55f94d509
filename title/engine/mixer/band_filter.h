// Lets a band of the spectrum through: half the power is left at its edges, and a fourth an octave beyond.
#pragma once

#include <span>

namespace title {

class BandFilter {
 public:
  /// What the samples before leave behind; one for each channel.
  struct History {
    float in1 = 0, in2 = 0, out1 = 0, out2 = 0;
  };

  BandFilter() = default;  ///< lets all through
  /// In Hz. The edges are brought in order, and below half the sample rate.
  BandFilter(float rate, float low, float high);

  float Next(History& history, float sample) const {
    // The latest result comes last, because the next sample waits for it.
    const float result = b0_ * sample + b2_ * history.in2 - a2_ * history.out2 - a1_ * history.out1;
    history = {sample, history.in1, result, history.out1};
    return result;
  }
  void Filter(History& history, std::span<float> samples) const;

 private:
  float b0_ = 1, b2_ = 0, a1_ = 0, a2_ = 0;
};

}  // namespace title
