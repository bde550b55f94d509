#include "runtime/audio/resampler.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>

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

/// The weights of all frames around an output, for each place between two frames. Only for an input that isn't faster.
using WeightRow = std::array<float, 2 * kZeroCrossings>;
const std::vector<WeightRow>& WeightRows() {
  static const std::vector<WeightRow> rows = [] {
    std::vector<WeightRow> values(kStepsPerCrossing + 1);
    for (size_t row = 0; row < values.size(); ++row) {
      for (size_t i = 0; i < values[row].size(); ++i) {
        const double distance = double(i) - (kZeroCrossings - 1) - double(row) / kStepsPerCrossing;
        values[row][i] = static_cast<float>(Filter(std::abs(distance)));
      }
    }
    return values;
  }();
  return rows;
}

/// As many numbers as the processor works on at a time.
using Lanes [[gnu::vector_size(16)]] = float;
constexpr size_t kLanes = sizeof(Lanes) / sizeof(float);

Lanes Load(const float* numbers) {
  Lanes lanes;
  std::memcpy(&lanes, numbers, sizeof lanes);
  return lanes;
}

constexpr size_t kStride = 2 * kLanes;

/// `count` is a multiple of kStride.
float SumOfProducts(const float* a, const float* b, size_t count) {
  Lanes even{}, odd{};  // neither has to wait for the other
  for (size_t i = 0; i < count; i += kStride) {
    even += Load(a + i) * Load(b + i);
    odd += Load(a + i + kLanes) * Load(b + i + kLanes);
  }
  even += odd;
  return (even[0] + even[1]) + (even[2] + even[3]);
}

/// The weights for a place between those of two rows.
void Blend(const WeightRow* rows, float between, float* weights) {
  for (size_t i = 0; i < rows->size(); i += kLanes) {
    const Lanes from = Load(&rows[0][i]), blended = from + (Load(&rows[1][i]) - from) * between;
    std::memcpy(weights + i, &blended, sizeof blended);
  }
}

/// A faster input is filtered down to what the output can hold.
double Stretch(double step) { return std::max(step, 1.0); }
/// How many frames the filter sees on either side.
size_t Reach(double step) { return static_cast<size_t>(kZeroCrossings * Stretch(step)); }
/// How many weights there are; the last ones may be zeros.
size_t WeightCount(size_t reach) { return (2 * reach + kStride - 1) / kStride * kStride; }

}  // namespace

Resampler::Resampler(uint32_t channels, double maximumStep) : reach_(Reach(maximumStep)) {
  const size_t room = 2 * reach_ + static_cast<size_t>(std::ceil(kBlockFrames * maximumStep)) + 2;
  input_.assign(channels, std::vector<float>(room + kStride));
  weights_.resize(WeightCount(reach_));
  for (Place& place : places_) place.weights.resize(2 * kZeroCrossings);
  FilterTable();  // they are made here, not while mixing
  WeightRows();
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
  const size_t reach = Reach(step), first = static_cast<size_t>(position) + 1 - reach;
  const float* weights = weights_.data();
  if (step <= 1) {
    weights = WeightsAt((position - double(static_cast<size_t>(position))) * kStepsPerCrossing);
  } else {
    MakeStretchedWeights(position, step, first);
  }
  for (size_t c = 0; c < input_.size(); ++c) {
    output[c][frame] = SumOfProducts(weights, &input_[c][first], WeightCount(reach));
  }
}

const float* Resampler::WeightsAt(double place) {
  constexpr double kSame = 1e-6;
  Place& known = places_[nextPlace_++ % places_.size()];
  if (std::abs(known.place - place) > kSame) {
    const auto row = static_cast<size_t>(place);
    Blend(&WeightRows()[row], static_cast<float>(place - double(row)), known.weights.data());
    known.place = place;
  }
  return known.weights.data();
}

void Resampler::MakeStretchedWeights(double position, double step, size_t first) {
  const std::vector<float>& table = FilterTable();
  const size_t count = 2 * Reach(step);
  for (size_t i = 0; i < count; ++i) {
    const double distance = std::abs(first + i - position) / step * kStepsPerCrossing;
    const size_t entry = static_cast<size_t>(distance);
    const float between = static_cast<float>(distance - entry);
    weights_[i] = (table[entry] + (table[entry + 1] - table[entry]) * between) / static_cast<float>(step);
  }
  std::fill(weights_.begin() + count, weights_.begin() + WeightCount(count / 2), 0.f);
}

}  // namespace audio
