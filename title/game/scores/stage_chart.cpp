/*
 * Turns the list of reached stages into steps and plays them on a chart of icons with a travelling
 * mark. The constructor fills steps_ once; after that one of the three Follow methods runs in each
 * update, and Draw shows what it left. In a game, the icon that matches steps_[nextStep_] takes
 * the step and moves nextStep_ on, and lastIcon_ tells the mark which animation to play. The
 * choice of a stage and the look at a record don't use the steps: they set icons and mark from the
 * menus. Icon sprites are set up on the first update that shows them, not in the constructor.
 */
#include "title/game/scores/stage_chart.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/found/data_check.h"
#include "title/engine/sprites/layouts.h"
#include "title/game/menus/record_screen.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

const DataCheck kCheck{[] {
  for (const ChartIcon& icon : chartIcons) KeepTexts(icon.animations);
  KeepTexts(chartMarks);
  KeepTexts(chartAircraftParts);
}};

const Constant<float> kLayer{0x82001998, 6}, kRecordLayer{0x82001798, 13};
const Constant<float> kDelay{0x82000F34, 2};  ///< seconds

const SpriteLabel kMark{0x82026428, "marker"},
    kMarkParts[] = {{0x8202640C, "marker_base"}, {0x82026400, "marker_ring"}};
const SpriteSegment kMarkWaits{SpriteLabel{0x82025FC8, "wait_s"}, SpriteLabel{0x82025FC0, "wait_e"}};
const SpriteSegment kMarkGoesOn{SpriteLabel{0x82025964, "cont_s"}, SpriteLabel{0x8202595C, "cont_e"}};

const SpriteSegment kReached{SpriteLabel{0x82026438, "hit_s"}, SpriteLabel{0x82026430, "hit_e"}};
const SpriteSegment kPassed{SpriteLabel{0x82026448, "past_s"}, SpriteLabel{0x82026440, "past_e"}};

// While a record is looked at. Some icons aren't places, but what lies between two.
constexpr int32_t kFreeIcon = 30, kNoIcon = 31, kWayIcons[] = {27, 29}, kTurnIcons[] = {11, 21};
const SpriteLabel kFreeAnimation{0x82026418, "icon_free"};
const SpriteSegment kFreeOn{SpriteLabel{0x8202650C, "on_loop_s"}, SpriteLabel{0x82026500, "on_loop_e"}};
const SpriteSegment kOnRoute{SpriteLabel{0x82026524, "route_s"}, SpriteLabel{0x82026518, "route_e"}};

constexpr int32_t kStagesForExtra = 16;

// Codes from 0x80 up are the extra places behind stages and kAnyPlace.
bool IsStage(uint8_t place) { return place < 0x80; }
template <class List>
bool Contains(const List& list, int32_t value) {
  return std::ranges::count(list, value) > 0;
}

const char* AircraftPart() {
  // Both choices are clamped to the table of three aircraft with five color sets, so a value
  // outside it can't read past the end.
  const int32_t aircraft = std::clamp(PlayerGetAircraftChoice(), 0, 2),
                colors = std::clamp(PlayerGetVariantChoice(), 0, 4);
  return chartAircraftParts[aircraft][colors];
}

void ShowMarkParts(SpriteAnim* mark, bool shown) {
  for (const SpriteLabel& part : kMarkParts) SpriteAnimSetPartHidden(mark, part, !shown);
  // The table may hold null, and a null name is what hides the whole sprite elsewhere in this
  // class, so it must not get through here.
  if (const char* part = AircraftPart()) SpriteAnimSetPartHidden(mark, part, !shown);
}

}  // namespace

// The chart before a stage takes the partner's steps, and only if he counts as one of a pair.
// Otherwise it has no steps, and the mark waits at the start.
StageChart::StageChart(ResultDisplayKind kind) : kind_(kind) {
  std::iota(std::begin(order_), std::end(order_), 0);
  if (kind != kPreStageElement) {
    AddSteps(StageRecGetStageFlags());
  } else if (Task47SetVariant(kind) == ResultParty::Pair) {
    AddSteps(PartnerGetProgress().steps);
  }
  PlaceMark();
}

void StageChart::AddStep(int32_t number, uint8_t place, uint8_t flags) {
  // Steps beyond the 35th are dropped.
  if (number < kStepCount) steps_[number] = {place, flags};
}

