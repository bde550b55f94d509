/*
 * Shrinks the scene into small records and computes a luminance from the middle of one of them.
 * The records are used in turn, and the one read back is the oldest, so a result belongs to the
 * scene of two calls before.
 */
#include "title/engine/screen_effects/luminance.h"

#include <array>

#include "title/engine/math/color.h"
#include "title/engine/passes/screen_pass.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

constexpr int kSmallRecords[] = {14, 15, 16};
// The margin leaves 16 by 16 samples, the 256 that kPerSample divides by; change them together.
constexpr int kSmallSize = 32, kMargin = 8;
const Constant<float> kPerByte{0x820030B8, 1 / 255.f};
const Constant<float> kLargest{0x8201A89C, 3.4028235e+38f};
const Constant<float> kPerSample{0x8201E134, 1 / 256.f};

using SmallPicture = std::array<std::array<std::array<uint8_t, 4>, kSmallSize>, kSmallSize>;

float LuminanceOf(const SmallPicture& picture, float averageWeight) {
  float sum = 0, least = kLargest, greatest = 0;
  for (int y = kMargin; y < kSmallSize - kMargin; ++y) {
    for (int x = kMargin; x < kSmallSize - kMargin; ++x) {
      const auto& [red, green, blue, alpha] = picture[y][x];  // scenes are drawn without alpha
      const float luminance = float(ColorLuminance({red * kPerByte, green * kPerByte, blue * kPerByte, 1}));
      sum += luminance;
      if (luminance < least) {
        least = luminance;
      } else if (luminance > greatest) {
        greatest = luminance;
      }
    }
  }
  // With extremes 0.2 and 0.8, an average of 0.4 and a weight of 0.5, this gives 0.25 + 0.2 =
  // 0.45.
  return (1 - averageWeight) * (least + greatest) / 2 + averageWeight * sum * kPerSample;
}

}  // namespace

float ExposureMeasure(float averageWeight) {
  static int next = 0;
  RenderPassDrawTexture(RenderPassGet(kSmallRecords[next]), *RenderPassGet(kSceneRecord));
  // After the step, `next` names both the oldest record and the one that the next call overwrites.
  next = (next + 1) % std::size(kSmallRecords);
  const RenderPassRecord& oldest = *RenderPassGet(kSmallRecords[next]);  // ready by now
  SmallPicture picture{};
  GfxBindTexture(oldest.target, oldest.id);
  GfxGetTexImage(oldest.target, 0, {picture[0][0].data(), sizeof picture});
  GfxBindTexture(oldest.target, 0);
  return LuminanceOf(picture, averageWeight);
}

}  // namespace title
