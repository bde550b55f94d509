/*
 * Turns one channel of sound into the echo of a room on four, a sample at a time. Next sends the
 * sample through the pre-delay and the diffusers in a row, then through the combs side by side,
 * whose outputs are summed with other signs for the left than for the right. Apply builds the
 * lines, filters and feedback from ReverbSettings and drops whatever still rings.
 */
#include "title/engine/mixer/reverb.h"

#include <cmath>

#include "title/engine/mixer/sample_block.h"

namespace title {
namespace {

constexpr float kInputGain = 1.0f / ReverbSettings::kCombs;
constexpr float kDiffusion = 0.7f;
constexpr std::array<float, ReverbSettings::kDiffusers> kDiffuserTimes = {11.9f, 8.3f, 5.9f, 3.7f, 2.3f};  // ms

// What comes from the left differs from what comes from the right.
constexpr std::array<float, ReverbSettings::kCombs> kLeftSigns = {1, -1, 1, -1, 1, 1, -1, 1, 1};
constexpr std::array<float, ReverbSettings::kCombs> kRightSigns = {1, 1, 1, 1, 1, -1, 1, 1, 1};

/// How the ways differ when they are scaled.
constexpr std::array<float, ReverbSettings::kCombs> kSpread = {-1, -0.72f, -0.49f, -0.27f, 0, 0.22f, 0.51f, 0.76f, 1};

/// In frames. Lengths that an odd number divides would ring together.
uint32_t Length(float milliseconds) {
  // 8.3 ms make 398 frames, but 199, 3 and 5 divide 398, 399 and 400, so the length becomes 401.
  auto length = static_cast<uint32_t>(std::max(0.0f, milliseconds) * SampleBlock::kStandardRate / 1000);
  for (uint32_t divisor = 3; divisor <= length / 2; divisor += 2) {
    if (length % divisor) continue;
    ++length;
    divisor = 1;
  }
  return length;
}

}  // namespace

// A scale of 40 ms with a spread of 0.25 gives ways from 30 to 50 ms.
void ReverbSettings::ScaleTimes(float milliseconds, float spread) {
  for (uint32_t i = 0; i < kCombs; ++i) times[i] = (kSpread[i] * spread + 1) * milliseconds;
}

void ReverbSettings::ScaleBands(float low, float high, float lowSpread, float highSpread) {
  for (uint32_t i = 0; i < kCombs; ++i) {
    lowEdges[i] = (kSpread[i] * lowSpread + 1) * low;
    highEdges[i] = (kSpread[i] * highSpread + 1) * high;
  }
}

void Reverb::Apply(const ReverbSettings& settings) {
  preDelay_ = DelayLine(static_cast<uint32_t>(settings.preDelay * SampleBlock::kStandardRate / 1000));
  for (uint32_t i = 0; i < diffusers_.size(); ++i) diffusers_[i].line = DelayLine(Length(kDiffuserTimes[i]));
  for (uint32_t i = 0; i < combs_.size(); ++i) {
    // In 3000 ms the sound goes 100 times round a way of 30 ms, so a factor of 0.001^(1/100),
    // about 0.933, leaves a thousandth of it: 60 dB less.
    combs_[i] = {.line = DelayLine(Length(settings.times[i])),
                 .filter = {SampleBlock::kStandardRate, settings.lowEdges[i], settings.highEdges[i]},
                 .feedback = std::pow(0.001f, settings.times[i] / settings.decayTime)};
  }
}

float Reverb::Diffuser::Next(float sample) {
  const float delayed = line.Delayed();
  line.Push(sample + delayed * kDiffusion);
  // A lone 1 comes out as -0.7 at once, as 0.51 after one length of the line, then 0.7 times as
  // much each time; the squares add up to 1, so no power is lost.
  return (1 - kDiffusion * kDiffusion) * delayed - kDiffusion * sample;
}

float Reverb::Comb::Next(float sample) {
  const float delayed = line.Delayed();
  line.Push(sample + feedback * filter.Next(history, delayed));
  return delayed;
}

std::array<float, 4> Reverb::Next(float sample) {
  float diffused = preDelay_.Delayed();
  preDelay_.Push(sample * kInputGain);
  for (Diffuser& diffuser : diffusers_) diffused = diffuser.Next(diffused);

  float left = 0, right = 0;
  for (uint32_t i = 0; i < combs_.size(); ++i) {
    const float way = combs_[i].Next(diffused);
    left += kLeftSigns[i] * way;
    right += kRightSigns[i] * way;
  }
  // The surround pair is the front pair crossed and negated, so all four add up to nothing.
  return {left, right, -right, -left};
}

}  // namespace title
