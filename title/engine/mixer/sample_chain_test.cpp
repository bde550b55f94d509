/*
 * Plays made-up tones through a SampleChain and checks what comes out, frame by frame or by its
 * level. Tone counts the frames it is asked for, Start sets the tone back before it starts the
 * chain, and Listen gathers whole blocks of 128 frames. A tone of frequency 0 is a steady 1, so
 * the output is then the envelope itself. The rate converter begins on a silent frame and stays
 * one frame behind at equal rates, which is why many checks begin at index 1.
 */
#include "title/engine/mixer/sample_chain.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace title {
namespace {

using Samples = std::vector<float>;

/// A sine, or one level for ever.
struct Tone : SampleSource {
  void Render(SampleBlock& block) override {
    EXPECT_LE(block.frames, SampleBlock::kMaxFrames);
    block.channels = 1;
    block.isActive[0] = !isSilent;
    // The count goes on through silent blocks too, so a test can see how much the chain has taken.
    for (uint32_t i = 0; i < block.frames; ++i, ++frames) {
      block.samples[0][i] =
          frequency ? static_cast<float>(std::sin(2 * std::numbers::pi * frequency * frames / rate)) : 1;
    }
  }
  double frequency = 0;
  uint32_t rate = 48000;
  uint32_t frames = 0;
  bool isSilent = false;
};

class SampleChainTest : public testing::Test {
 protected:
  void Start(uint32_t rate = 48000, double frequency = 0) {
    tone_.rate = rate;
    tone_.frequency = frequency;
    tone_.frames = 0;
    chain_.Start(rate);
  }

  Samples Listen(uint32_t blocks) {
    Samples samples;
    while (blocks-- > 0) {
      chain_.Render(block_);
      // The samples of a silent channel may hold anything, so they are cleared before they are
      // compared.
      if (block_.channels == 0 || !block_.isActive[0]) block_.samples[0].fill(0);
      samples.insert(samples.end(), block_.samples[0].begin(), block_.samples[0].end());
    }
    return samples;
  }
  /// A sine's level, once it is steady.
  double Level() {
    Listen(50);
    double power = 0;
    const Samples samples = Listen(200);
    for (const float sample : samples) power += sample * sample;
    // The mean square of a sine is half the square of its peak, hence the 2. The 50 blocks before
    // this let the filter settle.
    return std::sqrt(2 * power / samples.size());
  }

