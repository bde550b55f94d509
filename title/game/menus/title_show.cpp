/*
 * Runs the animated title as one task, from loading its picture banks to a fade into white.
 * Task15Show creates the task if none is alive and asks for a start, which Task15Update carries
 * out once the banks are there. When the opening segment ends, the show loops, waits for the
 * partner's machine or closes, and Task15IsIdle tells when the closing has run out. Drawing goes
 * by the sprite's animation frame, which sets the size and strength of the rings and of the burst
 * after them.
 */
#include "title/game/menus/title_show.h"

#include <array>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/screen_copy.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/menus/start_call.h"
#include "title/game/saves/progress_record.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

constexpr ScreenBanks kBanks{.images = 4, .sprites = 3};
constexpr uint32_t kBackground = 0xF1F1F1;
constexpr uint32_t kMusic = Cue("U01C013");
// The same frame at which the rings end and the burst begins.
constexpr int32_t kMusicFrame = 316;
constexpr int32_t kFadePriority = 10;
constexpr uint32_t kRingModel = 0x150014;

const Constant<std::array<u32, 4>> kLayouts{
    0x8208CCC4, {kLayoutTitleShow1, kLayoutTitleShow2, kLayoutTitleShow3, kLayoutTitleShow4}};
const Constant<const char*> kAnimation{0x8208CCD4, "show"};
const Constant<float> kClosingTime{0x820250B8, 0.5f}, kLongestWait{0x82008BA8, 60};  // seconds
constexpr int32_t kFramesTogether = 60;  ///< from the moment when both machines are there

// The rings bend the picture behind them. They shrink one after the other, and then burst. All times are frames.
struct Ring {
  Constant<float> start, end;
};
// Each ring shrinks for 30 frames and starts 10 after the one before, so the last ends at 316,
// together with kRingsEnd.
const Ring kRings[] = {{{0x82565140, 256}, {0x8256513C, 286}},
                       {{0x82565138, 266}, {0x82565134, 296}},
                       {{0x82565130, 276}, {0x8256512C, 306}},
                       {{0x82565128, 286}, {0x82565124, 316}}};
const Constant<float> kRingsStart{0x8256515C, 256}, kRingsEnd{0x82565150, 316};
const Constant<float> kBurstStart{0x82565120, 316}, kBurstEnd{0x82565154, 346};
const Constant<float> kRingSize{0x82565144, 1}, kOuterRing{0x8256511C, 1.2f};
const Constant<float> kBurstGrowth{0x820250B8, 0.5f};
const Constant<float> kRingDepth{0x82565148, -10}, kSortDepth{0x8201E5DC, -10};
const Constant<float> kRingTurn{0x8256514C, 0.02f};  // radians in a frame
const Constant<float> kRingStrength{0x82565158, 12};
constexpr int kFirstBurstLayer = 28, kRingLayer = 31;

struct ShowWork {
  // From kStarts the show goes to kPlays and then to kLoops, where it stays, or to kCloses, with a
  // partner by way of kAwaitsPartner and kGoesOnWithHim.
  enum Phase : int32_t { kIdle, kStarts, kPlays, kLoops, kAwaitsPartner, kGoesOnWithHim, kCloses };
  Phase phase;
  bool isEndless;
  // Only turns the rings; their timetable follows the sprite's own frame.
  int32_t frames;                 ///< since the start
  int32_t waitLeft, closingLeft;  ///< frames
  Sprite sprite;
  ScreenCopyDrawRecord rings[2];  ///< turning left, and its mirror image turning right
};

void Task15Init(ShowWork*) {
  kBanks.Load();
  if (!ProgressGetFlagE()) SndPause(true);
}

// Undoes what the show may have left at any phase: the announcement to the partner is withdrawn
// even if the wait was cut short, and the pause is lifted whether or not Task15Init set it.
void Task15Destroy(ShowWork*) {
  SndStop(kSoundTitleShow);
  SndStreamStopMarked();  // what follows has music of its own
  FlowClearTask31Flags(kPartnerAwaitsTitle);
  DisplayCueSetFlags(kHideCall);
  kBanks.Release();
  SndPause(false);
}

