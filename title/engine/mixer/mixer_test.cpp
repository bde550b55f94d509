/*
 * Checks the mixer against sums and ramps worked out in the tests themselves. Sources with known
 * samples go in with gains that the test holds and changes in place, an effect copies the sends to
 * the surround speakers, and what Render gives is compared with what should be heard. Gains move
 * over the length of a block, so a test that wants settled levels renders twice and looks at the
 * second block. Sources and gains have to stay at their addresses while they are in the mixer.
 */
#include "title/engine/mixer/mixer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <deque>
#include <random>
#include <vector>

namespace title {
namespace {

/// Plays noise, or one value on all its channels.
class TestSource : public SampleSource {
 public:
  explicit TestSource(uint32_t channels, float steady = 0) : channels_(channels), steady_(steady) {}

  void Render(SampleBlock& block) override {
    block.channels = isPaused ? 0 : channels_;
    for (uint32_t channel = 0; channel < channels_; ++channel) {
      // A silent channel still gets samples, so a mixer that ignored `isActive` would add them and
      // miss the sum.
      block.isActive[channel] = channel != silentChannel;
      for (float& sample : block.samples[channel]) sample = steady_ ? steady_ : noise_(random_);
    }
    last = block;
  }

  SampleBlock last;
  bool isPaused = false;
  uint32_t silentChannel = ~0u;

