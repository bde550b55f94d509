/*
 * Feeds the limiter noise within range, then a swell that is too loud, then silence, to see when
 * it changes samples, how smoothly, and that it recovers.
 */
#include "runtime/audio/limiter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

namespace audio {
namespace {

TEST(Limiter, LeavesWhatLoudspeakersCanPlay) {
  Limiter limiter;
  std::minstd_rand random;
  std::uniform_real_distribution<float> noise(-1, 1);
  for (int i = 0; i < 100; ++i) {
    Block block;
    for (auto& channel : block) std::ranges::generate(channel, [&] { return noise(random); });
    Block limited = block;
    limiter.Apply(limited);
    // Exact equality holds because a gain that stays at 1 returns before any sample is multiplied.
    ASSERT_EQ(limited, block);
  }
}

TEST(Limiter, LoudMomentsGetSofterWithoutAClick) {
  constexpr size_t kFrames = 400 * kBlockFrames;
  const auto sound = [](size_t i, int channel) {  // swells to three times what can be played
    const float time = static_cast<float>(i) / kFrames;
    return 3 * std::pow(std::sin(time * 3.14159f), 2.f) * std::sin(static_cast<float>(i) * (channel ? 0.05f : 0.03f));
  };
  Limiter limiter;
  // `last` is kept from block to block, so that a jump where two blocks meet is caught too.
  float last[2] = {}, loudest = 0;
  for (size_t begin = 0; begin < kFrames; begin += kBlockFrames) {
    Block block{};
    for (int channel = 0; channel < 2; ++channel) {
      for (size_t i = 0; i < kBlockFrames; ++i) block[channel][i] = sound(begin + i, channel);
    }
    limiter.Apply(block);
    for (int channel = 0; channel < 2; ++channel) {
      for (const float sample : block[channel]) {
        ASSERT_LE(std::abs(sample), 1.00001f);
        // At full scale the faster tone moves by at most 0.05 a sample; the rest is room for the
        // gain's own change.
        ASSERT_LT(std::abs(sample - last[channel]), 0.08f) << "it clicks";
        last[channel] = sample;
        loudest = std::max(loudest, std::abs(sample));
      }
    }
  }
  EXPECT_GT(loudest, 0.99f);

  // The gain rises by at most 0.005 a block: even from a third it is back at 1 after 134 blocks.
  for (int i = 0; i < 400; ++i) {
    Block block{};
    limiter.Apply(block);
  }
  Block soft{};
  soft[0].fill(0.5f);
  limiter.Apply(soft);
  EXPECT_EQ(soft[0][0], 0.5f) << "it is over";
}

}  // namespace
}  // namespace audio
