// Colors: packed as 0xAARRGGBB, or as four numbers from 0 to 1 in the order red, green, blue, alpha.
#pragma once

#include <algorithm>

#include "title/engine/math/vector.h"

namespace title {

Vec4 ColorToFloat4(uint32_t color);
/// Truncates, and keeps each part within its byte.
uint32_t ColorFromFloat4(const Vec4& color);
/// For an opacity from 0 to 1.
inline uint32_t WhiteWithAlpha(float alpha) {
  return static_cast<uint32_t>(std::clamp(alpha, 0.f, 1.f) * 255) << 24 | 0xFFFFFF;
}
uint32_t ColorLerp(uint32_t a, uint32_t b, float t);
/// How bright it looks.
double ColorLuminance(const Vec4& color);

}  // namespace title
