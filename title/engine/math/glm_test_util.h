// For tests that compare with GLM: its vectors and matrices for the title's own, and back.
#pragma once

#include <gtest/gtest.h>

#define GLM_FORCE_DEPTH_ZERO_TO_ONE
#include <glm/ext.hpp>
#include <glm/glm.hpp>

#include "title/engine/math/vector.h"

namespace title {

inline Vec3 FromGlm(const glm::vec3& v) { return {v.x, v.y, v.z}; }
inline glm::vec3 ToGlm(const Vec3& v) { return {v.x, v.y, v.z}; }

// GLM's first index is the column and Matrix's the row, so the indices change places: the
// translation in matrix[3] lands in result[0][3] to result[2][3].
inline Matrix FromGlm(const glm::mat4& matrix) {
  Matrix result;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) result[row][column] = matrix[column][row];
  }
  return result;
}
// Exchanges the indices the same way, so a matrix that goes there and back is unchanged.
inline glm::mat4 ToGlm(const Matrix& matrix) {
  glm::mat4 result;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) result[column][row] = matrix[row][column];
  }
  return result;
}

inline void ExpectNear(const Vec3& actual, const glm::vec3& expected, float tolerance = 1e-3f) {
  for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(actual[axis], expected[axis], tolerance) << "axis " << axis;
}
// Reads the expected matrix by column first, as FromGlm does, and names the row and column of
// Matrix when an element differs.
inline void ExpectNear(const Matrix& actual, const glm::mat4& expected, float tolerance = 1e-5f) {
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      EXPECT_NEAR(actual[row][column], expected[column][row], tolerance) << "row " << row << ", column " << column;
    }
  }
}

}  // namespace title
