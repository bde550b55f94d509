/*
 * Compares the stack's operations with the same ones in GLM, then checks its limits and the
 * hand-over to the renderer. The tests share one global stack, so each loads its own start matrix
 * instead of relying on what an earlier one left.
 */
#include "title/engine/world/matrix_stack.h"

#include <functional>

#include "title/engine/math/glm_test_util.h"
#include "title/engine/render/context.h"
#include "title/engine/render/matrix.h"

namespace title {
namespace {

TEST(MatrixStack, OperationsAgreeWithGlm) {
  // Moved, turned and scaled unevenly, so that an operation applied on the wrong side gives
  // another result.
  const glm::mat4 start = glm::scale(glm::rotate(glm::translate(glm::mat4(1), {4, 5, 6}), 0.7f, {1, 2, 3}), {2, 3, 4});
  const glm::vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
  const struct {
    const char* name;
    std::function<void()> operation;
    glm::mat4 expected;
  } cases[] = {
      {"translate",
       [] {
         MatrixTranslate({1, 2, 3});
       },
       glm::translate(start, {1, 2, 3})},
      {"scale",
       [] {
         MatrixScale({1, 2, 3});
       },
       glm::scale(start, {1, 2, 3})},
      {"rotate by angles",
       [] {
         MatrixRotateAngles({1, 2, 3});
       },
       glm::rotate(glm::rotate(glm::rotate(start, 3.f, z), 2.f, y), 1.f, x)},
      {"rotate about y", [] { MatrixRotateYSinCos(0.6f, 0.8f); }, glm::rotate(start, std::atan2(0.6f, 0.8f), y)},
      {"rotate about z", [] { MatrixRotateZSinCos(0.6f, 0.8f); }, glm::rotate(start, std::atan2(0.6f, 0.8f), z)},
      {"multiply", [&] { MatrixMultiply(FromGlm(start)); }, start * start},
      {"reset the rotation", [] { MatrixResetRotation(); }, glm::translate(glm::mat4(1), {4, 5, 6})},
  };
  for (const auto& [name, operation, expected] : cases) {
    SCOPED_TRACE(name);
    MatrixLoad(FromGlm(start));
    operation();
    ExpectNear(MatrixStore(), expected, 1e-4f);
  }
}

TEST(MatrixStack, InvertsWhatDoesNotScale) {
  // No scale here: the transpose inverts a pure rotation only.
  const glm::mat4 rigid = glm::rotate(glm::translate(glm::mat4(1), {4, 5, 6}), 0.7f, {1, 2, 3});
  MatrixLoad(FromGlm(rigid));
  MatrixInvertRigid();
  ExpectNear(MatrixStore(), glm::inverse(rigid));
}

TEST(MatrixStack, FacesAPointWithItsScale) {
  MatrixLoad(FromGlm(glm::scale(glm::rotate(glm::translate(glm::mat4(1), {4, 5, 6}), 0.7f, {1, 2, 3}), {2, 3, 4})));
  const Matrix before = MatrixStore();
  // The top lies at this very point, which leaves no direction to face: nothing may change, hence
  // the tolerance of 0.
  MatrixFacePoint({4, 5, 6});
  ExpectNear(MatrixStore(), ToGlm(before), 0);

  MatrixFacePoint({-10, 25, 1});
  // Target minus position: (-10 - 4, 25 - 5, 1 - 6). The z axis keeps its scale of 4, x and y
  // theirs of 2 and 3.
  const glm::vec3 ahead = glm::normalize(glm::vec3(-14, 20, -5));
  ExpectNear(MatrixTransformVector({0, 0, 1}), 4.f * ahead);
  ExpectNear(MatrixTransformFixedDir(), -4.f * ahead);
  ExpectNear(MatrixGetTranslation(), {4, 5, 6});
  EXPECT_NEAR(Length(MatrixTransformVector({1, 0, 0})), 2, 1e-5f);
  EXPECT_NEAR(Length(MatrixTransformVector({0, 1, 0})), 3, 1e-5f);
}

TEST(MatrixStack, KeepsTheLowestMatrixAndRefusesWhatDoesNotFit) {
  MatrixLoad(FromGlm(glm::translate(glm::mat4(1), {1, 0, 0})));
  int pushes = 0;
  while (MatrixPush()) MatrixTranslate({1, 0, 0}), ++pushes;
  // Of 128 places the lowest is taken from the start. Its x is 1 and each push moves by 1 more,
  // which makes 1 + 127 = 128.
  EXPECT_EQ(pushes, 127);
  EXPECT_EQ(MatrixGetTranslation().x, 128);

  MatrixPushIdentity();
  EXPECT_EQ(MatrixGetTranslation().x, 0) << "changes the old top";
  // More pops than pushes: the surplus ones stop at the lowest matrix, whose x is still 1.
  for (int i = 0; i < 200; ++i) MatrixPop();
  EXPECT_EQ(MatrixGetTranslation().x, 1);
}

TEST(MatrixStack, GivesTheRendererItsTop) {
  GfxMatrixStacksInit();
  MatrixLoad(FromGlm(glm::translate(glm::mat4(1), {1, 2, 3})));
  MatrixSubmit();
  // The translation goes from the fourth column to the fourth row on the way.
  EXPECT_EQ(matrixStacks.modelView.Top().Row(3), (Vec3{1, 2, 3}));
}

}  // namespace
}  // namespace title
