/*
 * Offers the choice of going on through a banner, a set of panels, a dial and two figures, all
 * driven by one State. GsctUpdate reads the player's result, cursor and timer afresh, lets
 * UpdateBanner move the phase, and then passes the same State to the panels and the countdown, so
 * that a decision closes the panels in the same update as the banner. The decision itself is made
 * elsewhere and only read here. GsctDraw works from what the update left, and falls back on plain
 * text and numbers where the layout's sprites are unseen. After kClosed the task idles until it is
 * killed.
 */
#include "title/game/menus/continue_screen.h"

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/color.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/world/player_flight.h"
#include "title/game/player/player.h"
#include "title/game/scores/result_displays.h"
#include "title/game/scores/score.h"
#include "title/game/session/credits.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("GSCT");
constexpr float kLayer = 7;  ///< figures and banner lie on the next one, below the credits

constexpr int32_t kFiguresDelay = 10;    ///< frames until they appear
constexpr int32_t kCountdownDelay = 30;  ///< frames until it fades, after the decision
constexpr float kFadeStep = 0.05f;
constexpr int32_t kUsualSpacing = 19;

// The order matters, since IsDecided compares with kWaiting. kStarting has to stay 0, because
// GsctInit sets no phase.
enum Phase { kStarting, kOpening, kWaiting, kClosing, kClosed };

struct State {
  int32_t phase;
  int32_t frames;  ///< since the start, or since the decision
  int32_t result;  ///< 1: he continues, -1: he doesn't
  bool canContinue;
  int32_t cursor;
  int32_t timer;

  bool IsDecided() const { return phase > kWaiting; }
};

/// A part of the screen that is there while `isNeeded` says so, until the decision.
struct Panel {
  bool (*isNeeded)(const State&);
  int (*choose)(const State&);  ///< which of its animations
  // Rows with one name leave the second null, so their `choose` must return 0.
  const char* animations[2];
  const char* continuing = nullptr;  ///< the one that closes it when the player continues; null: the same
};
// These lambdas capture nothing, which lets them turn into the function pointers that Panel holds.
constexpr auto kAlways = [](const State&) { return true; };
constexpr auto kWithCredits = [](const State& state) { return state.canContinue; };
constexpr auto kWithoutCredits = [](const State& state) { return !state.canContinue; };
constexpr auto kFirst = [](const State&) { return 0; };
// The plus makes an int of the bool; a lambda that returned bool would not fit the type of
// `choose`.
constexpr auto kByCredits = [](const State& state) { return +state.canContinue; };
constexpr auto kForTwo = [](const State&) { return GameStateTestFlag23(); };
constexpr auto kByPlayer = [](const State&) { return PlayerGetIndex(); };
constexpr auto kByCursor = [](const State& state) { return state.cursor != 0 ? 1 : 0; };

// Each row keeps its sprite in GsctWork::panels under the same index. The conditions with and
// without credits exclude each other, so a change of canContinue closes the one set and lets the
// other open.
constexpr Panel kPanels[] = {
    {kAlways, kFirst, {"backdrop"}, "backdrop_continue"},
    {kAlways, kFirst, {"heading"}, "heading"},
    {kWithCredits, kByCursor, {"yes", "no"}, "yes_continue"},
    {kWithoutCredits, kByCursor, {"locked_yes", "locked_no"}, "locked_no"},
    {kAlways, kByCredits, {"credits_none", "credits"}, "credits_continue"},
    {kWithCredits, kFirst, {"question"}, "question_continue"},
    {kWithoutCredits, kFirst, {"no_credits"}, "no_credits"},
    {kForTwo, kByPlayer, {"player_1", "player_2"}},
};
// Indices into kPanels, to be changed along with the order of its rows.
constexpr int kBackdrop = 0, kHeading = 1, kAnswer = 2, kLockedAnswer = 3;

// For layouts without these parts: what darkens the scene, where the answers and the seconds left are written, and what
// the answers are.
constexpr uint32_t kDarkness = 0xA0000000;
constexpr float kDarknessLayer = kLayer - 2;  ///< below the map of the stages
constexpr float kAnswersX[] = {560, 700}, kAnswersY = 440;
constexpr Vec2 kSecondsPlace{640, 490};
constexpr Text kAnswers[] = {kTextYes, kTextNo};
constexpr int kAnswerFont = 5;
constexpr float kNotChosen = 0.4f;

struct PanelSprite {
  Sprite sprite;
  bool isShown;
  bool isClosing;
  int shown;  ///< which animation
};

struct GsctWork {
  State state;
  Sprite banner;
  Sprite dial, countdown;
  PanelSprite panels[std::size(kPanels)];
};

