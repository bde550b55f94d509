/*
 * Compares the levels for chosen directions with values worked out by hand, and checks that the
 * power stays the same all the way round.
 */
#include "title/engine/mixer/pan.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

namespace title {
namespace {

// The square root of a half: the level of each of two speakers that share a sound equally.
constexpr float kHalf = 0.70710678f;

template <size_t N>
float Power(const std::array<float, N>& gains) {
  return std::inner_product(gains.begin(), gains.end(), gains.begin(), 0.f);
}

TEST(Pan, IsHeardFromTheSpeakersAroundIt) {
  const struct {
    float angle, focus;
    std::array<float, 4> gains;  // front left, front right, surround left, surround right
  } cases[] = {
      {0, 1, {kHalf, kHalf, 0, 0}},      {30, 1, {0, 1, 0, 0}},
      {75, 1, {0, kHalf, 0, kHalf}},     {180, 1, {0, 0, kHalf, kHalf}},
      {-120, 1, {0, 0, 1, 0}},           {-120 + 720, 1, {0, 0, 1, 0}},
      {90, 0, {0.5f, 0.5f, 0.5f, 0.5f}}, {0, -1, {0, 0, kHalf, kHalf}},
      {-30 - 360, 5, {1, 0, 0, 0}},      {30, 0.5f, {0.25f, 0.75f, 0.25f, 0.25f}},
  };
  for (const auto& [angle, focus, expected] : cases) {
    const auto gains = PanToSpeakers(angle, focus);
    for (uint32_t i = 0; i < expected.size(); ++i) EXPECT_NEAR(gains[i], expected[i], 1e-5) << angle << ' ' << i;
    for (uint32_t i = expected.size(); i < gains.size(); ++i) EXPECT_EQ(gains[i], 0);
  }
}

TEST(Pan, OfFourCornersIsAsLoudInEveryDirection) {
  const struct {
    float right, front;
    std::array<float, 4> gains;
  } cases[] = {
      {0, 1, {kHalf, kHalf, 0, 0}}, {1, 0, {0, kHalf, 0, kHalf}},     {0, -9, {0, 0, kHalf, kHalf}},
      {-1, 1, {1, 0, 0, 0}},        {0, 0, {0.5f, 0.5f, 0.5f, 0.5f}},
  };
  for (const auto& [right, front, expected] : cases) {
    const auto gains = PanGains4(right, front);
    for (uint32_t i = 0; i < expected.size(); ++i) EXPECT_NEAR(gains[i], expected[i], 1e-5) << right << ' ' << front;
  }
  for (int degrees = -400; degrees < 400; ++degrees) {
    // Degrees as radians; sine to the right and cosine to the front make a direction of length 1.
    const float angle = degrees * 0.0174533f;
    EXPECT_NEAR(Power(PanGains4(std::sin(angle), std::cos(angle))), 1, 1e-4) << degrees;
  }
}

}  // namespace
}  // namespace title
