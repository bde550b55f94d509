/*
 * Looks up the two keys around a time by binary search, which needs the keys sorted, and blends
 * their values and slopes with one cubic polynomial.
 */
#include "title/engine/world/curve.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace title {
namespace {

/// A cubic Hermite curve between two keys.
float Interpolate(const CurveKey& a, const CurveKey& b, float time) {
  const float length = b.time - a.time;
  const float elapsed = time - a.time;
  const float perLength = 1 / length;
  const float elapsedSquared = elapsed * elapsed;
  const float part = elapsedSquared * (perLength * perLength);
  const float squared = elapsedSquared * perLength;
  const float cubed = elapsed * part;

  // With s as the elapsed share of the length, the slopes weigh length * (s^3 - s^2) and length *
  // (s^3 - 2s^2 + s), the values 2s^3 - 3s^2 + 1 and 3s^2 - 2s^3.
  const float slopeB = cubed - squared;
  const float slopeA = (slopeB - squared) + elapsed;
  const float threeParts = 3 * part;
  const float twoCubes = (cubed * perLength) * 2;
  const float valueA = (twoCubes - threeParts) + 1;
  const float valueB = threeParts - twoCubes;
  return std::fma(slopeB, b.slopeBefore, std::fma(valueB, b.value, std::fma(slopeA, a.slopeAfter, valueA * a.value)));
}

}  // namespace

float CurveEvaluate(const KeyframeCurve* curve, float time) {
  if (!curve || curve->count <= 0) return 0;
  const std::span<const CurveKey> keys(curve->keys.get(), curve->count);
  // The first key later than the time, so the pair's times differ even where keys share a time,
  // and the division by their distance holds.
  const auto next = std::ranges::upper_bound(keys, time, {}, [](const CurveKey& key) { return +key.time; });
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  return Interpolate(next[-1], *next, time);
}

}  // namespace title
