/*
 * Draws numbers from one 32-bit state per thread, which RandInt advances and the other draws bring
 * into their range.
 */
#include "title/engine/math/random.h"

#include <cmath>
#include <utility>

#include "title/engine/math/math.h"

namespace title {
namespace {

const Constant<float> kRandomUnit{0x8202518C, 1.f / 32768};

thread_local uint32_t state = 1;

}  // namespace

uint32_t RandSeed(uint32_t seed) { return std::exchange(state, seed); }

int RandInt() {
  // Wraps at 32 bits. A state of 1 becomes 2745024, whose bits 16 to 30 give 41.
  state = state * 214013 + 2531011;
  return state >> 16 & 0x7FFF;
}

float RandFloat() { return static_cast<float>(RandInt()) * kRandomUnit; }

int RandSign() { return RandInt() % 2 ? 1 : -1; }

int RandIntRange(int a, int b) {
  if (a == b) return a;
  // 64 bits hold the distance between any two ints. For 5 and 3 the count is 3, so a draw of 32767
  // gives step 2 and returns 3.
  const int64_t count = std::abs(int64_t{b} - a) + 1;
  const int64_t step = ToInt(static_cast<float>(RandInt()) * static_cast<float>(count) * kRandomUnit) % count;
  return static_cast<int>(b > a ? a + step : a - step);
}

float RandFloatRange(float low, float high) {
  const float range = high - low;
  if (IsNearZero(range)) return low;
  return std::fma(static_cast<float>(RandInt()) * range, kRandomUnit, low);
}

}  // namespace title
