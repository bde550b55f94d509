/*
 * Multiplies and transposes matrices, building each result in a matrix of its own, so an argument
 * isn't changed while it is still read.
 */
#include "title/engine/math/vector.h"

namespace title {

Matrix MatrixProduct(const Matrix& a, const Matrix& b) {
  using Row [[gnu::vector_size(16)]] = float;
  Row rows[4];
  for (int i = 0; i < 4; ++i) rows[i] = Row{b[i][0], b[i][1], b[i][2], b[i][3]};
  Matrix product;
  for (int i = 0; i < 4; ++i) {
    // Row i of the product is the sum of b's rows, each weighted by one number from row i of a.
    const Row row = +a[i][0] * rows[0] + +a[i][1] * rows[1] + +a[i][2] * rows[2] + +a[i][3] * rows[3];
    for (int column = 0; column < 4; ++column) product[i][column] = row[column];
  }
  return product;
}

Matrix MatrixTranspose(const Matrix& matrix) {
  Matrix transposed;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) transposed[row][column] = matrix[column][row];
  }
  return transposed;
}

}  // namespace title