  Tone tone_;
  SampleChain chain_{tone_};
  SampleBlock block_;
};

TEST_F(SampleChainTest, LoudnessFollowsItsEnvelope) {
  chain_.SetEnvelope({.delay = 10, .attack = 20, .hold = 5, .decay = 30, .release = 40, .sustain = 0.5f});
  Start();
  Samples samples = Listen(40);
  for (size_t i = 1; i < samples.size(); ++i) {
    const double time = (i - 1) / 48.0;  // ms; the rate converter lies one frame behind
    const double expected = time < 10   ? 0
                            : time < 30 ? (time - 10) / 20
                            : time < 35 ? 1
                            : time < 65 ? 1 - 0.5 * (time - 35) / 30
                                        : 0.5;
    ASSERT_NEAR(samples[i], expected, 1e-4) << time;
  }
  chain_.Release();
  samples = Listen(20);
  // The fall from 0.5 takes the whole release: 40 ms are 1920 frames, and 1920 / 3840 is 0.5. The
  // 20 blocks have 2560 frames, enough to see the end.
  for (size_t i = 1; i < samples.size(); ++i) ASSERT_NEAR(samples[i], std::max(0.0, 0.5 - (i - 1) / 3840.0), 3e-4);
  EXPECT_TRUE(chain_.IsFinished());
}

TEST_F(SampleChainTest, EndsFromWhereverItIs) {
  chain_.SetEnvelope({.attack = 100, .release = 1000});
  Start();
  const float reached = Listen(10).back();
  chain_.Release();
  EXPECT_NEAR(Listen(1)[1], reached, 0.001) << "no jump";
  EXPECT_FALSE(chain_.IsFinished());
  chain_.Stop();
  const Samples end = Listen(2);
  // An even fall over 128 frames takes 1/128 of the level at each step, so 1/50 leaves some room
  // but catches a jump.
  for (size_t i = 1; i < end.size(); ++i) ASSERT_LE(std::abs(end[i] - end[i - 1]), reached / 50);
  EXPECT_EQ(end.back(), 0);
  EXPECT_TRUE(chain_.IsFinished());

  chain_.SetEnvelope({});
  Start();
  float last = Listen(1).back();
  chain_.Release();
  for (const float sample : Listen(2)) {
    ASSERT_NEAR(sample, last, 0.02) << "it doesn't click without a release either";
    last = sample;
  }
  EXPECT_TRUE(chain_.IsFinished());

  chain_.SetEnvelope({.sustain = 0});
  Start();
  Listen(1);
  EXPECT_TRUE(chain_.IsFinished()) << "nothing stays after the decay";
  chain_.Release();
  EXPECT_TRUE(chain_.IsFinished()) << "what is silent needs no release";
}

TEST_F(SampleChainTest, AnOctaveDoublesTheFrequency) {
  const struct {
    uint32_t rate;
    float cents;
    double ratio;
  } cases[] = {{48000, 0, 1},           {48000, 1200, 2},     {48000, -1200, 0.5},   {22050, 0, 1},
               {22050, 700, 1.4983071}, {32000, -2400, 0.25}, {48000, 99999, 128.0}, {8000, -99999, 1 / 128.0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.rate << " Hz, " << c.cents);
    constexpr double kFrequency = 100;
    chain_.SetPitch(c.cents);
    Start(c.rate, kFrequency);
    const Samples samples = Listen(100);
    // 22050 Hz at 700 cents takes 12800 * 22050 * 1.4983 / 48000, about 8810 frames. The last case
    // would come to 1/768 of a frame for each one heard, which the converter raises to its least,
    // 1/128. About a block of difference is allowed, as input is taken ahead.
    EXPECT_NEAR(tone_.frames, samples.size() * std::max(c.rate * c.ratio / 48000, 1 / 128.0), 129);
    // For the extreme ratios the count is enough; in the last case the converter's limit, and not
    // c.ratio, sets the pitch.
    if (c.ratio > 2 || c.ratio < 0.25) continue;
    for (size_t i = 1; i < samples.size(); ++i) {
      // The output starts one source frame before the sound's first, so the time is 1 / rate less,
      // and silent until it reaches 0.
      const double time = std::max(0.0, i * c.ratio / 48000 - 1.0 / c.rate);
      ASSERT_NEAR(samples[i], std::sin(2 * std::numbers::pi * kFrequency * time), 0.001);
    }
  }
}

TEST_F(SampleChainTest, ThePitchChangesWithoutAClick) {
  Start(48000, 200);
  float last = 0;
  for (const float cents : {0, 300, 0, -500, 0, 0, 1200, 0}) {
    chain_.SetPitch(cents);
    for (const float sample : Listen(1)) {
      // At its highest, 1200 cents up, the tone has 400 Hz and changes by at most 2 * pi * 400 /
      // 48000, about 0.052, from one frame to the next. A position lost when the ratio changes
      // would show as more.
      ASSERT_NEAR(sample, last, 0.06);
      last = sample;
    }
  }
}

TEST_F(SampleChainTest, NothingIsLeftBehindASilence) {
  Start();
  EXPECT_EQ(Listen(1).back(), 1);
  tone_.isSilent = true;
  EXPECT_EQ(Listen(1), Samples(128));
  tone_.isSilent = false;
  // This is the frame the converter remembered; it must come from the silence, not from the 1
  // before it.
  EXPECT_EQ(Listen(1).front(), 0);
}

TEST_F(SampleChainTest, HalfThePowerIsLeftAtTheEdgesOfTheBand) {
  // The inverse of the chain's scale, 24 * 1000^part: 2000 Hz lie at about 0.64.
  const auto part = [](double frequency) { return static_cast<float>(std::log(frequency / 24) / std::log(1000)); };
  for (const uint32_t rate : {22050u, 32000u, 48000u}) {
    const auto level = [&](double frequency, float lowest, float highest) {
      // The same tone without a filter is the measure, so that losses in the rate converter cancel
      // out.
      chain_.SetBand(0, 1);
      Start(rate, frequency);
      const double before = Level();
      chain_.SetBand(lowest, highest);
      Start(rate, frequency);
      return 20 * std::log10(Level() / before);
    };
    SCOPED_TRACE(rate);
    EXPECT_NEAR(level(2000, 0, part(2000)), -3, 0.1);
    EXPECT_NEAR(level(250, 0, part(2000)), 0, 0.3);
    EXPECT_LT(level(8000, 0, part(2000)), -12);
    EXPECT_NEAR(level(500, part(500), 1), -3, 0.1);
    EXPECT_LT(level(60, part(500), 1), -18);
  }
}

TEST_F(SampleChainTest, WaitsForItsStartDelayAndWhilePaused) {
  chain_.SetStartDelay(10);
  Start();
  // Four blocks are 512 frames, the first whole number of blocks that covers the 480 of the delay.
  // The source isn't touched until then.
  EXPECT_EQ(Listen(4), Samples(4 * 128));
  EXPECT_EQ(tone_.frames, 0u);
  EXPECT_EQ(Listen(1).back(), 1);

  chain_.SetPaused(true);
  chain_.SetVolume(0.5f);
  chain_.Render(block_);
  EXPECT_EQ(block_.channels, 0u);
  EXPECT_EQ(tone_.frames, 128u);
  chain_.SetPaused(false);
  EXPECT_EQ(Listen(1)[1], 0.5f) << "nobody hears the change";

  chain_.SetVolume(0);
  chain_.SetVolume(1);
  // No block is rendered between the two calls, so the volume goes from 0.5 to 1 and not by way of
  // 0.
  const Samples change = Listen(1);
  for (size_t i = 2; i < change.size(); ++i) ASSERT_NEAR(change[i], change[i - 1], 0.01);
  EXPECT_EQ(Listen(1).back(), 1);
}

TEST_F(SampleChainTest, WhatEndsBeforeItsFirstSampleIsNeverHeard) {
  chain_.SetEnvelope({.release = 500});
  for (const float delay : {0, 10}) {
    chain_.SetStartDelay(delay);
    for (void (SampleChain::*const end)() : {&SampleChain::Release, &SampleChain::Stop}) {
      Start();
      // 128 frames are under 3 ms, so the end still falls within the delay of 10 ms.
      if (delay) Listen(1);
      (chain_.*end)();
      // 200 blocks last 533 ms, longer than the release, so a sound that came late would show.
      EXPECT_EQ(Listen(200), Samples(200 * 128)) << delay;
      EXPECT_TRUE(chain_.IsFinished());
    }
  }
}

}  // namespace
}  // namespace title
