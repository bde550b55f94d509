/*
 * Folds each adjustment into the ones before it, and turns a band in Hz into two cuts on a
 * logarithmic scale from 0 to 1.
 */
#include "title/engine/mixer/sound_settings.h"

#include <algorithm>
#include <cmath>

namespace title {
namespace {

constexpr float kLowestEdge = 24, kHighestEdge = 24000;

/// Where a frequency lies on the scale of the spectrum's edges.
float ScaleOf(float frequency) {
  return std::log(std::clamp(frequency, kLowestEdge, kHighestEdge) / kLowestEdge) /
         std::log(kHighestEdge / kLowestEdge);
}

}  // namespace

void Parameter::Add(float value) { offset = std::fma(gain, value, offset); }

void Parameter::Merge(const Parameter& next) {
  // Needs the gain from before this merge, so it comes ahead of the product.
  Add(next.offset);
  gain *= next.gain;
}

void SoundSettings::SetBand(float lowest, float highest) {
  if (lowest == 0 && highest == 0) highest = kHighestEdge;
  lowCut = {ScaleOf(lowest), 0};
  highCut = {1 - ScaleOf(highest), 0};
}

}  // namespace title
