/*
 * Tests the channel from both ends: its curve against glm's Hermite spline, and its binding
 * against short lists of key words with known results. Both go through Bind first and then
 * Evaluate, as a clip's channels do.
 */
#include "title/engine/animation/pose_channel.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/glm.hpp>
#include <glm/gtc/packing.hpp>
#include <glm/gtx/spline.hpp>

namespace title {
namespace {

TEST(PoseChannel, PassesSmoothlyThroughItsKeys) {
  struct Key {
    float frame, value, before, behind;
  };
  // The fixed seed gives the same keys on each run.
  std::mt19937 random(1);
  std::uniform_real_distribution<float> value(-3, 3), slope(-0.5f, 0.5f);
  std::vector<Key> keys;
  std::vector<u16> words;
  for (int i = 0; i < 20; ++i) {
    // Squares as frames make the gaps grow from 1 to 37, so that slopes are scaled by many
    // different spans.
    const uint16_t frame = i * i, halves[] = {glm::packHalf1x16(value(random)), glm::packHalf1x16(slope(random)),
                                              glm::packHalf1x16(slope(random))};
    // The halves are unpacked again, so that what packing rounds off doesn't count as an error of
    // the curve.
    keys.push_back({static_cast<float>(frame), glm::unpackHalf1x16(halves[0]), glm::unpackHalf1x16(halves[1]),
                    glm::unpackHalf1x16(halves[2])});
    words.insert(words.end(), {static_cast<uint16_t>(3 << 14 | frame), halves[0], halves[1], halves[2]});
  }
  PoseChannel channel;
  std::span<const u16> rest = words;
  channel.Bind(rest);
  EXPECT_TRUE(rest.empty());

  const auto expected = [&](float frame) {
    if (frame <= 0) return keys.front().value;
    if (frame >= keys.back().frame) return keys.back().value;
    // Both neighbours exist, because frames at or beyond either end have returned above.
    const Key& to = *std::ranges::find_if(keys, [&](const Key& key) { return key.frame > frame; });
    const Key& from = *(&to - 1);
    const float span = to.frame - from.frame;
    return glm::hermite(glm::vec1(from.value), glm::vec1(from.behind * span), glm::vec1(to.value),
                        glm::vec1(to.before * span), (frame - from.frame) / span)
        .x;
  };
  // Time first runs forward from before the first key to beyond the last at 361; the random frames
  // after it also jump back, which needs a rewind.
  for (float frame = -5; frame < 370; frame += 0.25f) ASSERT_NEAR(channel.Evaluate(frame), expected(frame), 1e-4f);
  std::uniform_real_distribution<float> anywhere(-5, 370);
  for (int i = 0; i < 200; ++i) {
    const float frame = anywhere(random);
    ASSERT_NEAR(channel.Evaluate(frame), expected(frame), 1e-4f) << frame;
  }
}

TEST(PoseChannel, TakesItsOwnKeysOnly) {
  // In the first case 0x4000 is frame 0 with one half, 1, and 0x400A is frame 10 with 2, so frame
  // 5 gives 1.5 and the end mark is left. In the cut-off case 0xC00A asks for three halves where
  // one remains: both words stay, and the first key holds its value of 1.
  const struct {
    const char* what;
    std::vector<u16> keys;
    size_t left;
    bool isMoved;
    float atFrame5;
  } cases[] = {
      {"two keys, then the end", {0x4000, 0x3C00, 0x400A, 0x4000, 0x2001}, 1, true, 1.5f},
      {"one key, then the next channel", {0x4000, 0x4000, 0x4000, 0x3C00}, 2, true, 2},
      {"a constant, then more", {0x2000, 0x3800, 0x400A, 0x4000}, 2, true, 0.5f},
      {"keys without values", {0x0000, 0x400A, 0x4000}, 0, true, 1},
      {"one slope for both sides", {0x8000, 0, 0x3C00, 0x800A, 0x4900, 0x3C00}, 0, true, 5},
      {"the end", {0x2001, 0x4000, 0x3C00}, 3, false, 0},
      {"a key that is cut off", {0x4000, 0x3C00, 0xC00A, 0x4000}, 2, true, 1},
      {"nothing", {}, 0, false, 0},
  };
  for (const auto& [what, keys, left, isMoved, atFrame5] : cases) {
    SCOPED_TRACE(what);
    PoseChannel channel;
    std::span<const u16> rest = keys;
    channel.Bind(rest);
    EXPECT_EQ(rest.size(), left);
    EXPECT_EQ(channel.IsMoved(), isMoved);
    // A channel without keys must not be evaluated, so 0 stands in for it.
    EXPECT_NEAR(isMoved ? channel.Evaluate(5) : 0, atFrame5, 1e-5f);
  }
}

}  // namespace
}  // namespace title
