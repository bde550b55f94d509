/*
 * Checks the echo and the reverb alone, mostly with a single impulse, then both together behind a
 * mixer. Answer records the reverb's reply and Energy measures half a second of it, so a decay is
 * the difference between two windows.
 */
#include "title/engine/mixer/effects.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

namespace title {
namespace {

constexpr uint32_t kRate = 48000;
using Samples = std::vector<float>;

/// What the reverb makes of an impulse, on the front left.
Samples Answer(const ReverbSettings& settings, double seconds) {
  const auto reverb = std::make_unique<Reverb>();
  reverb->Apply(settings);
  Samples answer;
  for (uint32_t i = 0; i < seconds * kRate; ++i) answer.push_back(reverb->Next(i == 0)[0]);
  return answer;
}

/// In decibels, of half a second from there on.
double Energy(const Samples& samples, double second) {
  double energy = 0;
  for (size_t i = second * kRate; i < (second + 0.5) * kRate; ++i) energy += double(samples[i]) * samples[i];
  return 10 * std::log10(energy);
}

TEST(Echo, RepeatsItselfMoreSoftlyEachTime) {
  Echo echo;
  echo.SetTime(100);
  echo.SetFeedback(0.5f);
  Samples samples(kRate / 2);
  samples[7] = 1;
  echo.Render(samples);
  for (size_t i = 0; i < samples.size(); ++i) {
    const size_t echoes = i / 4800;
    // The impulse at 7 isn't heard itself. Its echoes come at 4807, 9607, 14407 and 19207, with
    // gains 1, 0.5, 0.25 and 0.125.
    ASSERT_EQ(samples[i], i % 4800 == 7 && echoes > 0 ? std::exp2(1.0f - echoes) : 0) << i;
  }
}

TEST(Reverb, FadesBySixtyDecibelsInItsDecayTime) {
  for (const float decayTime : {1000.0f, 3000.0f}) {
    ReverbSettings settings{.preDelay = 50, .decayTime = decayTime};
    // Half the rate, the highest there is, to keep the loss of high notes out of the measurement.
    settings.highEdges.fill(24000);
    const Samples answer = Answer(settings, 2);
    const size_t first = std::ranges::find_if(answer, [](float sample) { return sample != 0; }) - answer.begin();
    EXPECT_NEAR(first, (0.05 + 0.0301) * kRate, 0.001 * kRate) << "before that the sound is still on its way";
    // The windows lie one second apart: 60 dB are lost with a decay time of 1000 ms, 20 dB with
    // 3000.
    EXPECT_NEAR(Energy(answer, 1.25) - Energy(answer, 0.25), -60'000 / decayTime, 1.5);
  }
}

TEST(Reverb, TheWallsTakeTheHighNotesFirst) {
  const auto energies = [](float low, float high) {
    Samples band = Answer({}, 2);
    BandFilter::History history;
    BandFilter(kRate, low, high).Filter(history, band);
    return Energy(band, 0.1) - Energy(band, 1.5);
  };
  EXPECT_GT(energies(6000, 12000), energies(100, 500) + 20);
}

TEST(Reverb, ComesFromAllSidesDifferently) {
  const auto reverb = std::make_unique<Reverb>();
  double together = 0, power = 0;
  for (uint32_t i = 0; i < kRate; ++i) {
    const auto [left, right, rearLeft, rearRight] = reverb->Next(i == 0);
    // Effects relies on this when it measures only the front sides.
    ASSERT_EQ(rearLeft, -right);
    ASSERT_EQ(rearRight, -left);
    // Equal sides would make this sum as large as the power; unrelated ones keep it near zero.
    together += left * right;
    power += (left * left + right * right) / 2;
  }
  EXPECT_LT(std::abs(together), 0.5 * power);
}

TEST(Reverb, WaysAreScaledTogether) {
  ReverbSettings settings;
  settings.ScaleTimes(40, 0.25f);
  settings.ScaleBands(100, 5000, 0, 0.5f);
  // A quarter less and more than 40 is 30 and 50; half more than 5000 is 7500.
  EXPECT_EQ(settings.times.front(), 30);
  EXPECT_EQ(settings.times.back(), 50);
  EXPECT_EQ(settings.lowEdges.front(), 100);
  EXPECT_EQ(settings.highEdges.back(), 7500);
}

/// A click for one block, sent to one of the effects.
struct Click : SampleSource {
  void Render(SampleBlock& block) override {
    block.channels = 1;
    block.isActive[0] = isHeard;
    block.samples[0].fill(isHeard);
    // Silent from the next block on, so what is heard later is the effects' own.
    isHeard = false;
  }
  bool isHeard = false;
};

TEST(Effects, RingOnAndThenCostNothing) {
  const auto effects = std::make_unique<Effects>();
  Mixer mixer(2);
  mixer.SetEffect(effects.get());
  for (const EffectSend send : {kSendReverb, kSendEcho}) {
    Click click;
    SpeakerGains gains;
    gains.sends[send] = 1;
    mixer.Add(click, gains);
    effects->GetReverb().Apply({.decayTime = 500});
    SampleBlock block;
    mixer.Render(block);
    EXPECT_TRUE(block.isActive.none()) << "nothing was sent yet";

    click.isHeard = true;
    uint32_t blocks = 0;
    double energy = 0;
    do {
      mixer.Render(block);
      for (const float sample : block.samples[kSurroundRight]) energy += sample * sample;
    } while (block.isActive[kSurroundRight] && ++blocks < 5000);
    EXPECT_GT(energy, 0.01);
    // At 500 ms for 60 dB it takes about one second to fade by 120 dB, to what counts as
    // inaudible, and then a second of quiet before rendering stops.
    EXPECT_NEAR(blocks * 128.0 / kRate, 2, 0.5);
    // The click ends with this pass, so it is taken out of the mixer first.
    mixer.Remove(click);
  }
}

}  // namespace
}  // namespace title
