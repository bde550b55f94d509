#include "runtime/audio/resampler.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace audio {
namespace {

// A windowed sinc. It passes 82 % of the band and is 90 dB down where the band ends.
constexpr size_t kZeroCrossings = 32;
constexpr size_t kStepsPerCrossing = 256;
constexpr double kCutoff = 0.91;
constexpr double kWindowShape = 9;

double Filter(double x) {
  if (x >= kZeroCrossings) return 0;
  const double angle = std::numbers::pi * kCutoff * x;
  const double sinc = x == 0 ? 1 : std::sin(angle) / angle;
  const double rest = x / kZeroCrossings;
  const double window =
      std::cyl_bessel_i(0, kWindowShape * std::sqrt(1 - rest * rest)) / std::cyl_bessel_i(0, kWindowShape);
  return kCutoff * sinc * window;
}

/// One side of the filter; a zero follows its end.
const std::vector<float>& FilterTable() {
  static const std::vector<float> table = [] {
    std::vector<float> values(kZeroCrossings * kStepsPerCrossing + 2);
    for (size_t i = 0; i < values.size(); ++i) values[i] = static_cast<float>(Filter(double(i) / kStepsPerCrossing));
    return values;
  }();
  return table;
}

/// A faster input is filtered down to what the output can hold.
double Stretch(double step) { return std::max(step, 1.0); }
/// How many frames the filter sees on either side.
size_t Reach(double step) { return static_cast<size_t>(kZeroCrossings * Stretch(step)); }

}  // namespace

Resampler::Resampler(uint32_t channels, double maximumStep) : reach_(Reach(maximumStep)) {
  const size_t room = 2 * reach_ + static_cast<size_t>(std::ceil(kBlockFrames * maximumStep)) + 2;
  input_.assign(channels, std::vector<float>(room));
  weights_.resize(2 * reach_);
  FilterTable();  // it is made here, not while mixing
  Reset();
}

void Resampler::Reset() {
  frames_ = 0;
  AddSilence(2 * reach_);
  position_ = reach_;
}

void Resampler::AddSilence(size_t count) {
  for (auto& channel : input_) std::fill_n(channel.begin() + frames_, count, 0.f);
  AddFrames(count);
}

size_t Resampler::FramesWanted(double step) const {
  const size_t end = static_cast<size_t>(position_ + (kBlockFrames - 1) * step) + reach_ + 1;
  return end > frames_ ? end - frames_ : 0;
}

void Resampler::Read(double step, Block& output) {
  if (step == 1 && position_ == reach_) {
    for (size_t c = 0; c < input_.size(); ++c) std::copy_n(input_[c].begin() + reach_, kBlockFrames, output[c].begin());
  } else {
    for (size_t frame = 0; frame < kBlockFrames; ++frame) Interpolate(position_ + frame * step, step, output, frame);
  }

  position_ += kBlockFrames * step;
  const size_t passed = static_cast<size_t>(position_) - reach_;
  for (auto& channel : input_) std::copy(channel.begin() + passed, channel.begin() + frames_, channel.begin());
  frames_ -= passed;
  position_ -= passed;
}

void Resampler::Interpolate(double position, double step, Block& output, size_t frame) {
  const std::vector<float>& table = FilterTable();
  const double stretch = Stretch(step);
  const size_t first = static_cast<size_t>(position) + 1 - Reach(step);
  const size_t count = 2 * Reach(step);
  for (size_t i = 0; i < count; ++i) {
    const double distance = std::abs(first + i - position) / stretch * kStepsPerCrossing;
    const size_t entry = static_cast<size_t>(distance);
    const float between = static_cast<float>(distance - entry);
    weights_[i] = (table[entry] + (table[entry + 1] - table[entry]) * between) / static_cast<float>(stretch);
  }
  for (size_t c = 0; c < input_.size(); ++c) {
    output[c][frame] = std::inner_product(&weights_[0], &weights_[count], &input_[c][first], 0.f);
  }
}

}  // namespace audio
