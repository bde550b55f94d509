// Arithmetic on matrices of one's own. Products are in title/engine/math/vector.h, rotations in
// title/engine/math/rotation.h.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

/// The matrix times the translation: what the matrix places is moved first.
void MatrixApplyTranslate(Matrix& matrix, const Vec3& offset);
/// The same with a scale.
void MatrixApplyScale(Matrix& matrix, const Vec3& factors);

/// Moves, turns about z, y and x, and scales, as told from the outside in: what it places is scaled first.
Matrix MatrixPlace(const Vec3& position, const Vec3& angles = {0, 0, 0}, const Vec3& scale = {1, 1, 1});
/// The matrix times such a place.
void MatrixApplyPlace(Matrix& matrix, const Vec3& position, const Vec3& angles = {0, 0, 0},
                      const Vec3& scale = {1, 1, 1});

float MatrixDeterminant(const Matrix& matrix);
/// The matrix itself when its determinant is 0.
Matrix MatrixInverse(const Matrix& matrix);

/// The angles that MatrixRotateAngles takes to make the rotation of this matrix.
Vec3 MatrixGetAngles(const Matrix& matrix);

/// The engine offers it; this game only places points and directions, which are Vec3.
Vec4 MatrixMulVec4(const Matrix& matrix, const Vec4& vector);

}  // namespace title
