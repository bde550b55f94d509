/*
 * Keeps the matrix stacks and carries out matrix calls on the one that matrixMode selects,
 * together with activeTextureUnit for textures. The calls that move, scale, turn or project build
 * a matrix and hand it to GfxMultMatrix, which combines it with the top and has GfxLoadMatrix
 * store the result and mark the stack as changed. The code that sends constants to the device
 * reads and clears that mark. GfxMatrixStacksInit has to run before the others, as they take for
 * granted that a stack has a top.
 */
#include "title/engine/render/matrix.h"

#include "title/engine/math/angle.h"
#include "title/engine/render/context.h"

namespace title {

MatrixStacks matrixStacks;

namespace {

const Constant<float> kSmallest{0x82003374, 1.1920929e-07f};  // of angles and parts of an axis
const Constant<float> kClipSize{0x82000F34, 2};
const Constant<float> kViewDirection{0x820012DC, -1};  // along the z axis

uint32_t matrixMode = kGfxModelView;

bool IsSmall(float value) { return std::abs(value) < kSmallest; }

/// The axis is one long.
Matrix Rotation(float angle, const Vec3& axis) {
  // A longer axis would also stretch what it turns. For the z axis and 90 degrees the first row is
  // (0, 1, 0, 0), so x becomes y.
  const float x = axis.x, y = axis.y, z = axis.z;
  const float sine = std::sin(angle), cosine = std::cos(angle), rest = 1 - cosine;
  return {{{rest * x * x + cosine, rest * x * y + sine * z, rest * x * z - sine * y, 0},
           {rest * x * y - sine * z, rest * y * y + cosine, rest * y * z + sine * x, 0},
           {rest * x * z + sine * y, rest * y * z - sine * x, rest * z * z + cosine, 0},
           {0, 0, 0, 1}}};
}

}  // namespace

void GfxMatrixStacksInit() {
  const auto init = [](MatrixStack& stack, size_t capacity) {
    stack.capacity = capacity;
    // Pushes stop at the capacity, so the matrices don't move in memory while a stack grows.
    stack.matrices.reserve(capacity);
    stack.matrices.assign(1, Matrix::Identity());
    // The first upload has to send the identity too.
    stack.changed = true;
  };
  init(matrixStacks.modelView, 32);
  init(matrixStacks.projection, 32);
  for (MatrixStack& stack : matrixStacks.texture) init(stack, 10);
  for (MatrixStack& stack : matrixStacks.program) init(stack, 4);
  matrixMode = kGfxModelView;
}

MatrixStack& CurrentMatrixStack() {
  switch (matrixMode) {
    case kGfxModelView:
      return matrixStacks.modelView;
    case kGfxProjection:
      return matrixStacks.projection;
    case kGfxTexture:
      return matrixStacks.texture[activeTextureUnit];
    default:
      // GfxMatrixMode lets no other codes through, so the index is within the array.
      return matrixStacks.program[matrixMode - kGfxProgramMatrix0];
  }
}

void GfxMatrixMode(uint32_t mode) {
  // The subtraction is unsigned: a code below the first wraps to a huge number and fails the same
  // comparison.
  const bool isProgramMatrix = mode - kGfxProgramMatrix0 < matrixStacks.program.size();
  if (mode == kGfxModelView || mode == kGfxProjection || mode == kGfxTexture || isProgramMatrix) matrixMode = mode;
}

void GfxPushMatrix() {
  MatrixStack& stack = CurrentMatrixStack();
  // The new top equals the old one, so there is nothing to mark as changed.
  if (stack.matrices.size() < stack.capacity) stack.matrices.push_back(stack.matrices.back());
}

void GfxPopMatrix() {
  MatrixStack& stack = CurrentMatrixStack();
  if (stack.matrices.size() == 1) return;
  stack.matrices.pop_back();
  stack.changed = true;
}

void GfxLoadIdentity() { GfxLoadMatrix(Matrix::Identity()); }

void GfxLoadMatrix(const Matrix& matrix) {
  MatrixStack& stack = CurrentMatrixStack();
  stack.matrices.back() = matrix;
  stack.changed = true;
}

// The new matrix is the first factor. After a move by 5, a scale by 2 takes x = 1 to 2 and then to
// 7.
void GfxMultMatrix(const Matrix& matrix) { GfxLoadMatrix(MatrixProduct(matrix, CurrentMatrixStack().matrices.back())); }

void GfxLoadTransposeMatrix(const Matrix& matrix) { GfxLoadMatrix(MatrixTranspose(matrix)); }
void GfxMultTransposeMatrix(const Matrix& matrix) { GfxMultMatrix(MatrixTranspose(matrix)); }

void GfxTranslate(const Vec3& offset) {
  GfxMultMatrix({{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {offset.x, offset.y, offset.z, 1}}});
}

void GfxScale(const Vec3& factors) {
  GfxMultMatrix({{{factors.x, 0, 0, 0}, {0, factors.y, 0, 0}, {0, 0, factors.z, 0}, {0, 0, 0, 1}}});
}

void GfxRotate(float degrees, const Vec3& axis) {
  if (IsSmall(degrees)) return;
  Vec3 direction;
  // Tiny parts become exactly 0, so (1e-8, 0, 3) turns about z alone.
  for (int i = 0; i < 3; ++i) direction[i] = IsSmall(axis[i]) ? 0 : +axis[i];
  const float length = Length(direction);
  if (length == 0) return;
  GfxMultMatrix(Rotation(degrees * kRadiansPerDegree, direction * (1 / length)));
}

void GfxFrustum(float left, float right, float bottom, float top, float near, float far) {
  // Written as negations, the last two tests also turn away NaN.
  if (left == right || bottom == top || near == far || !(near > 0) || !(far > 0)) return;
  const float width = right - left, height = top - bottom, depth = far - near;
  // Depth runs from 0 to 1. With near 1 and far 9, z = -1 gives 0, and z = -9 gives 9, which w = 9
  // divides to 1.
  GfxMultMatrix({{{kClipSize * near / width, 0, 0, 0},
                  {0, kClipSize * near / height, 0, 0},
                  {(right + left) / width, (top + bottom) / height, kViewDirection / depth * far, kViewDirection},
                  {0, 0, -(far * near) / depth, 0}}});
}

void GfxOrtho(float left, float right, float bottom, float top, float near, float far) {
  if (left == right || bottom == top || near == far) return;
  const float width = right - left, height = top - bottom, depth = far - near;
  // Here w stays 1. With left 0 and right 640, x = 0 goes to -1 and x = 640 to 1.
  GfxMultMatrix({{{kClipSize / width, 0, 0, 0},
                  {0, kClipSize / height, 0, 0},
                  {0, 0, kViewDirection / depth, 0},
                  {-(right + left) / width, -(top + bottom) / height, kViewDirection / depth * near, 1}}});
}

}  // namespace title
