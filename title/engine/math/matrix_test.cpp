/*
 * Checks the matrix functions against glm, and MatrixGetAngles by turning its angles back into a
 * rotation on the matrix stack.
 */
#include "title/engine/math/matrix.h"

#include "title/engine/math/glm_test_util.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

// glm lists a matrix by columns, so the bottom row here is 0.1, 0, -0.2, 1. As it isn't 0, 0, 0,
// 1, a translation that skips the fourth row would fail.
const glm::mat4 kSome{2, -1, 0.5f, 0.1f, 3, 4, -2, 0, 1, 0.5f, 5, -0.2f, 7, -8, 9, 1};

TEST(Matrix, ArithmeticAgreesWithGlm) {
  const Matrix some = FromGlm(kSome);
  EXPECT_NEAR(MatrixDeterminant(some), glm::determinant(kSome), 1e-4f);
  ExpectNear(MatrixInverse(some), glm::inverse(kSome));

  const Vec4 product = MatrixMulVec4(some, {1, -2, 3, 0.5f});
  const glm::vec4 expected = kSome * glm::vec4{1, -2, 3, 0.5f};
  for (int lane = 0; lane < 4; ++lane) EXPECT_NEAR(product[lane], expected[lane], 1e-5f);

  Matrix moved = some;
  MatrixApplyTranslate(moved, {1, 2, 3});
  ExpectNear(moved, glm::translate(kSome, {1, 2, 3}));
}

TEST(Matrix, WithoutInverseStaysAsItIs) {
  Matrix flat = FromGlm(kSome);
  // A row of zeros makes each product in the determinant exactly 0, the case in which
  // MatrixInverse returns its argument.
  for (int column = 0; column < 4; ++column) flat[1][column] = 0;
  ExpectNear(MatrixInverse(flat), ToGlm(flat), 0);
}

TEST(Matrix, AnglesMakeTheSameRotationAgain) {
  const float quarter = glm::half_pi<float>();
  for (const Vec3& angles :
       {Vec3{0.3f, -0.8f, 2.5f}, Vec3{-1.2f, 1.4f, -3}, Vec3{2, 0.5f, 1}, Vec3{-3, 2, 0.1f}, Vec3{quarter, 0.4f, 1},
        Vec3{-quarter, 0.4f, 1}, Vec3{0.5f, quarter, 0.2f}, Vec3{0, -quarter, -2}, Vec3{0, 0, 0}}) {
    MatrixLoadIdentity();
    MatrixRotateAngles(angles);
    const glm::mat4 rotation = ToGlm(MatrixStore());
    MatrixLoadIdentity();
    // Compares rotations, not angles, as different angles can make the same rotation.
    MatrixRotateAngles(MatrixGetAngles(FromGlm(rotation)));
    SCOPED_TRACE(testing::Message() << angles.x << " " << angles.y << " " << angles.z);
    ExpectNear(MatrixStore(), rotation, 2e-4f);
  }
}

}  // namespace
}  // namespace title
