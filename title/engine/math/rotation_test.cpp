/*
 * Checks SinCos against the standard library over several turns either way, and the three
 * rotations against glm.
 */
#include "title/engine/math/rotation.h"

#include "title/engine/math/glm_test_util.h"

namespace title {
namespace {

TEST(Rotation, SineAndCosineAreAsGoodAsSinglePrecision) {
  for (float angle = -40; angle < 40; angle += 0.01f) {
    const auto [sine, cosine] = SinCos(angle);
    ASSERT_NEAR(sine, std::sin(angle), 3e-6f) << angle;
    ASSERT_NEAR(cosine, std::cos(angle), 3e-6f) << angle;
  }
  EXPECT_EQ(SinCos(0).sine, 0);
  EXPECT_EQ(SinCos(0).cosine, 1);
  // Not a number has to come through the reduction and the series.
  EXPECT_TRUE(std::isnan(SinCos(NAN).sine));
}

TEST(Rotation, TurnsWhatTheMatrixPlaces) {
  // The uneven scale and the translation make the order of multiplication show: a rotation on the
  // wrong side would give another matrix.
  const glm::mat4 start = glm::translate(glm::scale(glm::mat4(1), {2, 3, 4}), {5, 6, 7});
  const struct {
    void (*rotate)(Matrix&, float);
    glm::vec3 axis;
  } cases[] = {{MatrixApplyRotateX, {1, 0, 0}}, {MatrixApplyRotateY, {0, 1, 0}}, {MatrixApplyRotateZ, {0, 0, 1}}};
  for (const auto& [rotate, axis] : cases) {
    Matrix matrix = FromGlm(start);
    rotate(matrix, 0.7f);
    ExpectNear(matrix, glm::rotate(start, 0.7f, axis));
  }
}

}  // namespace
}  // namespace title
