#include "runtime/audio/resampler.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace audio {
namespace {

constexpr size_t kBlocks = 40;

/// What comes out when a sine of `frequency` (1: the input's rate) goes in, without the silence and the edge before it.
std::vector<float> PlaySine(double frequency, double step) {
  Resampler resampler(1, step);
  std::vector<float> result;
  size_t time = 0;
  for (size_t block = 0; block < kBlocks; ++block) {
    const size_t count = resampler.FramesWanted(step);
    for (size_t i = 0; i < count; ++i) {
      resampler.Tail(0)[i] = static_cast<float>(std::sin(2 * std::numbers::pi * frequency * time++));
    }
    resampler.AddFrames(count);
    Block output;
    resampler.Read(step, output);
    if (block >= kBlocks / 2) result.insert(result.end(), output[0].begin(), output[0].end());
  }
  return result;
}

double Decibels(double power) { return 10 * std::log10(power + 1e-30); }

struct Measured {
  double gain;   ///< of the sine, in dB
  double noise;  ///< all else, in dB below it
};

/// Takes the sine of `frequency` out of the samples, whatever its phase.
Measured MeasureSine(const std::vector<float>& samples, double frequency) {
  // Least squares for a * sin + b * cos.
  double ss = 0, cc = 0, sc = 0, sy = 0, cy = 0;
  const auto angle = [&](size_t i) { return 2 * std::numbers::pi * frequency * i; };
  for (size_t i = 0; i < samples.size(); ++i) {
    const double s = std::sin(angle(i)), c = std::cos(angle(i));
    ss += s * s, cc += c * c, sc += s * c, sy += s * samples[i], cy += c * samples[i];
  }
  const double a = (sy * cc - cy * sc) / (ss * cc - sc * sc), b = (cy * ss - sy * sc) / (ss * cc - sc * sc);
  double rest = 0;
  for (size_t i = 0; i < samples.size(); ++i) {
    const double error = samples[i] - a * std::sin(angle(i)) - b * std::cos(angle(i));
    rest += error * error;
  }
  const double power = a * a + b * b;
  return {Decibels(power), Decibels(power / (2 * rest / samples.size()))};
}

TEST(Resampler, KeepsASineClean) {
  const struct {
    double frequency, inputRate, step;
  } cases[] = {
      {997, 44100, 44100. / 48000}, {15000, 44100, 44100. / 48000},
      {997, 32000, 32000. / 48000}, {997, 48000, 1.5},
      {11000, 48000, 1.5},          {440, 48000, 0.25},
      {997, 48000, 1.0001},         {440, 48000, 4},
  };
  for (const auto& c : cases) {
    const double frequency = c.frequency / c.inputRate;
    const Measured sine = MeasureSine(PlaySine(frequency, c.step), frequency * c.step);
    SCOPED_TRACE(testing::Message() << c.frequency << " Hz at " << c.step);
    EXPECT_NEAR(sine.gain, 0, 0.01);
    EXPECT_GT(sine.noise, 90);
  }
}

TEST(Resampler, RemovesWhatTheOutputCannotHold) {
  const std::vector<float> output = PlaySine(20000. / 48000, 1.5);
  EXPECT_LT(*std::max_element(output.begin(), output.end()), 1e-4);
}

TEST(Resampler, ChangesItsSpeedWithoutAJump) {
  constexpr double kFrequency = 0.01, kSteps[] = {1, 1.3, 0.7, 1, 2};
  Resampler resampler(1, 2);
  size_t time = 0;
  double position = -64;  // the output lies behind by the reach at double speed
  Block output;
  for (size_t block = 0; block < kBlocks; ++block) {
    const double step = kSteps[block % std::size(kSteps)];
    const size_t count = resampler.FramesWanted(step);
    for (size_t i = 0; i < count; ++i) {
      resampler.Tail(0)[i] = static_cast<float>(std::sin(2 * std::numbers::pi * kFrequency * time++));
    }
    resampler.AddFrames(count);
    resampler.Read(step, output);
    for (size_t i = 0; i < kBlockFrames; ++i, position += step) {
      if (position < 64) continue;  // the input's beginning is an edge
      ASSERT_NEAR(output[0][i], std::sin(2 * std::numbers::pi * kFrequency * position), 1e-4);
    }
  }
}

}  // namespace
}  // namespace audio
