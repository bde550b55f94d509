// The gauge of the special mode, and the shield.
#include <algorithm>

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_layout.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/game/display/hud_elements.h"

namespace title {
namespace {

// Drives five elements of the display, each as a step that is called again and again and keeps its
// progress in element.state, where 0 means that nothing is set up yet. PlayerHudGaugePrompt
// decides how high the gauge is and writes it to player.gaugePanelScale; PlayerHudGaugeFrame and
// PlayerHudGaugeBar read it, so they should run after the prompt to show the height of the same
// frame. The two shield steps work from displayedShield, which follows the real shield gradually.
constexpr float kBarLayer = 2;

constexpr Vec3 kPanelPlace{790, 668, 0};  ///< the left end of the gauge
constexpr float kOpenScale = 3;           ///< how much higher the gauge is when it is full
constexpr float kOpeningSpeed = 0.1f;     ///< a frame

constexpr SpriteSegment kFills{"fill_s", "fill_e"}, kFull{"full_s", "full_e"}, kReady{"ready_s", "ready_e"},
    kStarts{"start_s", "start_e"}, kRuns{"run_s", "run_e"}, kCloses{"close_s", "close_e"};
/// Only this part of the gauge has labels of its own.
const SpriteNames kPrompt{kLayoutGauge, SpriteNames::Labelled, {"gauge_prompt"}};
const SpriteNames kPromptLabels{kLayoutGauge,
                                SpriteNames::LabelsInTime,
                                {"fill_s", "fill_e", "full_s", "full_e", "ready_s", "ready_e", "start_s", "start_e",
                                 "run_s", "run_e", "close_s", "close_e"}};

constexpr SpriteSegment kWarnings[] = {{"low_s", "low_e"}, {"lower_s", "lower_e"}, {"lowest_s", "lowest_e"}};
const SpriteNames kWarningLabels{
    kLayoutShieldWarning, SpriteNames::LabelsInTime, {"low_s", "low_e", "lower_s", "lower_e", "lowest_s", "lowest_e"}};
constexpr float kWarningShield = 0.35f, kSecondWarning = 0.2f, kLastWarning = 0.1f;

void Play(HudElement& element, const SpriteSegment& segment, bool loops) {
  SpriteAnimSetLoop(element.sprite, loops);
  SpriteAnimPlaySegment(element.sprite, segment);
}

/// How far a change of the gauge's height has come since its segment began.
float Opening(const HudElement& element) {
  // Without a start label the count begins at frame 0. Five frames after the start this gives 0.5,
  // and from the tenth on it stays at 1.
  const SpriteFrameLabel* const start = SpriteAnimSaveState(element.sprite).start;
  return std::min((SpriteAnimGetFrame(element.sprite) - (start ? +start->frame : 0)) * kOpeningSpeed, 1.f);
}

void PlacePanel(HudElement& element, float width, float height) {
  SpriteState state = SpriteAnimSaveState(element.sprite);
  // With the pivot on the same point as the position, scaling leaves the left end where it is, and
  // the gauge grows to the right from there.
  state.position = state.pivot = kPanelPlace;
  state.scale = {width, height, 1};
  SpriteAnimLoadState(element.sprite, state);
}

// The lower bound of 1 keeps a maximum of 0 from dividing by zero.
float ShieldPart(const PlayerRecord& player) {
  return static_cast<float>(player.displayedShield) / static_cast<float>(std::max<int32_t>(player.shieldMax, 1));
}

}  // namespace

// Most states that start a segment last one call, and the state after them waits. The scale goes
// from 1 to 3 while the gauge opens and back while it closes, in step with the sprite: halfway
// through the opening it is 1 + 2 * 0.5 = 2.
void PlayerHudGaugePrompt(PlayerRecord& player, HudElement& element) {
  enum State : int32_t {
    kSetUp,
    kEmpty,
    kFilling,
    kFilled,
    kOpening,
    kOpen,
    kWaiting,
    kStarting,
    kStarted,
    kRunning,
    kOver,
    kClosing,
  };
  const bool isFull = player.gauge >= 1, isSpecial = player.flags & kPlayerSpecialMode;
  const auto play = [&element](const SpriteSegment& segment, bool loops, State next) {
    Play(element, segment, loops);
    element.state = next;
  };
  const auto goOnAfterSprite = [&element](State next) {
    if (SpriteAnimIsFinished(element.sprite)) element.state = next;
  };
  switch (element.state) {
    case kSetUp:
      SpriteAnimSetup(element.sprite, {.layout = kLayoutGauge});
      SpriteAnimSetAnim(element.sprite, "gauge_prompt");
      [[fallthrough]];
    case kEmpty:
      player.gaugePanelScale = 1;
      play(kFills, true, kFilling);
      [[fallthrough]];
    case kFilling:
      // The special mode counts as full here, so the gauge also opens if the mode begins before
      // the gauge reaches 1.
      if (isFull || isSpecial) element.state = kFilled;
      break;
    case kFilled:
      SndPlay(kSoundComplete);
      play(kFull, false, kOpening);
      break;
    case kOpening:
      player.gaugePanelScale = 1 + (kOpenScale - 1) * Opening(element);
      goOnAfterSprite(kOpen);
      break;
    case kOpen:
      // Sets the full height outright, in case the segment ended before Opening reached 1.
      player.gaugePanelScale = kOpenScale;
      play(kReady, true, kWaiting);
      break;
    case kWaiting:
      // The special mode is asked first: the gauge may drop below 1 during it, and that must not
      // close the panel.
      if (isSpecial) {
        play(kStarts, false, kStarting);
      } else if (!isFull) {
        element.state = kOver;
      }
      break;
    case kStarting:
      goOnAfterSprite(kStarted);
      break;
    case kStarted:
      play(kRuns, true, kRunning);
      break;
    case kRunning:
      if (isSpecial) break;
      [[fallthrough]];
    case kOver:
      play(kCloses, false, kClosing);
      break;
    case kClosing:
      player.gaugePanelScale = kOpenScale - (kOpenScale - 1) * Opening(element);
      goOnAfterSprite(kEmpty);
      // Full again while closing: the rest of the segment is skipped. The next call sets the scale
      // to 1 and passes through kFilling at once, so the opening starts over.
      if (isFull) element.state = kEmpty;
      break;
  }
}

void PlayerHudGaugeFrame(PlayerRecord& player, HudElement& element) {
  if (element.state == 0) {
    SpriteAnimSetup(element.sprite, {.flags = kSpriteLoops, .layout = kLayoutGauge, .layer = kBarLayer});
    SpriteAnimSetAnim(element.sprite, "gauge_frame");
    element.state = 1;
  }
  PlacePanel(element, 1, player.gaugePanelScale);
}

void PlayerHudGaugeBar(PlayerRecord& player, HudElement& element) {
  enum State : int32_t { kSetUp, kChangesToFilling, kFilling, kChangesToFull, kIsFull };
  const bool isFull = player.gauge >= 1;
  switch (element.state) {
    case kSetUp:
      SpriteAnimSetup(element.sprite, {.flags = kSpriteLoops, .layout = kLayoutGauge, .layer = kBarLayer});
      [[fallthrough]];
    case kChangesToFilling:
      SpriteAnimSetAnim(element.sprite, "gauge_bar");
      [[fallthrough]];
    case kFilling:
      element.state = isFull ? kChangesToFull : kFilling;
      break;
    case kChangesToFull:
      SpriteAnimSetAnim(element.sprite, "gauge_full");
      [[fallthrough]];
    case kIsFull:
      // In the special mode the bar keeps its full look even while its width shrinks with the
      // gauge.
      element.state = isFull || player.flags & kPlayerSpecialMode ? kIsFull : kChangesToFilling;
      break;
  }
  // The width is the gauge itself: at 0.5 the bar has half its length.
  PlacePanel(element, player.gauge, player.gaugePanelScale);
}

void PlayerHudShieldMeter(PlayerRecord& player, HudElement& element) {
  if (element.state == 0) {
    // Paused, because the frame is a reading and not a time: 35 of 100 shows frame 35.
    SpriteAnimSetup(element.sprite, {.flags = kSpritePaused, .layout = kLayoutShield});
    element.state = 1;
  }
  SpriteAnimSetFrame(element.sprite, 100 * ShieldPart(player));
}

void PlayerHudShieldWarning(PlayerRecord& player, HudElement& element) {
  const float shield = ShieldPart(player);
  // The limits belong to the graver side, so exactly 0.35 already warns. With 15 of 100, 0.15 is
  // above only the last limit, which gives level 2 and the segment "lower".
  const int32_t level = shield > kWarningShield ? 0 : shield > kSecondWarning ? 1 : shield > kLastWarning ? 2 : 3;
  // The level itself is the state. A new element has level 0, so a healthy shield makes no sprite,
  // and a warning is built anew only when the level changes.
  if (element.state == level) return;
  SpriteAnimDestroy(element.sprite);
  element.state = level;
  if (level == 0) return;
  SpriteAnimSetup(element.sprite, {.flags = kSpriteLoops, .layout = kLayoutShieldWarning});
  SpriteAnimPlaySegment(element.sprite, kWarnings[level - 1]);
}

}  // namespace title
