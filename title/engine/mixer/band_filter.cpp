#include "title/engine/mixer/band_filter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace title {

BandFilter::BandFilter(float rate, float low, float high) {
  high = std::max(std::min(high, rate / 2 - 1), 2.0f);
  low = std::max(std::min(low, high - 1), 1.0f);

  // The band-pass s B / (s^2 + s B + P) by the bilinear transform, with its edges where they shall be afterwards.
  const double edge1 = std::tan(std::numbers::pi * low / rate), edge2 = std::tan(std::numbers::pi * high / rate);
  const double width = edge2 - edge1, product = edge1 * edge2;
  const double scale = 1 / (1 + width + product);
  b0_ = static_cast<float>(width * scale);
  b2_ = -b0_;
  a1_ = static_cast<float>(2 * (product - 1) * scale);
  a2_ = static_cast<float>((1 - width + product) * scale);
}

void BandFilter::Filter(History& history, std::span<float> samples) const {
  History here = history;
  for (float& sample : samples) sample = Next(here, sample);
  // What fades for ever gets too small for the processor to be fast with.
  constexpr float kInaudible = 1e-15f;
  if (std::abs(here.out1) < kInaudible && std::abs(here.out2) < kInaudible) here.out1 = here.out2 = 0;
  history = here;
}

}  // namespace title
