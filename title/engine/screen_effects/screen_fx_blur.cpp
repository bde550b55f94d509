// Effects that blur the scene or add blurred pictures to it.
#include <algorithm>
#include <utility>

#include "title/engine/passes/screen_copies.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace title {
namespace {

// Soften: the corners of a triangle around each texel.
const Constant<float> kTapTop{0x820250B8, 0.5f}, kTapBottom{0x8201E0E4, -0.25f}, kTapRight{0x8201E0E0, 0.4330127f},
    kTapLeft{0x8201E0DC, -0.4330127f};

constexpr int kBrightRecords[] = {3, 4}, kSharpRecord = 17, kBlurRecord = 5;  // half as wide and high as the screen
constexpr int kMaxGlowPasses = 20;
const Constant<float> kStepPerWidth{0x8201E0C4, 0.0015625f}, kStepPerHeight{0x8201E0C8, 0.0027777778f};

/// Blurs the source ever more, back and forth between two records, and adds `sharp` each time. Returns the last target.
RenderPassRecord* ScreenFxBlurChain(const RenderPassRecord* sharp, RenderPassRecord* source, RenderPassRecord* target,
                                    int passes, float radius) {
  const float step = radius / passes;
  float x = 0, y = 0;
  for (; passes > 0; --passes) {
    x += step * source->width * kStepPerWidth;
    y += step * source->height * kStepPerHeight;
    const PassSource sources[] = {{source, {x, y}}, {source, {-x, y}}, {source, {-x, -y}}, {source, {x, -y}}, {sharp}};
    RenderPassExecute(target, sources, ScreenFxPrograms(kFxGlow, 1));
    std::swap(source, target);
  }
  return source;
}

}  // namespace

bool ScreenFxFourTapDraw(const ScreenFxRequest& request) {
  const RenderPassRecord* const scene = RenderPassGet(kSceneRecord);
  const float radius = request.Parameters<SoftenParams>().radius;
  const PassSource taps[] = {{scene},
                             {scene, Vec2{0, kTapTop} * radius},
                             {scene, Vec2{kTapRight, kTapBottom} * radius},
                             {scene, Vec2{kTapLeft, kTapBottom} * radius}};
  const PassConstant factor[] = {{1, {1, 1, 1, 1}}};
  RenderPassExecute(nullptr, taps, ScreenFxFragmentProgram(kFxSoften, factor));
  return true;
}

bool ScreenFxBlurChainDraw(const ScreenFxRequest& request) {
  const GlowParams& glow = request.Parameters<GlowParams>();
  if (glow.passes <= 0) return false;
  const auto [red, green, blue] = glow.color * glow.threshold;
  const PassConstant limit[] = {{1, {red, green, blue, glow.strength}}};
  const RenderPassRecord* const scene = RenderPassGet(kSceneRecord);
  RenderPassRecord *const first = RenderPassGet(kBrightRecords[0]), *const second = RenderPassGet(kBrightRecords[1]);
  for (RenderPassRecord* const bright : {first, second}) {
    RenderPassDrawProgram(bright, *scene, ScreenFxPrograms(kFxGlow, 0, limit));
  }
  // The sharp picture goes through the blur's program too, which may change its strength.
  const RenderPassRecord* const sharp = ScreenFxBlurChain(second, first, RenderPassGet(kSharpRecord), 1, 0);
  const RenderPassRecord* const shine =
      ScreenFxBlurChain(sharp, second, RenderPassGet(kBlurRecord), std::min(+glow.passes, kMaxGlowPasses), glow.radius);
  const PassSource sources[] = {{scene}, {shine}};
  RenderPassExecute(nullptr, sources, ScreenFxPrograms(kFxGlow, 2));
  if (!request.keepsScene) RenderPassCaptureScreen();
  return true;
}

}  // namespace title
