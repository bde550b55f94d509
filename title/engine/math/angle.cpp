/*
 * Turns directions into angles and keeps angles within range. VecToAngles rests on MathAtan2, and
 * AngleDiff on AngleNormalize.
 */
#include "title/engine/math/angle.h"

#include <algorithm>
#include <numbers>

#include "title/engine/math/math.h"

namespace title {
namespace {

constexpr double kPi = std::numbers::pi, kHalfPi = kPi / 2, kTurn = 2 * kPi;
constexpr float kHalfTurn = std::numbers::pi_v<float>;
constexpr double kWrapLimit = 8 * kTurn;

}  // namespace

float MathAtan2(float y, float x) {
  const float height = std::abs(y);
  if (height > x) {
    if (x < -height) {
      // Here x is below 0 and the quotient between -1 and 0, so half a turn is added. For y = 0
      // the test fails and gives -pi.
      const auto angle = static_cast<float>(std::atan(height / x) + kPi);
      return y > 0 ? angle : -angle;
    }
    const auto angle = static_cast<float>(kHalfPi - std::atan(x / height));
    return y >= 0 ? angle : -angle;
  }
  return x == 0 ? 0 : std::atan(y / x);
}

bool VecToAngles(const Vec3& direction, Vec3* angles) {
  if (IsNearZero(direction)) return false;
  const float horizontal = std::sqrt(std::fma(direction.z, direction.z, direction.x * direction.x));
  angles->x = MathAtan2(direction.y, horizontal);
  angles->y = MathAtan2(-direction.x, -direction.z);
  return true;
}

float VecAngleBetween(const Vec3& a, const Vec3& b) {
  // Not by Dot, which rounds fewer of the steps.
  const auto length = [](const Vec3& v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); };
  const float lengths = length(a) * length(b);
  if (IsNearZero(lengths)) return 0;
  const float cosine = (a.x * b.x + (a.y * b.y + a.z * b.z)) / lengths;
  // Rounding can lift the cosine of parallel vectors above 1, where acos gives NaN.
  return std::acos(std::clamp(cosine, -1.f, 1.f));
}

float AngleNormalize(float angle) {
  // Saves the loops many rounds, but the rest may still exceed half a turn: 6 stays 6 instead of
  // becoming about -0.28.
  if (std::abs(angle) > kWrapLimit) return static_cast<float>(std::fmod(angle, kTurn));
  while (angle < -kHalfTurn) angle = static_cast<float>(angle + kTurn);
  while (angle > kHalfTurn) angle = static_cast<float>(angle - kTurn);
  return angle;
}

float AngleDiff(float a, float b) { return AngleNormalize(AngleNormalize(b) - AngleNormalize(a)); }

}  // namespace title
