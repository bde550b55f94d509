/*
 * Runs the choice between two ways, from the opening of its display to the branch stored in the
 * stage record. WayChoiceOpen only arms it; each StageRecHudStep then opens the display if needed,
 * reads the player or his partner until the way is final, and moves the sprites. The choice is
 * closed when the end animation is over and both machines agree on the way. Within the choice a
 * way is 0 or 1, while the record and the partner count branches 0 to 2, so FirstWay translates
 * between them.
 */
#include "title/game/stages/route_choice.h"

#include <algorithm>

#include <fmt/format.h>

#include "title/engine/core/frame_timing.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/world/stage_place.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_sequence.h"

namespace title {
namespace {

// Elements 0 and 1 are the markers, 2 and 3 the labels. The names in kAnimations follow the same
// order, since they are looked up by element.
constexpr int kFirstLabel = 2, kTimer = 4, kTitle = 5;
constexpr const char* kAnimations[] = {"way_left", "way_right", "name_left", "name_right", "timer", "title"};
constexpr const char* kPartnersTitle = "title_partner";

constexpr SpriteSegment kTimerRuns{"run_s", nullptr};
constexpr SpriteSegment kHighlight{"on_s", "on_e"}, kHighlighted{"on_loop_s", "on_loop_e"};
constexpr SpriteSegment kPlain{"off_s", "off_e"};
constexpr SpriteSegment kChosen{"chosen_s", "chosen_e"}, kDimmed{"dimmed_s", "dimmed_e"};
// What the ways play for a player who doesn't choose.
constexpr SpriteSegment kAppears{"wait_s", "wait_e"}, kWaits{"wait_loop_s", "wait_loop_e"};
constexpr SpriteSegment kDropped{"dropped_s", "dropped_e"};

// For a layout without these animations: the names of both stages, each in its half of the picture.
constexpr Vec3 kNamePlaces[] = {{320, 320, 0}, {960, 320, 0}};
constexpr float kNotChosen = 0.35f;

constexpr int32_t kNotOpen = -1;
const Constant<float> kChoiceTime{0x82001998, 6}, kShortestChoice{0x82001994, 5};  // seconds left

/// The ways behind some stages have animations of their own, as "name_left_8".
void SetAnimation(SpriteAnim* sprite, int element, bool isPlayers) {
  // In stage 8, element 2 tries "name_left_8" first. The string has to outlive `name`, which
  // points into it.
  const std::string own = fmt::format("{}_{}", kAnimations[element], GameStateGetStage());
  const char* name = own.c_str();
  if (element >= kTimer || !SpriteBankHasAnimations(IdRemap(kLayoutWayChoice), {&name, 1})) {
    name = element == kTitle && !isPlayers ? kPartnersTitle : kAnimations[element];
  }
  SpriteAnimSetAnim(sprite, name);
}

/// Once the way is final.
void Close(WayChoice::Element& element, const SpriteSegment& end) {
  // The loop is switched off so that the end segment can finish, which UpdateDisplay waits for.
  // The mark keeps later updates from starting the segment again.
  SpriteAnimSetLoop(element.sprite, false);
  SpriteAnimPlaySegment(element.sprite, end);
  element.isClosing = true;
}

/// The number of the first of the two ways.
int32_t FirstWay(const StageRecord& record) { return record.nextRow->stages[2] != kNoStage ? record.branch : 0; }

void Open(StageRecord& record) {
  WayChoice& choice = record.choice;
  // A row with three stages offers the current branch and the one after it: branch 1 gives stages
  // 1 and 2. The limit keeps the index inside the row, so branch 2 would give the last stage
  // twice.
  for (int i = 0; i < 2; ++i) choice.stages[i] = record.nextRow->stages[std::min(FirstWay(record) + i, 2)];
  choice.framesLeft = FrameScale(kChoiceTime);
  choice.way = 0;
  // Differs from both ways, so the first update lights the marker of way 0 as if the player had
  // just moved there.
  choice.lastWay = -1;
  choice.isDecided = choice.isFinal = false;
  ChoiceDisplaySetup(choice);
  SndPlay(kSoundRouteOpens);
}

void ReadPlayer(WayChoice& choice) {
  // An onlooker's buttons have no effect, and neither have the player's while he is asked to
  // continue or the game is over.
  if (!choice.isPlayers || GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  if (PadFindButton(kPadLeft) >= 0) choice.way = 0;
  if (PadFindButton(kPadRight) >= 0) choice.way = 1;
  if (PadFindDecide() >= 0) choice.isDecided = true;
  // lastWay is brought up to date at the end of StageRecHudStep, so a change is heard once.
  if (choice.way != choice.lastWay) SndPlay(kSoundRouteNext);
  // Ticks at whole multiples of 60 frames down to 60; the end of the time has a sound of its own
  // in Update.
  if (choice.framesLeft >= 60 && choice.framesLeft % 60 == 0) SndPlay(kSoundRouteTick);
}

void Update(StageRecord& record) {
  WayChoice& choice = record.choice;
  if (choice.framesLeft > 0) --choice.framesLeft;
  ReadPlayer(choice);
  const int32_t firstWay = FirstWay(record);
  const bool isShared = FlowTask31AllHave(kPartnerCanPlay);
  const bool isPartners = isShared && StagePartnerHas(kPartnerHasChosenWay);
  // The partner tells a branch of the row. When the choice is between branches 1 and 2, his 2
  // becomes way 1 here; anything outside the two ways is pulled to the nearer one.
  if (isPartners) choice.way = std::clamp(PartnerGetProgress().way - firstWay, 0, 1);
  // An early decision is kept but takes effect when fewer than 5 of the 6 seconds are left, so the
  // display can be seen for a moment. A partner's decision counts at once.
  const bool isDecided = isPartners || (choice.isDecided && choice.framesLeft < FrameScale(kShortestChoice));
  // An onlooker's own clock doesn't end the choice while the partner can play. Once he can't, the
  // time runs out here too, and the choice doesn't wait for him forever.
  const bool isTimeOver = choice.framesLeft <= 0 && (choice.isPlayers || !isShared);
  if (!isDecided && !isTimeOver) return;
  SndPlay(isDecided ? kSoundRouteChosen : kSoundRouteTimeOver);
  choice.isFinal = true;
  // Back from a way to a branch: with first branch 1, way 1 is stored as 2.
  record.branch = std::min(choice.way + firstWay, 2);
  FlowSetTask31Flags(kPartnerHasChosenWay);
}

void UpdateTitle(WayChoice& choice) {
  WayChoice::Element& title = choice.elements[kTitle];
  if (!choice.isFinal) return;
  if (!title.isClosing) {
    Close(title, kSpriteClosing);
  } else if (SpriteAnimIsFinished(title.sprite)) {
    SpriteAnimDestroy(title.sprite);
  }
}

// Tells whether the layout lacks the animations, judged by the first marker, so it has meaning
// after ChoiceDisplaySetup has set that sprite up.
bool ShowsStageNames(const WayChoice& choice) { return SpriteAnimIsUnseen(choice.elements[0].sprite); }

/// Whether the display has closed.
bool UpdateDisplay(WayChoice& choice) {
  for (int i = 0; i < kFirstLabel; ++i) ChoiceMarkerUpdate(choice, i);
  for (int i = kFirstLabel; i < kTimer; ++i) ChoiceLabelUpdate(choice, i);
  if (choice.isFinal) SpriteAnimDestroy(choice.elements[kTimer].sprite);
  UpdateTitle(choice);
  // The sprites move after the markers and labels have picked their segments, so a new segment
  // starts in the same update.
  for (const WayChoice::Element& element : choice.elements) SpriteAnimUpdate(element.sprite);
  return choice.isFinal && SpriteAnimIsFinished(choice.elements[choice.isPlayers ? choice.way : 0].sprite);
}

}  // namespace

bool WayIsAgreed(StageRecord& record) {
  if (!GameStateCheckTask31Gate()) return true;
  if (!StagePartnerHas(kPartnerHasChosenWay)) return false;
  const SharedProgress& partners = PartnerGetProgress();
  // The partner's branch replaces the own one when he is a step ahead or the session isn't led
  // here. At the same step in a session led here, the own branch stays.
  if (partners.step > GameStateGetRoute() || !PartnerGetSession().isLedHere) record.branch = partners.way;
  return true;
}

void WayChoiceOpen(WayChoice& choice) {
  choice.isOpen = true;
  choice.isMade = choice.isFinal = false;
  // Puts off the set-up to the next StageRecHudStep, because Open needs the record to find the row
  // of stages.
  choice.framesLeft = kNotOpen;
}

void StageRecHudStep(StageRecord& record) {
  WayChoice& choice = record.choice;
  if (!choice.isOpen) return;
  if (choice.framesLeft == kNotOpen) Open(record);
  if (!choice.isFinal) Update(record);
  // UpdateDisplay comes first so that the sprites keep moving while the partner's way is awaited.
  if (UpdateDisplay(choice) && WayIsAgreed(record)) {
    for (WayChoice::Element& element : choice.elements) SpriteAnimDestroy(element.sprite);
    choice.isOpen = false;
    choice.isMade = true;
  }
  // Has to come after the display's update, where the markers compare the two values to notice a
  // change.
  choice.lastWay = choice.way;
}

void ChoiceDisplaySetup(WayChoice& choice) {
  const SpriteDesc desc{.flags = kSpriteLoops, .layout = IdRemap(kLayoutWayChoice)};
  for (int i = 0; i < std::ssize(choice.elements); ++i) {
    WayChoice::Element& element = choice.elements[i];
    // Also clears isClosing from an earlier choice; a marker that kept it would stay dark and not
    // close.
    element = {};
    if (i == kTimer && !choice.isPlayers) continue;
    SpriteAnimSetup(element.sprite, desc);
    SetAnimation(element.sprite, i, choice.isPlayers);
    if (i == kTimer) {
      SpriteAnimPlaySegment(element.sprite, kTimerRuns);
    } else if (i < kFirstLabel && !choice.isPlayers) {
      SpriteAnimPlaySegmentThen(element.sprite, kAppears, kWaits);
    } else {
      SpriteAnimPlaySegmentThen(element.sprite, kSpriteOpening, kSpriteIdle);
    }
  }
  for (int way = 0; way < 2 && ShowsStageNames(choice); ++way) {
    ShowStageName(choice.elements[kFirstLabel + way].sprite, choice.stages[way], kNamePlaces[way]);
  }
}

void ChoiceMarkerUpdate(WayChoice& choice, int number) {
  WayChoice::Element& element = choice.elements[number];
  if (element.isClosing) return;
  const bool isChosen = choice.way == number;
  // Markers change when the way does, not in each update, which would restart their animation. An
  // onlooker sees neither way lit before the choice is final.
  if (choice.isPlayers && choice.way != choice.lastWay) {
    if (isChosen) {
      SpriteAnimPlaySegmentThen(element.sprite, kHighlight, kHighlighted);
    } else {
      SpriteAnimPlaySegment(element.sprite, kPlain);
    }
  }
  // A marker that was lit just above goes straight to its end segment if the way became final in
  // the same update.
  if (choice.isFinal) Close(element, isChosen ? kChosen : choice.isPlayers ? kDimmed : kDropped);
}

void ChoiceLabelUpdate(WayChoice& choice, int number) {
  WayChoice::Element& element = choice.elements[number];
  const bool isChosen = choice.way == number - kFirstLabel;
  if (ShowsStageNames(choice)) {
    // For the player the current way's name has alpha 1 and the other 0.35. An onlooker sees both
    // at 0.35 until the way is final; then the chosen name goes to 1 and the other to 0.
    const bool isLit = isChosen && (choice.isPlayers || choice.isFinal);
    SpriteAnimSetAlpha(element.sprite, isLit ? 1 : choice.isFinal ? 0 : kNotChosen);
  } else if (choice.isFinal && !element.isClosing) {
    Close(element, isChosen ? kChosen : kDimmed);
  }
}

}  // namespace title