// Inserted places shift all later stages. With a middle stage at 2 that is over, the stage goes to
// step 2, the place behind it to step 3, and the stage at 3 to step 4; `extra` holds that shift.
void StageChart::AddSteps(const StageSteps& stages) {
  const auto reached = stages.Reached();
  const int32_t last = int32_t(reached.size()) - 1;
  int32_t extra = 0, lastStep = last;
  for (int32_t i = 0; i <= last; ++i) {
    const auto [stage, flags] = reached[i];
    // A stage without flags still uses up its number, and its step stays empty.
    if (!flags) continue;
    const bool isOver = flags != kStageStepEntered;
    const int32_t number = i + extra;
    switch (stage) {
      case kMiddleStage:
      case kFinalStage:
      case kOtherFinalStage:
        AddStep(number, stage, flags);
        // A stage that was only entered gets no place behind it yet, so the mark stops at the
        // stage itself.
        if (isOver) AddStep(i + ++extra, stage == kMiddleStage ? kMiddlePlace : kLastPlace, kStageStepEntered);
        break;
      case kArchipelagoStage:
      case kOuterIslandsStage:
      case kOtherPortStage:
        // Extends the range counted below by the places inserted so far. With one of them and last
        // = 3, this range ends at step 4.
        lastStep = last + extra;
        AddStep(number, stage, flags);
        break;
      case kPortStage:
      case kFortressStage:
      case kSummitStage:
        // On the chart of the ending these stages appear only as the last but one entry, together
        // with the end place that belongs to them. The port and the fortress are treated like
        // other stages if StageRecGetWord48 isn't 0; the summit never is.
        if (kind_ != kEndingElement || (stage != kSummitStage && StageRecGetWord48() != 0)) {
          AddStep(number, stage, flags);
        } else if (i == last - 1) {
          AddStep(number, stage, flags);
          AddStep(number + 1,
                  stage == kPortStage       ? kFirstEndPlace
                  : stage == kFortressStage ? kSecondEndPlace
                                            : kThirdEndPlace,
                  flags);
        }
        break;
      default:
        AddStep(number, stage, flags);
    }
  }
  bool isBehindMiddle = false;
  for (int32_t i = 0; i <= lastStep && i < kStepCount; ++i) {
    Step& step = steps_[i];
    if (!step.flags) continue;
    // Without light the mark runs through a step at once. That goes for all steps of the continue
    // and pre-stage charts, and on the last chart for those up to and including the middle place,
    // since the flag is set only after this line.
    step.isLit = kind_ == kChartElement || kind_ == kEndingElement || (kind_ == kLastChartElement && isBehindMiddle);
    isBehindMiddle |= step.place == kMiddlePlace;
    ++stepCount_;
  }
}

void StageChart::PlaceMark() {
  SpriteAnimSetup(mark_, {.flags = kSpriteLoops, .layout = kLayoutChart, .layer = kLayer});
  SpriteAnimSetAnim(mark_, kMark);
  // Hides everything first, so that of all the aircraft parts only the player's own is seen.
  SpriteAnimSetPartHidden(mark_, nullptr, true);
  ShowMarkParts(mark_, true);
  const bool hasSteps = stepCount_ > 0;
  SpriteAnimPlaySegment(mark_, hasSteps && kind_ == kLastChartElement ? kMarkGoesOn : kMarkWaits);
  // The two kinds left out have no lit steps and must show their result at once; the others hold
  // the mark at the start first.
  if (hasSteps && kind_ != kContinueElement && kind_ != kPreStageElement) delay_ = FrameScale(kDelay);
}

/// Every event was won so far, or the game is long enough.
bool StageChart::ShowsExtra() const {
  // A player without any event so far doesn't qualify by events, and a single lost one rules that
  // way out. Then only 17 steps or more will do.
  const std::span steps(steps_, stepCount_);
  const auto hadEvent = [](const Step& step) { return (step.flags & kStageStepEventOver) != 0; };
  const auto lostEvent = [=](const Step& step) { return hadEvent(step) && !(step.flags & kStageStepEventWon); };
  return (std::ranges::any_of(steps, hadEvent) && std::ranges::none_of(steps, lostEvent)) ||
         stepCount_ > kStagesForExtra;
}

// Gives the index of the animation: 0 if no event began in the place before, 1 if it was won, 2 if
// it began but wasn't won. If that place occurs twice, the later step decides.
int32_t StageChart::LookOf(const ChartIcon& icon) const {
  int32_t look = 0;
  for (const Step& step : std::span(steps_, stepCount_)) {
    if (step.place == icon.before && step.flags & kStageStepEventBegun) look = step.flags & kStageStepEventWon ? 1 : 2;
  }
  return look;
}

