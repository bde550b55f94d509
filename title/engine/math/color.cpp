/*
 * Converts packed colors to floats and back, which ColorLerp uses to blend each part by itself.
 */
#include "title/engine/math/color.h"

#include <algorithm>

#include "title/engine/math/math.h"

namespace title {
namespace {

const Constant<double> kGreen{0x8201E138, 0.587}, kBlue{0x8201E140, 0.114}, kRed{0x8201E148, 0.299};

}  // namespace

Vec4 ColorToFloat4(uint32_t color) {
  const auto unit = [&](int shift) { return (color >> shift & 255) * (1.f / 255); };
  return {unit(16), unit(8), unit(0), unit(24)};
}

uint32_t ColorFromFloat4(const Vec4& color) {
  const auto byte = [](float unit) { return static_cast<uint32_t>(std::clamp(ToInt(unit * 255), 0, 255)); };
  return byte(color.w) << 24 | byte(color.x) << 16 | byte(color.y) << 8 | byte(color.z);
}

uint32_t ColorLerp(uint32_t a, uint32_t b, float t) {
  // Returns a untouched, since the way through floats truncates and could lower a byte by one.
  if (IsNearZero(t)) return a;
  return ColorFromFloat4(Vec4Lerp(ColorToFloat4(a), ColorToFloat4(b), t));
}

double ColorLuminance(const Vec4& color) { return kRed * color.x + kGreen * color.y + kBlue * color.z; }

}  // namespace title
