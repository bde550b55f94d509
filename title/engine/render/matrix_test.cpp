/*
 * Compares the matrix calls with the same operations in GLM, then checks how the stacks fill,
 * empty and mark their changes. GLM is set to a depth from zero to one, as GfxFrustum and GfxOrtho
 * produce it. Results are read back through GfxGetFloats, which follows the selected mode, so the
 * tests exercise the selection as well. The stacks are global, and the fixture sets them up anew
 * for each test.
 */
#include "title/engine/render/matrix.h"

#include <gmock/gmock.h>

#define GLM_FORCE_DEPTH_ZERO_TO_ONE
#include <glm/ext.hpp>

#include "title/engine/render/context.h"
#include "title/engine/render/state_queries.h"

namespace title {
namespace {

/// Both keep their columns one after the other.
Matrix FromGlm(const glm::mat4& matrix) {
  // No transposing is needed: element 12 of GLM, the x of a translation, lands in result[3][0],
  // where the renderer has it.
  Matrix result;
  for (int i = 0; i < 16; ++i) result[i / 4][i % 4] = glm::value_ptr(matrix)[i];
  return result;
}

Matrix Current() {
  Matrix matrix;
  // The query writes sixteen floats from the first row on.
  GfxGetFloats(kGfxCurrentMatrix, matrix[0]);
  return matrix;
}

void ExpectNear(const Matrix& actual, const Matrix& expected) {
  for (int i = 0; i < 16; ++i) EXPECT_NEAR(actual[i / 4][i % 4], expected[i / 4][i % 4], 1e-5f) << "element " << i;
}

class MatrixTest : public testing::Test {
 protected:
  // This also selects the model view stack again, but leaves activeTextureUnit alone.
  void SetUp() override { GfxMatrixStacksInit(); }
};

TEST_F(MatrixTest, OperationsMultiplyAsGlmDoes) {
  // Neither the identity nor symmetric, so that factors in the wrong order or a missing
  // transposition show up.
  const glm::mat4 start = glm::translate(glm::rotate(glm::mat4(1), 0.7f, {1, 2, 3}), {4, 5, 6});
  const glm::vec3 some(1, -2, 0.5f);
  const Vec3 same{some.x, some.y, some.z};
  const struct {
    const char* name;
    std::function<void()> operation;
    glm::mat4 expected;
  } cases[] = {
      {"translate", [&] { GfxTranslate(same); }, glm::translate(start, some)},
      {"scale", [&] { GfxScale(same); }, glm::scale(start, some)},
      {"rotate", [&] { GfxRotate(50, same); }, glm::rotate(start, glm::radians(50.f), some)},
      {"rotate about x",
       [] {
         // An axis that is three long has to turn just as one of length one does.
         GfxRotate(50, {3, 0, 0});
       },
       glm::rotate(start, glm::radians(50.f), {1, 0, 0})},
      {"rotate about -z",
       [] {
         GfxRotate(50, {0, 0, -1});
       },
       glm::rotate(start, glm::radians(-50.f), {0, 0, 1})},
      {"frustum", [] { GfxFrustum(-1, 2, -3, 4, 0.5f, 9); }, start * glm::frustum(-1.f, 2.f, -3.f, 4.f, 0.5f, 9.f)},
      {"ortho", [] { GfxOrtho(0, 640, 480, 0, -1, 9); }, start * glm::ortho(0.f, 640.f, 480.f, 0.f, -1.f, 9.f)},
      {"multiply", [&] { GfxMultMatrix(FromGlm(start)); }, start * start},
      {"multiply transposed", [&] { GfxMultTransposeMatrix(FromGlm(start)); }, start * glm::transpose(start)},
      {"load transposed", [&] { GfxLoadTransposeMatrix(FromGlm(start)); }, glm::transpose(start)},
      {"no angle", [&] { GfxRotate(0, same); }, start},
      {"no axis",
       [] {
         // Without a direction there is no turn, and the top has to stay as it was.
         GfxRotate(50, {0, 0, 0});
       },
       start},
      {"frustum from the eye on", [] { GfxFrustum(-1, 1, -1, 1, 0, 9); }, start},
      {"frustum without height", [] { GfxFrustum(-1, 1, 2, 2, 1, 9); }, start},
      {"ortho without depth", [] { GfxOrtho(-1, 1, -1, 1, 3, 3); }, start},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    // Each case starts from the same top, whatever the one before left there.
    GfxLoadMatrix(FromGlm(start));
    test.operation();
    ExpectNear(Current(), FromGlm(test.expected));
  }
}

TEST_F(MatrixTest, EveryModeHasItsStack) {
  // For textures and program matrices the first and the last stack stand for those between.
  const struct {
    uint32_t mode, unit;
    size_t capacity;
  } stacks[] = {{kGfxModelView, 0, 32}, {kGfxProjection, 0, 32},    {kGfxTexture, 0, 10},
                {kGfxTexture, 15, 10},  {kGfxProgramMatrix0, 0, 4}, {kGfxProgramMatrix0 + 7, 0, 4}};
  const auto select = [](const auto& stack) {
    activeTextureUnit = stack.unit;
    GfxMatrixMode(stack.mode);
  };
  // Runs on from stack to stack, so that no two matrices have the same x and a mix-up of stacks
  // would be seen.
  float mark = 0;
  for (const auto& stack : stacks) {
    select(stack);
    // With room for 32 there are 37 rounds. The first 31 leave their marks on a level each, and
    // the last six overwrite the top, which ends up with 37.
    for (size_t depth = 0; depth < stack.capacity + 5; ++depth) {  // the last pushes find no room
      GfxLoadIdentity();
      GfxTranslate({++mark, 0, 0});
      GfxPushMatrix();
    }
  }
  mark = 0;
  for (const auto& stack : stacks) {
    select(stack);
    GfxMatrixMode(0x1703);  // there is none: the stack stays selected
    EXPECT_EQ(Current()[3][0], mark + stack.capacity + 5);
    // Below the top the marks are in order: 31 comes first, and 1 is at the bottom.
    for (size_t depth = stack.capacity - 1; depth > 0; --depth) {
      GfxPopMatrix();
      EXPECT_EQ(Current()[3][0], mark + depth);
    }
    // Only one matrix is left, so this pop does nothing.
    GfxPopMatrix();
    EXPECT_EQ(Current()[3][0], mark + 1);
    mark += stack.capacity + 5;
  }
  // GfxMatrixStacksInit doesn't reset it, and later tests would work on the texture stack of unit
  // 15.
  activeTextureUnit = 0;
}

TEST_F(MatrixTest, ChangesOfTheTopAreMarked) {
  bool& changed = matrixStacks.modelView.changed;
  changed = false;
  // A pop of the only matrix does nothing and a push copies the top, so neither gives the device
  // anything new.
  GfxPopMatrix();
  GfxPushMatrix();
  EXPECT_FALSE(changed);
  // A pop marks the stack even though the matrix below is equal here.
  GfxPopMatrix();
  EXPECT_TRUE(changed);
  changed = false;
  GfxScale({1, 2, 1});
  EXPECT_TRUE(changed);
}

}  // namespace
}  // namespace title
