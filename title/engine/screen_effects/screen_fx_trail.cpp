// Effects of great speed: frames that stay in sight, and lines that fly out from the middle.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "title/engine/core/display.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"
#include "title/engine/sprites/draw2d_quad.h"

namespace title {
namespace {

struct Line {
  Vec2 inner, outer;
  uint32_t alpha;  ///< at its outer end; the inner one can't be seen
};
// Shared by the lines and the lens: whichever called BuildLines last decides what
// ScreenFxLinesDraw shows.
std::array<Line, 512> lines;

const Constant<float> kInnerRadius{0x82001BA8, 100};
const Constant<float> kAlphaRange{0x82001774, 0.25f}, kLeastAlpha{0x820250B8, 0.5f}, kOpaque{0x82001398, 255};

/// New ones in each update.
void BuildLines(const LineParams& params) {
  const Vec2 center = RenderPassGet(kSceneRecord)->surface.Size() * 0.5f;
  // Half the diagonal, so that the outer ends reach the corners: 734 for a picture of 1280 by 720.
  // Toward the sides they lie beyond the edge.
  const float outerRadius = std::hypot(center.x, center.y);
  for (size_t i = 0; i < lines.size(); ++i) {
    const float angle = float(2 * std::numbers::pi * i / lines.size());
    const Vec2 direction{std::cos(angle), std::sin(angle)};
    // A random 0 puts the inner end 100 pixels beyond the given radius, a random 1 puts it 200
    // beyond.
    const float innerRadius = (RandFloat() + 1) * kInnerRadius + params.innerRadius;
    const float alpha = params.opacity * (RandFloat() * kAlphaRange + kLeastAlpha) * kOpaque;
    // The offset moves the inner ends alone, with y turned around, so the lines lean instead of
    // moving as a whole. Of the alpha the low eight bits are kept: it wraps above 255 and does not
    // stop there.
    lines[i] = {center + Vec2{+params.offset.x, -params.offset.y} + direction * innerRadius,
                center + direction * outerRadius, uint32_t(ToInt(alpha)) & 0xFF};
  }
}

void ScreenFxLinesDraw() {
  const PixelProjection projection(RenderGetTargetSize());
  GfxPushAttrib(kGfxEnableGroup);
  GfxDisable(kGfxLighting);
  GfxDisable(kGfxDepthTest);
  GfxEnable(kGfxBlend);
  GfxBlendFunc(kGfxSourceAlpha, kGfxInverseSourceAlpha);
  GfxBegin(kGfxLines);
  for (const auto& [inner, outer, alpha] : lines) {
    // Both ends are white and differ in alpha, which sits in the top byte, so each line fades in
    // on its way outward. An alpha of 128 gives 0x80FFFFFF.
    GfxColorPacked(0x00FFFFFF);
    GfxVertex3f(inner.x, inner.y, 0);
    GfxColorPacked(alpha << 24 | 0xFFFFFF);
    GfxVertex3f(outer.x, outer.y, 0);
  }
  GfxEnd();
  GfxPopAttrib();
}

constexpr int kHistoryRecords[] = {7, 8, 9, 10};  // the last four frames
// The ring relies on this being a power of two. In frame 1 an age of 3 wraps around to 2^32 - 2,
// and the remainder by 4 is still the right one, 2.
constexpr uint32_t kHistorySize = std::size(kHistoryRecords);
const Constant<float> kZoomStep{0x84767070, 0.01f}, kLensZoomStep{0x84767074, 0.01f};

/// Draws the scene with the frames before it, each larger than the next one by this step.
void DrawTrail(RenderPassRecord* target, const Vec4& mixture, float zoomStep) {
  // Both effects that draw a trail advance this one counter and write to the same history.
  static uint32_t frame = 0;
  ++frame;
  const RenderPassRecord* const scene = RenderPassGet(kSceneRecord);
  // The scene goes over the oldest record before the history is read, so age 0 is the current
  // frame. In frame 5 it is written to record 8, and the ages 0 to 3 then read 8, 7, 10 and 9.
  RenderPassDrawTexture(RenderPassGet(kHistoryRecords[frame % kHistorySize]), *scene);
  PassSource sources[kHistorySize + 2] = {{scene}};
  for (uint32_t age = 0; age < kHistorySize; ++age) {
    // With a step of 0.01 the ages 0 to 3 get zooms of 1, 1.020, 1.042 and 1.064.
    sources[1 + age] = {.texture = RenderPassGet(kHistoryRecords[(frame - age) % kHistorySize]),
                        .zoom = 1 / (1 - 2 * age * zoomStep)};
  }
  const TextureRecord* const image = ScreenFxImage();
  // The mask comes last so that the span below can leave it out: five sources while there is no
  // image, six with it.
  sources[kHistorySize + 1] = {.texture = image, .isMask = true};
  const PassConstant constants[] = {{1, mixture}};
  RenderPassExecute(target, std::span(sources).first(kHistorySize + (image ? 2 : 1)),
                    ScreenFxPrograms(kFxTrail, 0, constants));
}

// The lens.
constexpr int kTrailRecord = 12, kGradedRecord = 13;
const Constant<float> kFrameWeight{0x82001774, 0.25f};
// It grows with its size, up to all of the screen, if its image has 512 texels. Larger ones make it smaller.
const Constant<float> kWidthPerSize{0x82001378, 16}, kHeightPerSize{0x820012E0, 12};
const Constant<float> kGreatestWidth{0x8201E0D8, 1280}, kGreatestHeight{0x8201E0D4, 720};
const Constant<float> kPerTexel{0x8201E0CC, 1 / 512.f};

}  // namespace

void ScreenFxLinesBuildScreen(const ScreenFxRequest& request) { BuildLines(request.Parameters<LineParams>()); }
bool ScreenFxLinesDrawScene(const ScreenFxRequest&) {
  // The lines are blended over what is on the screen, so the scene has to be there first. The
  // capture comes last, to take them in.
  RenderPassDrawScreenCopy();
  ScreenFxLinesDraw();
  RenderPassCaptureScreen();
  return true;
}

bool ScreenFxTrailDraw(const ScreenFxRequest& request) {
  DrawTrail(nullptr, request.Parameters<TrailParams>().mixture, kZoomStep);
  return true;
}

void ScreenFxLinesBuildPass(const ScreenFxRequest& request) { BuildLines(request.Parameters<LensParams>().lines); }
bool ScreenFxTrailGradeDraw(const ScreenFxRequest& request) {
  const TextureRecord* const image = ScreenFxImage();
  // The image gives the lens its shape. Without it this returns before anything is drawn or the
  // history moves on, and false tells the caller that the scene is not on the screen yet.
  if (!image) return false;
  const LensParams& lens = request.Parameters<LensParams>();
  RenderPassRecord *const trail = RenderPassGet(kTrailRecord), *const graded = RenderPassGet(kGradedRecord);
  DrawTrail(trail, {1, kFrameWeight, 0, 0}, kLensZoomStep);
  const GradeConstants constants = ScreenFxGradeParams(lens.grade);
  RenderPassDrawProgram(graded, *trail, ScreenFxPrograms(kFxGrade, 0, constants));
  // The lens may cover just a part of the screen, so the plain scene is laid beneath it.
  RenderPassDrawScreenCopy();

  const Vec2 display = DisplayGetScale();
  const Vec2 scale{display.x / (kPerTexel * image->width), display.y / (kPerTexel * image->height)};
  const PassPrograms programs = ScreenFxPrograms(kFxLens);
  const PassSource sources[] = {{.texture = image, .isMask = true}, {graded}};
  // 2D elements count rows from below, but what was drawn to a texture lies in it with the top row first.
  Draw2DAttr picture{.texture = graded};
  // Running from the full height to 0 turns the rows of the picture around.
  if (!PassCountsFromBelow(sources, programs)) picture.source = {0, float(graded->height), float(graded->width), 0};
  // The height reaches its limit first: a size of 60 gives 960 by 720, and from 80 on it is 1280
  // by 720. The chain points to the picture above, which has to live until the quad is drawn.
  Draw2DAttr shape{.position = {DisplayGetWidth() / 2, DisplayGetHeight() / 2, 0},
                   .scale = {std::min(lens.size * kWidthPerSize, +kGreatestWidth) * scale.x,
                             std::min(lens.size * kHeightPerSize, +kGreatestHeight) * scale.y, 0},
                   .flags = kDraw2DAnchorCenter | kDraw2DWidth | kDraw2DHeight,
                   .texture = image,
                   .chain = &picture};
  PassProgramsEnable(programs);
  RenderPassDrawQuad(shape);
  // Switched off before the lines, which are drawn without the lens's programs.
  PassProgramsDisable();
  ScreenFxLinesDraw();
  return true;
}

}  // namespace title
