// Turns matrices about their own axes. Angles are in radians.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

struct SineCosine {
  float sine, cosine;
};
SineCosine SinCos(float angle);

/// The matrix times the rotation: what the matrix places is turned first.
void MatrixApplyRotateX(Matrix& matrix, float angle);
void MatrixApplyRotateY(Matrix& matrix, float angle);
void MatrixApplyRotateZ(Matrix& matrix, float angle);

}  // namespace title
