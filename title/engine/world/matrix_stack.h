// The stack of matrices whose top places all that is drawn. An operation that changes the top acts on what is drawn
// before the earlier ones do. Only the title's main thread uses the stack.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

/// Puts a copy of the top on top. False when the stack is full; the operations that push and load then change the
/// old top.
bool MatrixPush();
void MatrixPushIdentity();
void MatrixPushLoad(const Matrix& matrix);
/// Pushes the product of the top and this matrix.
void MatrixPushMultiply(const Matrix& matrix);
/// The lowest matrix stays.
void MatrixPop();

void MatrixLoad(const Matrix& matrix);
void MatrixLoadIdentity();
/// A copy of the top.
Matrix MatrixStore();

void MatrixTranslate(const Vec3& offset);
void MatrixScale(const Vec3& factors);
void MatrixRotateX(float angle);
void MatrixRotateY(float angle);
void MatrixRotateZ(float angle);
/// About z, then y, then x.
void MatrixRotateAngles(const Vec3& angles);
/// For callers that know the angle by its sine and cosine.
void MatrixRotateYSinCos(float sine, float cosine);
void MatrixRotateZSinCos(float sine, float cosine);
void MatrixMultiply(const Matrix& matrix);

/// Keeps the translation only.
void MatrixResetRotation();
void MatrixSetTranslation(const Vec3& translation);
/// The inverse of a top that doesn't scale.
void MatrixInvertRigid();
/// Turns the top's z axis to a point, and keeps its scale. Does nothing when the top lies there.
void MatrixFacePoint(const Vec3& target);

Vec3 MatrixGetTranslation();
Vec3 MatrixTransformPoint(const Vec3& point);
Vec3 MatrixTransformVector(const Vec3& vector);  ///< without the translation
Vec3 MatrixTransformFixedDir();                  ///< where the top turns -z, the direction of view

/// Makes the top the renderer's current matrix.
void MatrixSubmit();

}  // namespace title
