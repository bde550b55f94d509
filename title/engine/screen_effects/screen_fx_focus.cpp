// Blurs what lies before and behind the point that the main view looks at.
#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "title/engine/core/task_manager.h"
#include "title/engine/render/gfx.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Distances are counted in steps of the picture's depth, of which the last hundredth reaches over nearly all of the
// scene.
constexpr int kSteps = 256;
const Constant<float> kFirstDepth{0x82008C18, 0.99f}, kDepthScale{0x8201E0EC, 100.0001f}, kLastStep{0x82001398, 255};
// What is sharp grows with its distance, up to all of the scene.
const Constant<float> kReach{0x8200994C, 2000}, kPerMetre{0x8201E0F0, 0.0005f};
const Constant<float> kFullBlur{0x8201E0E8, 4294967296.f};

constexpr int kBlurByDepthRecords[] = {18, 19};  // by turns
constexpr int kBlurRecords[2][2] = {{3, 6}, {4, 5}}, kBlurPasses = 4;
const Constant<float> kBlurRadius{0x820250B8, 0.5f};

struct SharpRange {
  uint32_t first, end;
};

/// Around the point that the current view looks at; nothing if it looks at none.
std::optional<SharpRange> FindSharpRange() {
  Vec3 point;
  if (!ViewGetFocusPoint(&point)) return {};
  const float depth = ViewProjectPoint(point).point.z;  // below 0
  const float extent = 1 - (kReach + depth) * kPerMetre;
  if (!(extent < 1)) return SharpRange{0, kSteps};

  const auto [near, far] = ViewGetClipRange();
  const float onScreen = far * near * -2 / (-depth * (far - near)) + (far + near) / (far - near);
  const float place = std::max(((onScreen + 1) * 0.5f - kFirstDepth) * kDepthScale, 0.f);
  const uint32_t center = uint32_t(ToInt(place * kLastStep)), half = uint32_t(ToInt(extent * kLastStep)) / 2;
  return SharpRange{center - std::min(center, half), std::min(center + half, uint32_t{kSteps - 1})};
}

std::array<uint8_t, kSteps> BlurByDepth(const SharpRange& sharp, const FocusParams& focus) {
  const auto slope = [](uint32_t steps) { return float(UINT32_MAX / std::max(steps, 1u)); };
  const float near = slope(focus.nearSteps), far = slope(focus.farSteps);
  std::array<uint8_t, kSteps> row{};
  for (uint32_t i = 0; i < kSteps; ++i) {
    float blur = 0;
    if (i < sharp.first) blur = sharp.first * near * (1 - float(i) / sharp.first);
    if (i >= sharp.end) blur = (i - sharp.end) * far;
    row[i] = blur < kFullBlur ? uint32_t(blur) >> 24 : 255;
  }
  return row;
}

/// Blurs the scene ever more, back and forth between two records.
const RenderPassRecord* ScreenFxBandBlur(const int (&records)[2]) {
  RenderPassRecord *source = RenderPassGet(records[0]), *target = RenderPassGet(records[1]);
  RenderPassDrawTexture(source, *RenderPassGet(kSceneRecord));
  const PassConstant factor[] = {{1, {1, 1, 1, 0.5f}}};
  for (int pass = 1; pass <= kBlurPasses; ++pass) {
    const float d = kBlurRadius / kBlurPasses * pass;
    const PassSource sources[] = {{source, {d, d}}, {source, {-d, d}}, {source, {-d, -d}}, {source, {d, -d}}};
    RenderPassExecute(target, sources, ScreenFxPrograms(kFxSoften, 0, factor));
    std::swap(source, target);
  }
  return source;
}

}  // namespace

bool ScreenFxDepthBandDraw(const ScreenFxRequest& request) {
  ViewPush(kMainView);
  const std::optional<SharpRange> sharp = FindSharpRange();
  ViewPop();
  if (!sharp) return false;

  const std::array<uint8_t, kSteps> row = BlurByDepth(*sharp, request.Parameters<FocusParams>());
  const RenderPassRecord* const blurByDepth = RenderPassGet(kBlurByDepthRecords[TaskGetPassIndex() % 2]);
  GfxBindTexture(blurByDepth->target, blurByDepth->id);
  GfxTexImage1D(blurByDepth->target, 0, kGfxLuminance8, blurByDepth->width, kGfxUnsignedByte, row);
  GfxBindTexture(blurByDepth->target, 0);

  const PassSource sources[] = {{ScreenFxBandBlur(kBlurRecords[0])},
                                {ScreenFxBandBlur(kBlurRecords[1])},
                                {RenderPassGet(kDepthRecord)},
                                {blurByDepth},
                                {RenderPassGet(kSceneRecord)}};
  RenderPassExecute(nullptr, sources, ScreenFxPrograms(kFxFocus));
  return true;
}

}  // namespace title
