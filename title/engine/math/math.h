// Small arithmetic that all of the title shares: distances, interpolation and the threshold below which it takes
// numbers for zero.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

inline const Constant<float> kMathEpsilon{0x82008960, 0.0001f};

inline bool IsNearZero(float value) { return std::abs(value) < kMathEpsilon; }
inline bool IsNearZero(const Vec3& v) { return IsNearZero(v.x) && IsNearZero(v.y) && IsNearZero(v.z); }

inline float VecDistance(const Vec3& a, const Vec3& b) { return Length(a - b); }
inline float VecDistanceSq(const Vec3& a, const Vec3& b) { return LengthSquared(a - b); }

/// From a at t = 0 to b at t = 1, and on beyond.
Vec3 Vec3Lerp(const Vec3& a, const Vec3& b, float t);
Vec4 Vec4Lerp(const Vec4& a, const Vec4& b, float t);
/// From a at t = 0 to b at t = 1 with a soft start and end; stays there beyond.
float MathCosineInterp(float a, float b, float t);

/// Keeps it from 0 to 1; 0 for what isn't a number.
inline float Saturate(float value) { return value > 0 ? (value < 1 ? value : 1) : 0; }

/// With 16 bits behind the point. The engine offers it; this game has no such numbers.
constexpr float kFloatToIntScale = 0x10000;
inline int32_t FloatToIntScaled(float value) { return ToInt(value * kFloatToIntScale); }

/// The lengths of the matrix's first three columns.
Vec3 MatrixGetScale(const Matrix& matrix);
/// What the matrix makes of the diagonal of a cube, for spheres, which have one radius.
float MatrixGetDiagonalScale(const Matrix& matrix);

}  // namespace title