 private:
  uint32_t channels_;
  float steady_;
  // Seeded with the number of channels, so each run plays the same noise. `channels_` has to be
  // declared first, as members are initialized in that order.
  std::minstd_rand random_{channels_};
  std::uniform_real_distribution<float> noise_{-1, 1};
};

/// Plays the sends on the surround speakers.
struct TestEffect : SampleEffect {
  void Render(const SampleBlock& sends, SampleBlock& block) override {
    block.channels = 4;
    for (const uint32_t send : {kSendReverb, kSendEcho}) {
      block.isActive[kSurroundLeft + send] = sends.isActive[send];
      block.samples[kSurroundLeft + send] = sends.samples[send];
    }
  }
};

TEST(Mixer, AHundredSourcesAreTheirSum) {
  Mixer mixer(100);
  TestEffect effect;
  mixer.SetEffect(&effect);
  // A deque leaves its elements in place when it grows at the end, and the mixer goes by their
  // addresses from Add on.
  std::deque<TestSource> sources;
  std::deque<SpeakerGains> gains;
  std::minstd_rand random;
  std::uniform_real_distribution<float> gain(-1, 1);
  for (uint32_t i = 0; i < 100; ++i) {
    TestSource& source = sources.emplace_back(i % 8 + 1);
    SpeakerGains& to = gains.emplace_back();
    for (auto& row : to.speakers) std::ranges::generate(row, [&] { return gain(random); });
    if (i % 2) to.sends = {gain(random), gain(random)};
    // Source 0 has one channel and loses it, so it is silent altogether; source 5 has six and
    // loses channel 2.
    if (i % 5 == 0) source.silentChannel = i % 3;
    ASSERT_TRUE(mixer.Add(source, to));
  }
  EXPECT_FALSE(mixer.Add(sources[0], gains[0]));
  // It goes before the first block, when its gains have not come up yet, so the sum below leaves
  // it out.
  mixer.Remove(sources[17]);

  SampleBlock block;
  mixer.Render(block);  // the gains come up
  mixer.Render(block);
  ASSERT_EQ(block.channels, kSpeakers);
  for (uint32_t speaker = 0; speaker < kSpeakers; ++speaker) {
    ASSERT_TRUE(block.isActive[speaker]);
    for (uint32_t i = 0; i < block.frames; ++i) {
      double sum = 0;
      for (size_t s = 0; s < sources.size(); ++s) {
        const TestSource& source = sources[s];
        if (s == 17) continue;
        const auto play = [&](uint32_t channel, float level) {
          if (channel < source.last.channels && source.last.isActive[channel]) {
            sum += static_cast<double>(source.last.samples[channel][i]) * level;
          }
        };
        for (uint32_t channel = 0; channel < kSpeakers; ++channel) play(channel, gains[s].speakers[channel][speaker]);
        // The effect puts reverb on surround left and echo on surround right. Only a source's
        // first channel is sent there.
        if (speaker == kSurroundLeft) play(0, gains[s].sends[kSendReverb]);
        if (speaker == kSurroundRight) play(0, gains[s].sends[kSendEcho]);
      }
      ASSERT_NEAR(block.samples[speaker][i], sum, 1e-4);
    }
  }
}

TEST(Mixer, SendsCanBeOffAndOtherSourcesAreHeardAsTheyAre) {
  Mixer mixer(1);
  TestEffect effect;
  mixer.SetEffect(&effect);
  TestSource sound(1, 1), other(2, 0.25f);
  // The speaker levels are all zero, so the sound is heard through the reverb send alone.
  const SpeakerGains gains{.sends = {1, 0}};
  mixer.Add(sound, gains);
  mixer.Attach(other);
  SampleBlock block;
  const auto expect = [&](float front, float surround) {
    mixer.Render(block);
    mixer.Render(block);
    EXPECT_EQ(block.isActive[kFrontRight] ? block.samples[kFrontRight][0] : 0, front);
    EXPECT_EQ(block.isActive[kSurroundLeft] ? block.samples[kSurroundLeft][0] : 0, surround);
  };
  expect(0.25f, 1);
  mixer.SetSends(false);
  expect(0.25f, 0);
  mixer.Detach(other);
  expect(0, 0);
}

TEST(Mixer, WhatIsSentFadesOutToo) {
  Mixer mixer(1);
  TestEffect effect;
  mixer.SetEffect(&effect);
  TestSource source(1, 1);
  const SpeakerGains gains{.sends = {1, 0}};
  mixer.Add(source, gains);
  SampleBlock block;
  mixer.Render(block);
  mixer.Render(block);
  mixer.Remove(source);
  mixer.Render(block);
  ASSERT_TRUE(block.isActive[kSurroundLeft]);
  for (uint32_t i = 0; i < block.frames; ++i) {
    // The last block starts at the full send and falls in a line: 1 at frame 0, a half in the
    // middle, and zero only where the next block begins.
    ASSERT_NEAR(block.samples[kSurroundLeft][i], 1 - float(i) / block.frames, 1e-6);
  }
  mixer.Render(block);
  EXPECT_FALSE(block.isActive[kSurroundLeft]);
}

TEST(Mixer, AGainIsReachedWithinABlock) {
  Mixer mixer(1);
  TestSource source(1, 1);
  SpeakerGains gains;
  mixer.Add(source, gains);
  SampleBlock block;
  // Frame 0 still has the old gain, and the new one is reached at the first frame of the next
  // block. From 1 to 0.25, the middle frame has 0.625.
  const auto expectRamp = [&](float from, float to) {
    gains.speakers[0][kCenter] = to;
    mixer.Render(block);
    for (uint32_t i = 0; i < block.frames; ++i) {
      ASSERT_NEAR(block.samples[kCenter][i], from + (to - from) * i / block.frames, 1e-6);
    }
  };
  expectRamp(0, 1);
  expectRamp(1, 1);
  EXPECT_FALSE(block.isActive[kFrontLeft]);

  // The gain changes while the source gives no channels. The ramp afterwards has to start at 1,
  // where it was last heard, and not at 0.5.
  source.isPaused = true;
  gains.speakers[0][kCenter] = 0.5f;
  mixer.Render(block);
  EXPECT_FALSE(block.isActive[kCenter]);
  source.isPaused = false;
  expectRamp(1, 0.25f);
  expectRamp(0.25f, 0);
  mixer.Render(block);
  EXPECT_FALSE(block.isActive[kCenter]) << "nobody is heard";

  expectRamp(0, 1);
  // The source is out of the mixer now; the ramp down comes from the last block that Remove asked
  // it for.
  mixer.Remove(source);
  expectRamp(1, 0);
  mixer.Render(block);
  EXPECT_FALSE(block.isActive[kCenter]);
}

TEST(Mixer, ASoundsChannelsFindTheirSpeakers) {
  const auto playsOn = [](uint32_t channels, uint32_t channel, bool swapSides) {
    const auto map = SpeakerMap(channels, swapSides);
    std::vector<uint32_t> speakers;
    for (uint32_t speaker = 0; speaker < kSpeakers; ++speaker) {
      if (map[speaker] == channel) speakers.push_back(speaker);
    }
    return speakers;
  };
  using Speakers = std::vector<uint32_t>;
  const Speakers left = {kFrontLeft, kSurroundLeft, kBackLeft}, right = {kFrontRight, kSurroundRight, kBackRight};
  EXPECT_EQ(playsOn(1, 0, false).size(), kSpeakers);
  EXPECT_EQ(playsOn(2, 0, false), left);
  EXPECT_EQ(playsOn(2, 0, true), right);
  // Channel 4 of five is the low frequency one, which has no side, so swapping leaves it alone.
  EXPECT_EQ(playsOn(5, 4, true), Speakers{kLowFrequency});
  EXPECT_EQ(playsOn(6, 2, true), Speakers{kSurroundRight});
  EXPECT_EQ(playsOn(7, 6, true), Speakers{kBackLeft}) << "it has no other side";
  EXPECT_EQ(playsOn(8, 6, true), Speakers{kBackRight});
}

}  // namespace
}  // namespace title
