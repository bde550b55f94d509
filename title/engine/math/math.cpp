/*
 * Interpolates and measures the scale of matrices. The linear blends go through Lerp, which rounds
 * once.
 */
#include "title/engine/math/math.h"

#include <numbers>

namespace title {
namespace {

const Constant<double> kDiagonalSquared{0x8201E128, 3.0};  // of a cube

float Lerp(float a, float b, float t) { return std::fma(b - a, t, a); }

}  // namespace

Vec3 Vec3Lerp(const Vec3& a, const Vec3& b, float t) {
  return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), Lerp(a.z, b.z, t)};
}

Vec4 Vec4Lerp(const Vec4& a, const Vec4& b, float t) {
  if (IsNearZero(t)) return a;
  return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), Lerp(a.z, b.z, t), Lerp(a.w, b.w, t)};
}

float MathCosineInterp(float a, float b, float t) {
  const float range = b - a;
  if (IsNearZero(range)) return a;
  const float angle = Saturate(t) * std::numbers::pi_v<float>;
  // The factor (1 - cos) / 2 runs from 0 to 1: a quarter of the way from 2 to 4 gives about 2.29.
  return std::fma((1 - std::cos(angle)) * range, 0.5f, a);
}

Vec3 MatrixGetScale(const Matrix& matrix) {
  return {Length(matrix.Column(0)), Length(matrix.Column(1)), Length(matrix.Column(2))};
}
float MatrixGetDiagonalScale(const Matrix& matrix) {
  // Makes the diagonal one long, so a matrix that doubles everything gives 2.
  const float side = 1 / float(std::sqrt(kDiagonalSquared));
  return Length(matrix.TransformVector({side, side, side}));
}

}  // namespace title