void StageChart::ShowIcon(Icon& icon, const char* animation, const SpriteSegment& segment) {
  // The layer is chosen once, at the setup, from whether the record screen runs at that moment.
  const float layer = RecordScreenIsRunning() ? float{kRecordLayer} : float{kLayer};
  SpriteAnimSetup(icon.sprite, {.flags = kSpriteLoops, .layout = kLayoutChart, .layer = layer});
  SpriteAnimSetAnim(icon.sprite, animation);
  SpriteAnimPlaySegment(icon.sprite, segment);
  icon.state = IconState::Waiting;
}

/// Whether the mark reaches it.
bool StageChart::UpdateIcon(int32_t number) {
  // An icon goes from None through Waiting and Arriving to Passed and never back, so it takes one
  // step at most. Unlit steps skip Arriving, and several can pass in one update if their icons
  // follow each other in the table.
  Icon& icon = icons_[number];
  const ChartIcon& row = chartIcons[number];
  const auto pass = [&] {
    SpriteAnimSetLoop(icon.sprite, true);
    SpriteAnimPlaySegment(icon.sprite, kPassed);
    if (nextStep_ < stepCount_) ++nextStep_;
    icon.state = IconState::Passed;
  };
  if (icon.state == IconState::None) {
    // The icon stays None and is asked for again in the next update.
    if (row.isExtra && !ShowsExtra()) return false;
    ShowIcon(icon, row.animations[LookOf(row)], kSpriteIdle);
  }
  if (icon.state == IconState::Waiting) {
    // With all 35 steps used, nextStep_ ends just behind the array. With fewer, it ends at an
    // empty step, whose zero flags match no icon.
    if (nextStep_ == kStepCount) return false;
    const Step& step = steps_[nextStep_];
    // A place can have several icons, one for each way to it, so the place that was passed last
    // must fit too.
    const bool isNext = step.flags && step.place == row.place && (row.before == kAnyPlace || row.before == lastPlace_);
    if (!isNext) return false;
    icon.isReached = true;
    // The step isn't taken yet: lastIcon_ and the state stay, and the same icon matches again
    // until the delay is over.
    if (step.isLit && delay_ > 0) return true;
    lastIcon_ = number;
    lastPlace_ = row.place;
    if (!step.isLit) {
      pass();
      return true;
    }
    // Without the loop the animation comes to an end, which is what lets the icon pass further
    // down.
    SpriteAnimSetLoop(icon.sprite, false);
    SpriteAnimPlaySegment(icon.sprite, kReached);
    if (const int32_t look = LookOf(row)) SndPlay(look == 1 ? kSoundChartArrives : kSoundChartArrivesLast);
    icon.state = IconState::Arriving;
    return true;
  }
  if (icon.state == IconState::Arriving && SpriteAnimIsFinished(icon.sprite)) pass();
  return false;
}

void StageChart::OrderIcons() {
  // Starts from the plain order each time; otherwise the swaps of one update would be undone by
  // the next.
  std::iota(std::begin(order_), std::end(order_), 0);
  for (int32_t i = 0; i + 1 < kChartIconCount; ++i) {
    if (chartIcons[i].isOnTop == 1 && icons_[i].isReached) std::swap(order_[i], order_[i + 1]);
  }
}

void StageChart::RestMark() {
  SpriteAnimSetLoop(mark_, true);
  SpriteAnimPlaySegment(mark_, chartMarks[lastIcon_].rests);
  StopSound();
  markState_ = MarkState::Rests;
}

// Icons must be updated before this, as it reads the lastIcon_ and nextStep_ they set. Once the
// last step has passed, the mark spends one update in Arrives and then rests for good. The check
// of lastIcon_ also covers a chart without steps, where there is no row to read.
void StageChart::MoveMark(bool hasReached) {
  if (markState_ == MarkState::Arrives) return RestMark();
  if (markState_ == MarkState::Rests || delay_ > 0 || lastIcon_ < 0) return;
  const ChartMark& way = chartMarks[lastIcon_];
  if (nextStep_ == stepCount_) {
    if (way.rests.start) markState_ = MarkState::Arrives;
  } else if (hasReached) {
    SpriteAnimSetLoop(mark_, false);
    SpriteAnimPlaySegment(mark_, way.travels);
    // One sound lasts over several legs of the way, so it is started only if none is held.
    if (!sound_) sound_ = SndPlayNoCheck(kSoundChartTravel);
    if (!way.rests.start && !way.rests.end) StopSound();
  }
}

