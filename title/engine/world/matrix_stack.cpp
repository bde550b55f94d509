/*
 * Keeps a fixed array of matrices and the index of the current top, which the functions here
 * share. Changes multiply the top from the right, so the last one called acts first on a point. A
 * push saves the top for a later pop, and the renderer gets a change only with the next
 * MatrixSubmit.
 */
#include "title/engine/world/matrix_stack.h"

#include <array>

#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/render/matrix.h"

namespace title {
namespace {

std::array<Matrix, 128> matrices{Matrix::Identity()};
size_t depth = 0;

Matrix& Top() { return matrices[depth]; }

}  // namespace

bool MatrixPush() {
  // The index of the top ends at 127, so 127 pushes fit above the lowest matrix.
  if (depth + 1 == matrices.size()) return false;
  matrices[depth + 1] = Top();
  ++depth;
  return true;
}
void MatrixPushIdentity() { MatrixPushLoad(Matrix::Identity()); }
void MatrixPushLoad(const Matrix& matrix) {
  MatrixPush();
  MatrixLoad(matrix);
}
void MatrixPushMultiply(const Matrix& matrix) {
  MatrixPush();
  MatrixMultiply(matrix);
}
void MatrixPop() {
  if (depth > 0) --depth;
}

void MatrixLoad(const Matrix& matrix) { Top() = matrix; }
void MatrixLoadIdentity() { Top() = Matrix::Identity(); }
Matrix MatrixStore() { return Top(); }

void MatrixTranslate(const Vec3& offset) { MatrixApplyTranslate(Top(), offset); }
void MatrixScale(const Vec3& factors) { MatrixApplyScale(Top(), factors); }
void MatrixRotateX(float angle) { MatrixApplyRotateX(Top(), angle); }
void MatrixRotateY(float angle) { MatrixApplyRotateY(Top(), angle); }
void MatrixRotateZ(float angle) { MatrixApplyRotateZ(Top(), angle); }
void MatrixRotateAngles(const Vec3& angles) {
  MatrixRotateZ(angles.z);
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
}
void MatrixRotateYSinCos(float sine, float cosine) {
  MatrixMultiply({{{cosine, 0, sine, 0}, {0, 1, 0, 0}, {-sine, 0, cosine, 0}, {0, 0, 0, 1}}});
}
void MatrixRotateZSinCos(float sine, float cosine) {
  MatrixMultiply({{{cosine, -sine, 0, 0}, {sine, cosine, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}});
}
void MatrixMultiply(const Matrix& matrix) { Top() = MatrixProduct(Top(), matrix); }

void MatrixResetRotation() {
  const Vec3 translation = MatrixGetTranslation();
  MatrixLoadIdentity();
  MatrixSetTranslation(translation);
}
void MatrixSetTranslation(const Vec3& translation) {
  for (int row = 0; row < 3; ++row) Top()[row][3] = translation[row];
}
void MatrixInvertRigid() {
  // The loop overwrites elements that it still has to read, hence the copy.
  const Matrix old = Top();
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) Top()[row][column] = old[column][row];
  }
  // For a rotation R and a translation t the inverse moves by -(R transposed * t), so the top must
  // hold the transposed part before it turns t.
  MatrixSetTranslation(-MatrixTransformVector(old.Translation()));
}
void MatrixFacePoint(const Vec3& target) {
  const Vec3 away = MatrixGetTranslation() - target;
  if (IsNearZero(away)) return;
  // Read before the reset, which wipes the scale along with the rotation.
  const Vec3 scale = MatrixGetScale(Top());
  MatrixResetRotation();
  // Yaw first, then pitch. With the top at the origin and a target at (0, 1, 1), away is (0, -1,
  // -1): the yaw is 0, the pitch -45 degrees, and z ends at (0, 0.71, 0.71).
  MatrixRotateY(std::atan2(-away.x, -away.z));
  MatrixRotateX(std::atan2(+away.y, std::sqrt(away.x * away.x + away.z * away.z)));
  MatrixScale(scale);
}

Vec3 MatrixGetTranslation() { return Top().Translation(); }
Vec3 MatrixTransformPoint(const Vec3& point) { return Top().TransformPoint(point); }
Vec3 MatrixTransformVector(const Vec3& vector) { return Top().TransformVector(vector); }
Vec3 MatrixTransformFixedDir() { return -Top().Column(2); }

// The renderer keeps its matrices transposed to these, with the translation in the fourth row.
void MatrixSubmit() { GfxLoadTransposeMatrix(Top()); }

}  // namespace title
