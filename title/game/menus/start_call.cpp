/*
 * Draws the pulsing call over the title and, in a continue, the credits and their call, with the
 * award notice on top, from a single task. DisplayCueSetFlags and DisplayCueSetOffset write into
 * the task's next frame record. Each update makes that record the current one and leaves an empty
 * one behind, so a request holds for one frame and has to be repeated to last. While the task
 * doesn't exist, both setters do nothing.
 */
#include "title/game/menus/start_call.h"

#include <algorithm>
#include <array>
#include <utility>

#include "title/engine/core/display.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/angle.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/pictures.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/option_queries.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/player/player.h"
#include "title/game/session/credits.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

constexpr int32_t kFirstTitleMode = 3;  ///< up to kFlowTitle, the title shows itself

// Pictures.
const Constant<std::array<u32, 3>> kCalls{0x8201E9E8, {kPictureContinueCall, kPictureContinueCall, kPictureStartCall}};
const Constant<Digits> kDigits{0x8201E9F4, kPictureDigits};
const Constant<float> kLayer{0x820090D8, 9};

// Heights on the screen.
const Constant<float> kTitleCallY{0x8201EA48, 620}, kContinueCallY{0x8201EA44, 610}, kCreditsY{0x8201EA40, 650};
const Constant<float> kCreditsLift{0x82001784, 4};
const Constant<float> kDigitsGap{0x8201EA1C, 24};

constexpr float kPulse = 4;  // degrees in a frame
const Constant<float> kMaxAlpha{0x82001398, 255};

struct CueFrame {
  u32 flags;
  Vec2 offset;
};
struct CueWork {
  s32 frames;
  CueFrame now, next;
};

// The absolute sine of 4 degrees a frame repeats every 45 frames. At frame 15 it is sin 60°, about
// 0.866, which gives an alpha of 220 in the top byte over white.
void DrawCall(const CueWork& work, uint32_t image, const Vec2& position) {
  if (work.now.flags & kHideCall) return;
  const float pulse = std::abs(std::sin(kRadiansPerDegree * kPulse * float(work.frames)));
  Draw2D({.image = image,
          .color = uint32_t(pulse * kMaxAlpha) << 24 | 0xFFFFFF,
          .position = {position.x, position.y, 0},
          .flags = kDraw2DAnchorTop,
          .layer = kLayer});
}

void DrawCredits(const CueWork& work, const Vec2& position) {
  if (work.now.flags & kHideCredits) return;
  if (OptIsByte0Eq4()) {
    Draw2D({.image = kPictureFreePlay,
            .position = {position.x, position.y, 0},
            .flags = kDraw2DAnchorTop,
            .layer = kLayer});
    return;
  }
  // The layout below has room for two digits at most.
  const int credits = std::min(CreditsShown(), 99);
  // Taking a few pixels off the widths draws the pictures closer together. The whole line is then
  // centred: 12 credits take two digit widths, the picture and the gap, and half of that sum lies
  // left of position.x.
  const int digitWidth = ImageGetWidth(kDigits->front()) - 3, pictureWidth = ImageGetWidth(kPictureCredits) - 2;
  const int width = digitWidth * (credits > 9 ? 2 : 1) + pictureWidth + ToInt(kDigitsGap);
  const float left = position.x - float(width / 2);
  Draw2DAttr attr{.image = kPictureCredits,
                  .position = {left, position.y - kCreditsLift, 0},
                  .flags = kDraw2DAnchorTopLeft,
                  .layer = kLayer};
  Draw2D(attr);
  attr.position = {left + float(pictureWidth) + kDigitsGap, position.y, 0};
  Draw2DNumber(attr, credits, nullptr, digitWidth, kDigits->data());
}

void DisplayCueUpdate(CueWork* work) {
  ++work->frames;
  work->now = std::exchange(work->next, {});
  AwardNoticeUpdate();
}
void DisplayCueDestroy(CueWork*) { AwardNoticeDestroy(); }

void DisplayCueDraw(CueWork* work) {
  // Positions are measured from the middle of the display's width, and the requested offset moves
  // the call and the credits alike.
  const auto at = [work](float y) { return work->now.offset + Vec2{DisplayGetWidth() * 0.5f, y}; };
  const int32_t mode = FlowGetMode();
  if ((mode >= kFirstTitleMode && mode <= kFlowTitle) || mode == kFlowPressStart) {
    if (!PlayerIsPlaying() && !ModeScreenIsOpen()) DrawCall(*work, kCalls->back(), at(kTitleCallY));
  } else if (mode == kFlowPlay && GameStateGetStep() == kStepContinue && PlayerIsDown() &&
             PlayerGetContinueResult() == 0) {
    // Only the call depends on this option; the credits are drawn either way.
    if (!OptModeIsTwo(CreditUse::Continue)) DrawCall(*work, kCalls->front(), at(kContinueCallY));
    DrawCredits(*work, at(kCreditsY));
  }
  // Outside the branches, so that a notice shows in whatever mode the title is.
  AwardNoticeDraw();
}

}  // namespace

void DisplayCueTaskCreate() {
  TaskCreateById<CueWork>(TaskId::DisplayCues, TaskClass::Surroundings,
                          {.update = DisplayCueUpdate, .destroy = DisplayCueDestroy, .draw = DisplayCueDraw});
}

// The flags replace those asked for earlier in the same frame. To hide both the call and the
// credits, pass them together.
void DisplayCueSetFlags(uint32_t flags) {
  if (auto* work = TaskFindWork<CueWork>(TaskId::DisplayCues)) work->next.flags = flags;
}
void DisplayCueSetOffset(const Vec2& offset) {
  if (auto* work = TaskFindWork<CueWork>(TaskId::DisplayCues)) work->next.offset = offset;
}

}  // namespace title
