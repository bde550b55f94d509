// What a scene shows over its picture: fades, marks on its points, and what is blurred.
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

// Covers the picture with coloured layers, puts marker sprites on points of the scene and asks for
// the focus effect. Events fill the fades and request the markers; Task39FadesStep then moves the
// time of the fades on, and Task39FadesDraw turns it into an opacity without changing anything.
// Markers run separately through Task39MarkerUpdate, which starts, moves and destroys their
// sprites.
enum FadeKind : int32_t {
  kFadeWhite = 1,  ///< all the time
  kFadeBlack = 3,
  kFadeFromBlack = 5,
  kFadeToBlack = 6,
  kFadeFromWhite = 7,
  kFadeToWhite = 8,
};
constexpr uint32_t kBlack = 0, kWhite = 0xFFFFFF;
const Constant<float> kOpaque{0x82001398, 255}, kFadeLayer{0x8200597C, 8};

const Constant<const char*> kMarkerAnimation{0x82009290, "level_1"};

void DrawFade(uint32_t color, float opacity) {
  // The opacity goes into the top byte above the colour, so it must lie between 0 and 1: white at
  // 1 gives 0xFFFFFFFF.
  Draw2DFullScreen(static_cast<uint32_t>(ToInt(opacity * kOpaque)) << 24 | color, kFadeLayer);
}

/// Where a point of the scene is seen on the screen.
Vec3 Project(const Task39Work& work, const Vec3& point) {
  // Uses the matrix on top of the stack, so the caller must have the scene's matrix there.
  const Vec3 place = MatrixTransformPoint(point);
  const bool isPushed = ViewPush(work.view);
  const Vec3 projected = ViewProjectToScreen(place).point;
  // ViewPush may decline, and a pop without its push would take away a view that belongs to
  // someone else.
  if (isPushed) ViewPop();
  return projected;
}

void StartMarker(const Task39Work& work, Task39SpriteItem& item, const Task45TransformNode& place) {
  item.starts = false;
  item.isRunning = true;
  SpriteAnimSetup(item.sprite, {.flags = kSpritePivotCenter | kSpriteLoops,
                                .layout = kLayoutLocks,
                                .position = Project(work, place.translation)});
  SpriteAnimSetAnim(item.sprite, kMarkerAnimation);
  SpriteAnimPlaySegmentThen(item.sprite, kSpriteOpening, kSpriteIdle);
}

}  // namespace

void Task39FadesStep(Task39Work& work) {
  for (Task39Fade& fade : work.fades) {
    if (!fade.isActive) continue;
    fade.time += work.step;
    // A fade is still active when its time equals the end, so it is drawn once at its full part of
    // 1. The next step ends it, and its layer disappears.
    if (fade.time <= fade.endTime) continue;
    fade.time = fade.endTime;
    fade.isActive = false;
  }
  if (!work.focus) return;
  ScreenFxAdd(ScreenFxOf(kFxFocus, FocusParams{.nearSteps = work.focus->nearSteps, .farSteps = work.focus->farSteps}));
}

void Task39FadesDraw(const Task39Work& work) {
  for (const Task39Fade& fade : work.fades) {
    if (!fade.isActive) continue;
    // For an event of length 29 endTime is 30, so time 15 gives 0.5.
    const float part = fade.time / fade.endTime;
    switch (fade.kind) {
      case kFadeWhite:
        DrawFade(kWhite, 1);
        break;
      case kFadeBlack:
        DrawFade(kBlack, 1);
        break;
      case kFadeFromBlack:
        DrawFade(kBlack, 1 - part);
        break;
      case kFadeToBlack:
        DrawFade(kBlack, part);
        break;
      case kFadeFromWhite:
        DrawFade(kWhite, 1 - part);
        break;
      case kFadeToWhite:
        DrawFade(kWhite, part);
        break;
      default:
        break;
    }
  }
}

void Task39MarkerUpdate(Task39Work& work, Task39Object& object) {
  if (!object.sprite) return;
  Task39SpriteItem& item = *object.sprite;
  const Task45TransformNode* const place = static_cast<const SceneSpriteDesc*>(object.source->data.get())->place;
  // Leaves a requested start pending, as `starts` is not cleared.
  if (!place) return;
  // The update that starts a marker also counts: with a length of 1 and a step of 1 the sprite is
  // set up and destroyed in the same call.
  if (item.starts) StartMarker(work, item, *place);
  if (!item.isRunning || !(item.timeLeft > 0)) return;
  item.timeLeft -= work.step;
  if (item.timeLeft > 0) {
    // The curves give the position itself, not an offset from the translation. Without them the
    // sprite stays where StartMarker put it on the screen.
    if (const KeyframeCurve* const curves = place->curves) {
      const Vec3 point{CurveEvaluate(&curves[0], work.curveTime), CurveEvaluate(&curves[1], work.curveTime),
                       CurveEvaluate(&curves[2], work.curveTime)};
      SpriteAnimSetPosition(item.sprite, Project(work, point));
    }
    SpriteAnimUpdate(item.sprite);
  } else {
    item.isRunning = false;
    SpriteAnimDestroy(item.sprite);
  }
}

}  // namespace title
