// What the scenes have in common: colors, simple shapes, textures and programs.
#pragma once

#include "gallery/scene.h"

namespace gallery {

inline Vec4 Mix(const Vec4& a, const Vec4& b, float t) { return a * (1 - t) + b * t; }
inline Vec4 Multiply(const Vec4& a, const Vec4& b) { return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w}; }

/// Around the color circle, as `turn` goes from 0 to 1.
Vec4 Rainbow(float turn);

struct Box {
  float left, top, width, height;

  bool Contains(float x, float y) const { return x >= left && x < left + width && y >= top && y < top + height; }
};
constexpr Box kWholePicture{0, 0, kWidth, kHeight};

/// Places are pixels, counted from the top left corner.
void UsePixels();

/// With texture coordinates from (0, 0) at the top left corner to (1, 1).
void DrawBox(const Box& box, const Vec4& color);
/// From the color at the top to the one at the bottom.
void DrawGradient(const Vec4& top, const Vec4& bottom);
void DrawDisc(const Vec2& center, float radius, const Vec4& color);

/// Draws with a new texture until the scene is done.
void BindNewTexture();
/// Draws with this program until the scene is done.
void UseProgram(uint32_t target, const char* source);

}  // namespace gallery
