// Changes brightness, contrast, saturation and tint of the whole picture.
#include <algorithm>

#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace title {
namespace {

// A contrast setting runs against these two: 0 gives 256 / (128 * 2) = 1, which changes nothing,
// and 64 gives 256 / (64 * 2) = 2. It has to stay below 128, where the divisor becomes 0.
const Constant<float> kContrastRange{0x8201E0B4, 256}, kMiddleGray{0x8201E0B8, 128};
const Constant<float> kLeastOffset{0x8201E0B0, -255}, kGreatestOffset{0x82001398, 255}, kPerByte{0x820030B8, 1 / 255.f};

}  // namespace

bool ScreenFxGradeDraw(const ScreenFxRequest& request) {
  const GradeConstants constants = ScreenFxGradeParams(request.Parameters<GradeParams>());
  RenderPassDrawProgram(nullptr, *RenderPassGet(kSceneRecord), ScreenFxFragmentProgram(kFxGrade, constants));
  return true;
}

GradeConstants ScreenFxGradeParams(const GradeParams& grade) {
  const float contrast = kContrastRange / ((kMiddleGray - grade.contrast) * 2);
  // The offset makes the contrast turn about middle gray: with a brightness of 0 and a contrast of
  // 2 it is 128 - 256 = -128, and 128 * 2 - 128 is 128 again.
  const float offset =
      std::clamp(kMiddleGray + (grade.brightness - kMiddleGray) * contrast, +kLeastOffset, +kGreatestOffset);
  // Both are given as parts of what they can be.
  const float factor = contrast / 2, bias = (offset * kPerByte / 2 + 1) / 2;
  // The weights of a row add up to 1. A saturation of 1 gives 1, 0, 0, and a third makes the three
  // rows alike, which leaves gray.
  const float own = grade.saturation, others = (1 - own) / 2;
  const auto [red, green, blue] = grade.tint;
  return {{{0, {factor, factor, factor, 0}},
           {1, {bias, bias, bias, 0}},
           {2, {own, others, others, 0}},
           {3, {others, own, others, 0}},
           {4, {others, others, own, 0}},
           {5, {red, 0, 0, 0}},
           {6, {0, green, 0, 0}},
           {7, {0, 0, blue, 0}}}};
}

}  // namespace title
