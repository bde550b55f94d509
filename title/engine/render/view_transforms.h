// A viewer's place, flat projections and a sphere, made from the renderer's matrices and arrays.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

/// Multiplies the current matrix.
void GfxLookAt(const Vec3& eye, const Vec3& center, const Vec3& up);
void GfxOrtho2D(float left, float right, float bottom, float top);

/// Positions only, as `bands - 1` rings of `segments` quads. At most 1,024 bands x segments, else nothing is drawn.
void GfxDrawSphere(float radius, int bands, int segments);

}  // namespace title