// Also runs on a task that is already alive, when Task15Show asks for a new start.
void Start(ShowWork& work) {
  work.phase = ShowWork::kPlays;
  work.frames = 0;
  SpriteAnimCreateWithAnim(work.sprite, kLayouts->at(RandIntRange(0, 3)), kAnimation, 0);
  SpriteAnimPlaySegment(work.sprite, kSpriteOpening);
  SndPlay(kSoundTitleShow);
}

/// Whether his machine shows the title too.
bool IsPartnerHere() {
  const PartnerSession& partner = PartnerGetSession();
  return partner.isReady && !partner.Has(kPartnerBeginsGame) && partner.mode == kFlowTitle;
}

void BeginToClose(ShowWork& work) {
  work.closingLeft = FrameScale(kClosingTime);
  // The fade is one frame longer than the count. At 60 frames a second the half second is 30
  // frames: Close counts those down, and in the update after them it takes over with plain white.
  ScreenFxFade(0x00FFFFFF, 0xFFFFFFFF, work.closingLeft + 1, kFadePriority);
  work.phase = ShowWork::kCloses;
}

/// Two machines leave the title together.
void AwaitPartner(ShowWork& work) {
  const bool isHere = IsPartnerHere();
  if (work.phase == ShowWork::kAwaitsPartner) {
    // The wait ends when the partner leaves the title, when he announces that he waits too, or
    // when the longest wait is over. Then the common count begins in this same update.
    if (isHere && !PartnerGetSession().Has(kPartnerAwaitsTitle) && --work.waitLeft > 0) return;
    work.waitLeft = kFramesTogether;
    work.phase = ShowWork::kGoesOnWithHim;
  }
  // If the partner has gone, the show closes at once. Otherwise it returns 59 times and closes in
  // the 60th update.
  if (isHere && --work.waitLeft > 0) return;
  // Withdrawn only now, so that the partner's machine can see the announcement during the common
  // count and end its own wait.
  FlowClearTask31Flags(kPartnerAwaitsTitle);
  BeginToClose(work);
}

void Play(ShowWork& work) {
  const float frame = SpriteAnimGetFrame(work.sprite);
  if (ToInt(frame) == kMusicFrame) SndStreamPlayCode(kMusic);
  if (!SpriteAnimIsFinished(work.sprite)) return;

  // Whatever comes next, the picture keeps moving in its idle segment, even under the fade.
  SpriteAnimPlaySegment(work.sprite, kSpriteIdle);
  if (work.isEndless) {
    SpriteAnimSetLoop(work.sprite, true);
    work.phase = ShowWork::kLoops;
  } else if (IsPartnerHere()) {
    FlowSetTask31Flags(kPartnerAwaitsTitle);
    work.waitLeft = FrameScale(kLongestWait);
    work.phase = ShowWork::kAwaitsPartner;
  } else {
    BeginToClose(work);
  }
}

/// The screen stays white until the mode changes.
void Close(ShowWork& work) {
  if (work.closingLeft > 0) {
    --work.closingLeft;
  } else {
    ScreenFxFade(0xFFFFFFFF, 0xFFFFFFFF, 1, kFadePriority);
  }
}

void Task15Update(ShowWork* work) {
  // Holds back the start as well, so that no sprite is made or updated before its pictures are
  // loaded.
  if (kBanks.AreLoading()) return;
  if (work->phase == ShowWork::kStarts) Start(*work);
  SpriteAnimUpdate(work->sprite);
  ++work->frames;
  if (work->phase == ShowWork::kPlays) {
    Play(*work);
  } else if (work->phase == ShowWork::kAwaitsPartner || work->phase == ShowWork::kGoesOnWithHim) {
    AwaitPartner(*work);
  } else if (work->phase == ShowWork::kCloses) {
    Close(*work);
  }
}