// Phase and frames belong to this screen and are carried over; the rest is read anew. A positive
// result counts as being able to continue whatever OptModeIsTwo returns, so a yes can't bring up
// the panels for missing credits.
State ReadState(const State& last) {
  const int32_t result = PlayerGetContinueResult();
  return {.phase = last.phase,
          .frames = last.frames,
          .result = result,
          .canContinue = result > 0 || OptModeIsTwo(CreditUse::Continue),
          .cursor = PlayerGetContinueCursor(),
          .timer = PlayerGetContinueTimer()};
}

/// The banner leads: the players are held while it opens and closes.
void UpdateBanner(GsctWork* work) {
  State& state = work->state;
  switch (state.phase) {
    case kStarting:
      PlayersSetContinueHold(true);
      SpriteAnimCreateWithAnim(work->banner, IdRemap(kLayoutPursuers), "continue", kLayer + 1);
      SpriteAnimPlaySegment(work->banner, kSpriteOpening);
      state.phase = kOpening;
      break;
    case kOpening:
      if (!SpriteAnimIsFinished(work->banner)) break;
      PlayersSetContinueHold(false);
      SpriteAnimPlaySegment(work->banner, kSpriteIdle);
      SpriteAnimSetLoop(work->banner, true);
      state.phase = kWaiting;
      break;
    case kWaiting:
      if (state.result == 0) break;
      PlayersSetContinueHold(true);
      state.frames = 0;
      // Has to come before the closing, which then runs in the new animation. After a refusal the
      // banner closes in the one it already has.
      if (state.result > 0) SpriteAnimSetAnim(work->banner, "continue_yes");
      SpriteAnimClose(work->banner);
      state.phase = kClosing;
      break;
    case kClosing:
      if (!SpriteAnimIsFinished(work->banner)) break;
      PlayersSetContinueHold(false);
      SpriteAnimDestroy(work->banner);
      state.phase = kClosed;
      break;
  }
}

// A panel goes from hidden to shown to closing and back to hidden, by at most one step in an
// update. Closing is tested first, so a panel that is needed again must finish closing before it
// can open. If credits arrive while the locked answers are up, canContinue turns true,
// kLockedAnswer starts to close, and kAnswer opens with the animation for the present cursor.
void UpdatePanel(const Panel& panel, PanelSprite& place, const State& state) {
  const bool isNeeded = !state.IsDecided() && panel.isNeeded(state);
  const int wanted = panel.choose(state);
  if (place.isClosing) {
    if (!SpriteAnimIsFinished(place.sprite)) return;
    place = {};
  } else if (!place.isShown) {
    if (!isNeeded) return;
    SpriteAnimOpen(place.sprite, IdRemap(kLayoutContinue), panel.animations[wanted], kLayer);
    place.isShown = true;
    place.shown = wanted;
  } else if (!isNeeded) {
    if (state.result > 0 && panel.continuing) SpriteAnimSetAnim(place.sprite, panel.continuing);
    SpriteAnimClose(place.sprite);
    place.isClosing = true;
  } else if (place.shown != wanted) {
    // When the cursor goes from 0 to 1, `wanted` differs from `shown`, and "no" replaces "yes" in
    // the same sprite without a closing.
    SpriteAnimSetAnim(place.sprite, panel.animations[wanted]);
    SpriteAnimPlaySegmentThen(place.sprite, kSpriteOpening, kSpriteIdle);
    place.shown = wanted;
  }
}

/// It runs by itself, and starts again with the player's timer.
void UpdateCountdown(GsctWork* work, bool isRestarted) {
  const State& state = work->state;
  if (!work->dial) SpriteAnimCreateWithAnim(work->dial, IdRemap(kLayoutContinue), "dial", kLayer);
  // UpdateBanner stays in kWaiting for at least one update before it looks at the result, so the
  // countdown exists by the time of the decision.
  if (!work->countdown && state.phase == kWaiting) {
    SpriteAnimCreateWithAnim(work->countdown, IdRemap(kLayoutContinue), "countdown", kLayer);
  }
  if (isRestarted) {
    SpriteAnimPlaySegment(work->dial, kSpriteOpening);
    SpriteAnimSetFrame(work->countdown, 0);
  }
  // Both stay as they are for 30 frames after the decision and then lose 0.05 of alpha in each
  // update, so a full alpha is used up after 20 of them.
  if (!state.IsDecided() || state.frames < kCountdownDelay) return;
  for (SpriteAnim* sprite : {work->dial.get(), work->countdown.get()}) {
    SpriteAnimSetAlpha(sprite, SpriteAnimGetAlpha(sprite) - kFadeStep);
  }
}

void GsctInit(GsctWork*) { Task47KindStart(kContinueElement); }

