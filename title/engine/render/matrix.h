// The renderer's matrices: a stack for each use, and operations on the top of the one that GfxMatrixMode selects.
//
// The renderer keeps matrices as shaders read them, transposed against the title's own: the translation is in the last
// row. An operation that multiplies acts on vertices before what was there.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

enum GfxMatrix : uint32_t {
  kGfxModelView = 0x1700,
  kGfxProjection = 0x1701,
  kGfxTexture = 0x1702,         ///< of the active texture unit
  kGfxProgramMatrix0 = 0x88C0,  ///< the first of eight
};

/// Other codes than GfxMatrix are ignored.
void GfxMatrixMode(uint32_t mode);

/// A stack that is full stays as it is, and so does one with a single matrix that is popped.
void GfxPushMatrix();
void GfxPopMatrix();

void GfxLoadIdentity();
void GfxLoadMatrix(const Matrix& matrix);
void GfxMultMatrix(const Matrix& matrix);
/// The same with a matrix of the title.
void GfxLoadTransposeMatrix(const Matrix& matrix);
void GfxMultTransposeMatrix(const Matrix& matrix);

void GfxTranslate(const Vec3& offset);
void GfxScale(const Vec3& factors);
void GfxRotate(float degrees, const Vec3& axis);
/// Impossible volumes change nothing.
void GfxFrustum(float left, float right, float bottom, float top, float near, float far);
void GfxOrtho(float left, float right, float bottom, float top, float near, float far);

struct MatrixStack;
/// The one that GfxMatrixMode has selected.
MatrixStack& CurrentMatrixStack();

}  // namespace title
