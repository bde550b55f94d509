#include <algorithm>

#include "title/render/context.h"
#include "title/render/gfx.h"
#include "title/render/matrix.h"

namespace title {

void AttribStateInit() {
  attribState.colorBuffer.writeMask = graphics::kWriteAll;
  attribState.depth.clearDepth = 1;
}
void GfxClearColor(float red, float green, float blue, float alpha) {
  const auto byte = [](float value) { return uint32_t(value * 255); };
  attribState.colorBuffer.packedClearColor = byte(alpha) << 24 | byte(red) << 16 | byte(green) << 8 | byte(blue);
}

MatrixStacks matrixStacks;
void GfxMatrixStacksInit() {
  matrixStacks.modelView.matrices = matrixStacks.projection.matrices = {Matrix::Identity()};
  for (auto& stack : matrixStacks.texture) stack.matrices = {Matrix::Identity()};
  for (auto& stack : matrixStacks.program) stack.matrices = {Matrix::Identity()};
}
Matrix MatrixProduct(const Matrix& a, const Matrix& b) {
  Matrix product;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      float sum = 0;
      for (int i = 0; i < 4; ++i) sum += a[row][i] * b[i][column];
      product[row][column] = sum;
    }
  }
  return product;
}
Matrix MatrixTranspose(const Matrix& matrix) {
  Matrix result;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) result[row][column] = matrix[column][row];
  }
  return result;
}
void GfxMultTransposeMatrix(const Matrix&) {}
void GfxTranslate(const Vec3&) {}
void GfxOrtho(float, float, float, float, float, float) {}

void GfxClientArraysInit() {}
void GfxImmediateInit() {}

graphics::Texture* FindTexture(uint32_t) { return nullptr; }

}  // namespace title