void GsctUpdate(GsctWork* work) {
  const State last = work->state;
  work->state = ReadState(last);
  UpdateBanner(work);
  for (size_t i = 0; i < std::size(kPanels); ++i) UpdatePanel(kPanels[i], work->panels[i], work->state);
  // A timer higher than in the last update is taken for a new count: 600 after 540 restarts the
  // animations, 539 after 540 doesn't.
  UpdateCountdown(work, work->state.timer > last.timer);

  SpriteAnimUpdate(work->banner);
  SpriteAnimUpdate(work->dial);
  SpriteAnimUpdate(work->countdown);
  for (PanelSprite& panel : work->panels) SpriteAnimUpdate(panel.sprite);
  Draw2DMulGlobalFactor(0);  // hides the player's instruments
  // Counted last, so the update that sees the decision works with 0 frames, and the next one with
  // 1.
  ++work->state.frames;
}

// The hold must be lifted here too, as the task may end while the banner is still opening or
// closing.
void GsctDestroy(GsctWork*) {
  PlayersSetContinueHold(false);
  Task47KindStop(kContinueElement);
}

/// Between two points of the heading: the number's last digit, and the one before it.
void DrawFigure(const SpriteAnim* heading, const char* last, const char* previous, int32_t number, float alpha) {
  const SpriteNode* place = SpriteAnimFindNodePos(heading, last);
  // Without the point for the last digit there is no figure at all; only the second point may be
  // lacking.
  if (!place) return;
  const SpriteNode* neighbour = SpriteAnimFindNodePos(heading, previous);
  Draw2DAttr attr{
      .color = WhiteWithAlpha(alpha), .position = *place, .flags = kDraw2DAnchorTopLeft, .layer = kLayer + 1};
  Draw2DNumber(attr, number, nullptr, neighbour ? ToInt(neighbour->x - place->x) : kUsualSpacing,
               kPictureDigits.data());
}

/// Whether it should be seen, but the layout lacks it.
bool IsMissing(const PanelSprite& panel) {
  return panel.isShown && !panel.isClosing && SpriteAnimIsUnseen(panel.sprite);
}

void WriteAnswers(const PanelSprite& panel) {
  if (!IsMissing(panel)) return;
  for (int i = 0; i < 2; ++i) {
    TextSelectFont(kAnswerFont);
    TextSetNextLayer(kLayer + 1);
    // `shown` is 0 for yes and 1 for no, which is also the order of kAnswers, so the chosen answer
    // gets full alpha and the other one 0.4.
    TextSetColor(WhiteWithAlpha(i == panel.shown ? 1 : kNotChosen));
    TextSetPosition(kAnswersX[i], kAnswersY);
    TextPrintById(kAnswers[i]);
  }
}

void GsctDraw(GsctWork* work) {
  if (IsMissing(work->panels[kBackdrop])) Draw2DFullScreen(kDarkness, kDarknessLayer);
  SpriteAnimDraw(work->banner);
  for (PanelSprite& panel : work->panels) SpriteAnimDraw(panel.sprite);
  // At most one of the two is written: their conditions are opposite, and a panel that is closing
  // doesn't count as missing.
  for (const int answer : {kAnswer, kLockedAnswer}) WriteAnswers(work->panels[answer]);
  SpriteAnimDraw(work->dial);
  SpriteAnimDraw(work->countdown);

  const State& state = work->state;
  if (!state.IsDecided() && SpriteAnimIsUnseen(work->countdown)) {
    DrawPlainNumber(state.timer / FrameScale(1), kSecondsPlace, kLayer + 1);
  }
  // Before the decision, alpha is 0 at frame 10 and reaches 1 at frame 30. After it, alpha falls
  // to 0 by frame 20, which is 10 frames before the countdown starts to fade.
  const float alpha = state.IsDecided() ? 1 - state.frames * kFadeStep : (state.frames - kFiguresDelay) * kFadeStep;
  const SpriteAnim* heading = work->panels[kHeading].sprite;
  const int player = PlayerGetIndex();
  DrawFigure(heading, "n_score", "n_score_tens", ScoreRoundedTensPlayer(player), alpha);
  DrawFigure(heading, "n_kills", "n_kills_tens", ScoreGetWord16(player), alpha);
  DrawCaption(SpriteAnimFindNodePos(heading, "n_caption"), kTextButtonsConfirm, kLayer + 1);
}

}  // namespace

void GsctCreateTask() {
  TaskCreateTagged<GsctWork>(kTag, TaskClass::Game, {GsctInit, GsctUpdate, GsctDestroy, GsctDraw});
}
void GsctKillTask() { TaskKill(TaskFindByTag(kTag)); }

}  // namespace title