// The mirror image comes from the negative x scale, and it turns the other way.
void DrawRing(ShowWork& work, bool isMirrored, float size, int layer) {
  ScreenCopyDrawRecord& ring = work.rings[isMirrored];
  const float turn = work.frames * kRingTurn;
  MatrixPushIdentity();
  MatrixTranslate({0, 0, kRingDepth});
  MatrixRotateZ(isMirrored ? turn : -turn);
  MatrixScale({isMirrored ? -size : size, size, size});
  MatrixSubmit();
  RenderSetDrawLayer(layer);
  // The lambda holds a copy of the record. At frame 316 the rings and the burst are both drawn,
  // and SetRings fills the same two records again before the queue may have run.
  RenderQueueDrawCustom({[ring] { ScreenCopyDraw(ring); }, true, kSortDepth});
  MatrixPop();
}

void SetRings(ShowWork& work, float alpha) {
  for (ScreenCopyDrawRecord& ring : work.rings) {
    ring = {.model = kRingModel, .alpha = alpha, .strength = kRingStrength};
  }
  work.rings[1].flags = kScreenCopyClockwise;
}

void DrawRings(ShowWork& work, float frame) {
  if (frame < kRingsStart || frame > kRingsEnd) return;
  // The strength of the whole group rises from 0 at frame 256 to 1 at frame 316, while each ring
  // shrinks by its own times.
  SetRings(work, (frame - kRingsStart) / (kRingsEnd - kRingsStart));
  for (const auto& [start, end] : kRings) {
    // Outside its own span a ring has its full size. At frame 271 the first is at 1 - 15/30 = 0.5,
    // the second at 1 - 5/30, about 0.83, and the other two are still at 1.
    const bool shrinks = frame >= start && frame < end;
    const float size = shrinks ? (1 - (frame - start) / (end - start)) * kRingSize : +kRingSize;
    for (const bool isMirrored : {false, true}) DrawRing(work, isMirrored, size, kRingLayer);
  }
}

// Fades out while it grows to one and a half times the size. Halfway, at frame 331, alpha is 0.5,
// the inner pair has size 1.25 and the outer pair 1.5.
void DrawBurst(ShowWork& work, float frame) {
  if (frame < kBurstStart || frame > kBurstEnd) return;
  const float progress = (frame - kBurstStart) / (kBurstEnd - kBurstStart);
  SetRings(work, 1 - progress);
  const float size = (1 + progress * kBurstGrowth) * kRingSize;
  // The four draws get a layer each, 28 to 31, the last being the layer of the rings.
  int layer = kFirstBurstLayer;
  for (const bool isMirrored : {false, true}) {
    DrawRing(work, isMirrored, size, layer++);
    DrawRing(work, isMirrored, size * kOuterRing, layer++);
  }
}

void Task15Draw(ShowWork* work) {
  SpriteAnimDraw(work->sprite);
  const float frame = SpriteAnimGetFrame(work->sprite);
  DrawRings(*work, frame);
  DrawBurst(*work, frame);
  // DrawRing leaves its own layer set, so the default is put back for whatever is drawn next.
  RenderSetDrawLayer(kDefaultDrawLayer);
}

}  // namespace

void Task15Show(int32_t mode) {
  if (!TaskIsAliveById(TaskId::TitleShow)) {
    TaskStart(TaskCreateById<ShowWork>(TaskId::TitleShow, TaskClass::Game,
                                       {Task15Init, Task15Update, Task15Destroy, Task15Draw}));
  }
  auto* work = TaskFindWork<ShowWork>(TaskId::TitleShow);
  // Only a request: Task15Update starts the show when the banks are ready.
  work->phase = ShowWork::kStarts;
  work->isEndless = mode == kFlowPressStart;
  RenderSetClearColorRgb(kBackground);
}

// A show that is still loading, playing or looping isn't idle; one that closes becomes so when its
// count reaches 0.
bool Task15IsIdle() {
  const auto* work = TaskFindWork<ShowWork>(TaskId::TitleShow);
  return !work || (work->phase == ShowWork::kCloses && work->closingLeft == 0);
}

}  // namespace title
