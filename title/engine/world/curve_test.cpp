/*
 * Checks the curve at its keys, near them and between them, then without keys and with a single
 * one.
 */
#include "title/engine/world/curve.h"

#include <gtest/gtest.h>

namespace title {
namespace {

TEST(Curve, PassesThroughItsKeysWithTheirSlopes) {
  CurveKey keys[] = {{0, 1, 9, 2}, {2, 4, 2, -1}, {3, -5, 0.5f, 0}, {8, 2, 3, 9}};
  const KeyframeCurve curve{4, keys};
  for (const CurveKey& key : keys) EXPECT_FLOAT_EQ(CurveEvaluate(&curve, key.time), key.value);

  // Slopes are measured as differences over a small step; the curve bends within it, hence the
  // wide tolerance. The 9s at both outer ends belong to no piece and must not show.
  constexpr float kStep = 1 / 256.f;
  for (int i = 0; i < 3; ++i) {
    const float start = keys[i].time, end = keys[i + 1].time;
    EXPECT_NEAR((CurveEvaluate(&curve, start + kStep) - keys[i].value) / kStep, keys[i].slopeAfter, 0.15f) << i;
    EXPECT_NEAR((keys[i + 1].value - CurveEvaluate(&curve, end - kStep)) / kStep, keys[i + 1].slopeBefore, 0.15f) << i;
  }
  EXPECT_EQ(CurveEvaluate(&curve, -1), 1);
  EXPECT_EQ(CurveEvaluate(&curve, 100), 2);
}

TEST(Curve, FollowsACubicFunction) {
  // Two values and two slopes fix a cubic, so pieces cut from one cubic must give it back between
  // the keys too, up to rounding.
  const auto cubic = [](float t) { return ((0.25f * t - 1) * t + 2) * t - 3; };
  const auto slope = [](float t) { return (0.75f * t - 2) * t + 2; };
  CurveKey keys[10];
  for (int i = 0; i < 10; ++i) keys[i] = {float(i), cubic(i), slope(i), slope(i)};
  const KeyframeCurve curve{10, keys};
  for (float time = 0; time <= 9; time += 0.125f) EXPECT_NEAR(CurveEvaluate(&curve, time), cubic(time), 1e-4f) << time;
}

TEST(Curve, WithoutKeysIsZero) {
  const KeyframeCurve empty{};
  EXPECT_EQ(CurveEvaluate(&empty, 1), 0);
  EXPECT_EQ(CurveEvaluate(nullptr, 1), 0);
  // Before, on and behind a lone key its value holds, whatever its slopes.
  CurveKey key{5, 7, 1, 1};
  const KeyframeCurve single{1, &key};
  for (float time : {0.f, 5.f, 9.f}) EXPECT_EQ(CurveEvaluate(&single, time), 7);
}

}  // namespace
}  // namespace title