void StageChart::StopSound() {
  if (sound_) SndRelease(sound_);
}

void StageChart::UpdateSprites() {
  delay_ = std::max(delay_ - 1, 0);
  for (const Icon& icon : icons_) SpriteAnimUpdate(icon.sprite);
  SpriteAnimUpdate(mark_);
}

void StageChart::FollowGame() {
  bool hasReached = false;
  // No short circuit here: every icon has to be updated, even after one was reached.
  for (int32_t i = 0; i < kChartIconCount; ++i) hasReached |= UpdateIcon(i);
  OrderIcons();
  MoveMark(hasReached);
  // Muted rather than stopped, so that it can be heard again when the screen closes.
  if (sound_) SndSetVolume(sound_, GameStateTestMask(kContinueScreen | kGameOverScreen) ? 0 : 1);
  UpdateSprites();
}

void StageChart::FollowChoice() {
  for (int32_t i = 0; i < kChartIconCount; ++i) {
    Icon& icon = icons_[i];
    if (icon.state != IconState::None) continue;
    ShowIcon(icon, i == kFreeIcon ? kFreeAnimation : chartIcons[i].animations[0], kSpriteIdle);
    if (Contains(kWayIcons, i) || i == kNoIcon) SpriteAnimSetPartHidden(icon.sprite, nullptr, true);
  }
  const int32_t step = std::clamp<int32_t>(StageSelectGetStage(), 0, chartChoiceIcons.size() - 1);
  const int32_t chosen =
      std::clamp<int32_t>(chartChoiceIcons[step][StageSelectGetRoute() == 1], 0, kChartIconCount - 1);
  // lastIcon_ serves as the choice shown last, so the animation restarts only when the choice
  // changes.
  if (delay_ == 0 && lastIcon_ != chosen) {
    lastIcon_ = chosen;
    if (chartMarks[chosen].rests.start) RestMark();
  }
  ShowMarkParts(mark_, !StageSelectBusy());
  UpdateSprites();
}

void StageChart::FollowRecord() {
  const std::span<const int32_t> route = RecordScreenGetRoute();
  // Until there is a route no icon is set up, so none gets a wrong look that it would keep.
  if (route.empty()) return;
  std::iota(std::begin(order_), std::end(order_), 0);
  // One pass through the table follows the route: `step` and `before` advance only when a row
  // matches, so the rows must come in the order of the route. A negative branch stops the advance,
  // and no later stage lights up.
  size_t step = 0;
  uint8_t before = kAnyPlace;
  for (int32_t i = 0; i < kChartIconCount; ++i) {
    const ChartIcon& row = chartIcons[i];
    const bool follows = !IsStage(row.before) || row.before == before;
    bool isOn = follows;
    if (IsStage(row.place)) {
      isOn =
          follows && step < route.size() && route[step] >= 0 && StageTableGet(int32_t(step), route[step]) == row.place;
      if (isOn) {
        if (i + 1 < kChartIconCount && row.isOnTop == 1) std::swap(order_[i], order_[i + 1]);
        before = row.place;
        ++step;
      }
    }
    Icon& icon = icons_[i];
    // The order is made anew in each update, but an icon keeps the animation it got first.
    if (icon.state != IconState::None) continue;
    const bool isWay = Contains(kWayIcons, i), isTurn = Contains(kTurnIcons, i);
    if (i == kFreeIcon) {
      ShowIcon(icon, kFreeAnimation, isOn ? kFreeOn : kSpriteIdle);
    } else {
      ShowIcon(icon, row.animations[0], isWay || (isOn && isTurn) ? kOnRoute : isOn ? kPassed : kSpriteIdle);
    }
    // The icons of ways are seen only if the route uses them, while places stay visible in their
    // idle look.
    if (i == kNoIcon || (isWay && !isOn)) SpriteAnimSetPartHidden(icon.sprite, nullptr, true);
  }
  SpriteAnimSetPartHidden(mark_, nullptr, true);
  UpdateSprites();
}

void StageChart::Draw() const {
  for (const int32_t number : order_) SpriteAnimDraw(icons_[number].sprite);
  SpriteAnimDraw(mark_);
}

}  // namespace title
