/*
 * Builds, combines, inverts and takes apart 4x4 matrices for column vectors. The Apply functions
 * multiply the given matrix in place on its right, so the last one applied acts first on what is
 * placed. MatrixPlace runs that chain from the identity, and MatrixGetAngles goes back from a
 * rotation to its angles.
 */
#include "title/engine/math/matrix.h"

#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"

namespace title {
namespace {

const Constant<float> kQuarterTurn{0x820023A0, 1.57079633f};

/// The determinant without this row and column, with its sign.
float Cofactor(const Matrix& matrix, int row, int column) {
  const auto rest = [&](int i) -> Vec3 {
    const f32* from = matrix[(row + i) % 4];
    return {from[(column + 1) % 4], from[(column + 2) % 4], from[(column + 3) % 4]};
  };
  // Rows and columns wrap round, and a cyclic shift of three of them leaves a determinant's sign
  // alone, so only the checkerboard sign remains to be added.
  const float minor = Dot(rest(1), Cross(rest(2), rest(3)));
  return (row + column) % 2 ? -minor : minor;
}

}  // namespace

void MatrixApplyTranslate(Matrix& matrix, const Vec3& offset) {
  for (int row = 0; row < 4; ++row) matrix[row][3] += Dot(matrix.Row(row), offset);
}

void MatrixApplyScale(Matrix& matrix, const Vec3& factors) {
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) matrix[row][column] *= factors[column];
  }
}

void MatrixApplyPlace(Matrix& matrix, const Vec3& position, const Vec3& angles, const Vec3& scale) {
  MatrixApplyTranslate(matrix, position);
  if (angles.z != 0) MatrixApplyRotateZ(matrix, angles.z);
  if (angles.y != 0) MatrixApplyRotateY(matrix, angles.y);
  if (angles.x != 0) MatrixApplyRotateX(matrix, angles.x);
  if (!(scale == Vec3{1, 1, 1})) MatrixApplyScale(matrix, scale);
}

Matrix MatrixPlace(const Vec3& position, const Vec3& angles, const Vec3& scale) {
  Matrix place = Matrix::Identity();
  MatrixApplyPlace(place, position, angles, scale);
  return place;
}

Vec4 MatrixMulVec4(const Matrix& matrix, const Vec4& vector) {
  Vec4 product;
  for (int row = 0; row < 4; ++row) {
    product[row] = Dot(matrix.Row(row), {vector.x, vector.y, vector.z}) + matrix[row][3] * vector.w;
  }
  return product;
}

float MatrixDeterminant(const Matrix& matrix) {
  // Of the upper (0) or lower (2) two rows, in these columns.
  const auto minor = [&](int row, int a, int b) {
    return std::fma(matrix[row][a], +matrix[row + 1][b], -(matrix[row][b] * matrix[row + 1][a]));
  };
  return minor(0, 0, 1) * minor(2, 2, 3) - minor(0, 0, 2) * minor(2, 1, 3) + minor(0, 0, 3) * minor(2, 1, 2) +
         minor(0, 1, 2) * minor(2, 0, 3) - minor(0, 1, 3) * minor(2, 0, 2) + minor(0, 2, 3) * minor(2, 0, 1);
}

Matrix MatrixInverse(const Matrix& matrix) {
  const float determinant = MatrixDeterminant(matrix);
  if (determinant == 0) return matrix;
  const float scale = 1 / determinant;
  Matrix inverse;
  for (int row = 0; row < 4; ++row) {
    // The indices are swapped because the inverse is the transposed matrix of cofactors.
    for (int column = 0; column < 4; ++column) inverse[row][column] = Cofactor(matrix, column, row) * scale;
  }
  return inverse;
}

Vec3 MatrixGetAngles(const Matrix& matrix) {
  const Vec3 right = matrix.Column(0), bottom = matrix.Row(2);
  if (!IsNearZero(bottom.z)) {
    // The bottom row is (-sin y, cos y sin x, cos y cos x). The quotient gives x within a quarter
    // turn, and y takes up the rest: angles of 2, 0.5, 1 come back as about -1.14, 2.64, -2.14,
    // the same rotation.
    const float x = std::atan(bottom.y / bottom.z);
    const float y = std::atan2(-bottom.x, bottom.z / std::cos(x));
    // A y beyond a quarter turn has a negative cosine, which would flip both arguments of the
    // atan2 for z.
    const float side = std::abs(y) < kQuarterTurn ? 1 : -1;
    return {x, y, std::atan2(side * right.y, side * right.x)};
  }
  if (!IsNearZero(bottom.y)) {
    return {+kQuarterTurn, std::atan2(-bottom.x, +bottom.y), std::atan2(+matrix[0][2], -matrix[1][2])};
  }
  // With y at a quarter turn, x and z turn about the same axis, so x is set to 0 and z takes the
  // whole turn.
  return {0, bottom.x <= 0 ? +kQuarterTurn : -kQuarterTurn, std::atan2(-matrix[0][1], +matrix[1][1])};
}

}  // namespace title
