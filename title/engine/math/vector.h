// Vectors and matrices of the title: the same types in records, locals and parameters.
#pragma once

#include <cmath>

#include "title/engine/core/guest.h"

namespace title {

struct Vec2 {
  f32 x, y;

  Vec2 operator+(const Vec2& b) const { return {x + b.x, y + b.y}; }
  Vec2 operator-(const Vec2& b) const { return {x - b.x, y - b.y}; }
  Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
  bool operator==(const Vec2& b) const { return x == +b.x && y == +b.y; }
};

struct Vec3 {
  f32 x, y, z;

  Vec3 operator+(const Vec3& b) const { return {x + b.x, y + b.y, z + b.z}; }
  Vec3 operator-(const Vec3& b) const { return {x - b.x, y - b.y, z - b.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
  Vec3& operator+=(const Vec3& b) { return *this = *this + b; }
  Vec3& operator-=(const Vec3& b) { return *this = *this - b; }
  Vec3& operator*=(float factor) { return *this = *this * factor; }
  bool operator==(const Vec3& b) const { return x == +b.x && y == +b.y && z == +b.z; }
  f32& operator[](int axis) { return (&x)[axis]; }
  const f32& operator[](int axis) const { return (&x)[axis]; }
};

struct Vec4 {
  f32 x, y, z, w;

  Vec4 operator+(const Vec4& b) const { return {x + b.x, y + b.y, z + b.z, w + b.w}; }
  Vec4 operator-(const Vec4& b) const { return {x - b.x, y - b.y, z - b.z, w - b.w}; }
  Vec4 operator*(float factor) const { return {x * factor, y * factor, z * factor, w * factor}; }
  bool operator==(const Vec4& b) const { return x == +b.x && y == +b.y && z == +b.z && w == +b.w; }
  f32& operator[](int lane) { return (&x)[lane]; }
  const f32& operator[](int lane) const { return (&x)[lane]; }
};

/// Row-major, for column vectors: the translation is in the last column.
struct Matrix {
  f32 m[4][4];

  static Matrix Identity() { return {{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}}; }
  f32* operator[](int row) { return m[row]; }
  const f32* operator[](int row) const { return m[row]; }
  Vec3 Row(int row) const { return {m[row][0], m[row][1], m[row][2]}; }
  Vec3 Column(int column) const { return {m[0][column], m[1][column], m[2][column]}; }
  Vec3 Translation() const { return Column(3); }

  Vec3 TransformPoint(const Vec3& point) const;
  Vec3 TransformVector(const Vec3& vector) const;  ///< without the translation
};
static_assert(sizeof(Vec3) == 12 && sizeof(Matrix) == 64);

/// Rounds once for each product that is added, in the order that the title's results rely on.
inline float Dot(const Vec3& a, const Vec3& b) { return std::fma(a.z, b.z, std::fma(a.x, b.x, a.y * b.y)); }
inline Vec3 Cross(const Vec3& a, const Vec3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float LengthSquared(const Vec3& v) { return Dot(v, v); }
inline float Length(const Vec3& v) { return std::sqrt(Dot(v, v)); }
/// Not a number for a vector without a length.
inline Vec3 Vec3Normalize(const Vec3& v) { return v * (1 / Length(v)); }

inline Vec3 Matrix::TransformVector(const Vec3& vector) const {
  return {Dot(Row(0), vector), Dot(Row(1), vector), Dot(Row(2), vector)};
}
inline Vec3 Matrix::TransformPoint(const Vec3& point) const { return TransformVector(point) + Translation(); }

/// What b does, then what a does.
Matrix MatrixProduct(const Matrix& a, const Matrix& b);
Matrix MatrixTranspose(const Matrix& matrix);

/// Truncates, and keeps what doesn't fit at the nearest number that does. Not a number gives the lowest.
inline int32_t ToInt(float value) {
  if (!(value > -2147483648.f)) return INT32_MIN;
  return value < 2147483648.f ? static_cast<int32_t>(value) : INT32_MAX;
}

}  // namespace title
