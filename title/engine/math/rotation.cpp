/*
 * Computes sine and cosine from power series and turns matrices with them. SinCos first brings the
 * angle within half a turn, then sums twelve terms of each series, four at a time. RotateColumns
 * mixes two columns of a matrix in place, and the three public functions differ only in the pair
 * they pass.
 */
#include "title/engine/math/rotation.h"

namespace title {
namespace {

const Constant<float> kHalfTurn{0x82008BE0, 3.14159265f};
const Constant<float> kFullTurn{0x820090B4, 6.28318531f};
const Constant<float> kTurnsPerRadian{0x820090B8, 0.159154943f};

// Of x, x^3, x^5 ... and of 1, x^2, x^4 ...
const Constant<Vec4> kSineTerms[] = {
    {0x82000780, {1, -0.16666667f, 0.008333334f, -0.0001984127f}},
    {0x82000790, {2.7557319e-06f, -2.5052108e-08f, 1.6059044e-10f, -7.6471636e-13f}},
    {0x820007A0, {2.8114574e-15f, -8.220635e-18f, 1.9572942e-20f, -3.8681703e-23f}},
};
const Constant<Vec4> kCosineTerms[] = {
    {0x820007B0, {1, -0.5f, 0.041666668f, -0.0013888889f}},
    {0x820007C0, {2.4801588e-05f, -2.755732e-07f, 2.0876756e-09f, -1.1470745e-11f}},
    {0x820007D0, {4.7794773e-14f, -1.5619207e-16f, 4.1103176e-19f, -8.896791e-22f}},
};

/// The same angle from -pi to pi.
float Reduced(float angle) {
  const float fromStart = angle + kHalfTurn;
  const float turns = std::trunc(std::abs(fromStart) * kTurnsPerRadian);
  // An angle of 4 lies 7.142 above -pi, which is one whole turn and 0.858, so it becomes -2.283.
  // Below -pi the distance is used and the result mirrored: -4 becomes 2.283.
  const float reduced = std::fma(-turns, +kFullTurn, std::abs(fromStart)) - kHalfTurn;
  return fromStart >= 0 ? reduced : -reduced;
}

using Lanes [[gnu::vector_size(16)]] = float;

float Sum(const Constant<Vec4>& factors, Lanes powers) {
  return (factors->x * powers[0] + factors->y * powers[1]) + (factors->z * powers[2] + factors->w * powers[3]);
}

struct Columns {
  int first, second;
};
void RotateColumns(Matrix& matrix, Columns columns, float angle) {
  if (angle == 0) return;
  const auto [sine, cosine] = SinCos(angle);
  for (int row = 0; row < 4; ++row) {
    f32 &first = matrix[row][columns.first], &second = matrix[row][columns.second];
    // Both old values are kept, since each new one needs the two of them.
    const float a = first, b = second;
    first = std::fma(a, cosine, b * sine);
    second = std::fma(b, cosine, -(a * sine));
  }
}

}  // namespace

SineCosine SinCos(float angle) {
  const float x = Reduced(angle), x2 = x * x, x3 = x * x2;
  Lanes even{1, x2, x2 * x2, x3 * x3};
  Lanes odd = even * x;
  const float x8 = x2 * even[3];

  float sines[3], cosines[3];
  // Multiplying by x^8 moves four terms on: 1, x^2, x^4, x^6 become x^8 to x^14.
  for (int i = 0; i < 3; ++i, even *= x8, odd *= x8) {
    sines[i] = Sum(kSineTerms[i], odd);
    cosines[i] = Sum(kCosineTerms[i], even);
  }
  // Adds the highest powers first, as they are the smallest and would lose more to rounding later.
  return {sines[2] + sines[1] + sines[0], cosines[2] + cosines[1] + cosines[0]};
}

void MatrixApplyRotateX(Matrix& matrix, float angle) { RotateColumns(matrix, {1, 2}, angle); }
// The pair is 2, 0 because 0, 2 would turn the other way.
void MatrixApplyRotateY(Matrix& matrix, float angle) { RotateColumns(matrix, {2, 0}, angle); }
void MatrixApplyRotateZ(Matrix& matrix, float angle) { RotateColumns(matrix, {0, 1}, angle); }

}  // namespace title
