/*
 * Runs the events of a stage as one task that owns up to eight slots, each holding an event made
 * by its kind. In every update a slot first goes on with its spoken cues, then does its own step,
 * then its banner, and is freed once it has finished. The slots and the partner's last status
 * exist only between the task's Init and Destroy, so the functions called from outside check for
 * them first. An event reports its result through the slot's grade, which the banner picks up, and
 * the status for the partner is read from the same fields.
 */
#include "title/game/events/event_slots.h"

#include <algorithm>
#include <optional>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/saves/profile.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr int32_t kEnd = -1, kNone = -1;
constexpr int kEventLimit = 8;
/// By EventKind.
constexpr UniquePtr<Task8Slot> (*kKinds[])() = {nullptr,           Task8Set1Register, Task8Set2Register,
                                                Task8Set3Register, Task8Set6Register, Task8Set4Register,
                                                Task8Set7Register, Task8Set5Register, Task8Set8Register};

constexpr uint32_t kPointsWon = 30'000, kPointsWonBest = 50'000;

constexpr int32_t kMostCounted = 127;  ///< that a partner is told

const SpriteLabel kBanner{0x8201A65C, "event"}, kSecondBanner{0x8201A650, "event_alt"};
const Constant<float> kBannerLayer{0x82001998, 6};

/// How the banner ends.
struct GradeDisplay {
  SpriteSegment segment;
  Sound sound;
};
const GradeDisplay kLost{{SpriteLabel{0x8201A620, "fail_s"}, SpriteLabel{0x8201A628, "fail_e"}}, kSoundEventLost},
    kWon{{SpriteLabel{0x8201A630, "good_s"}, SpriteLabel{0x8201A638, "good_e"}}, kSoundEventWon},
    kWonBest{{SpriteLabel{0x8201A640, "best_s"}, SpriteLabel{0x8201A648, "best_e"}}, kSoundEventWonBest};

bool IsCovered() { return GameStateTestMask(kContinueScreen | kGameOverScreen); }

struct EventSlots {
  UniquePtr<Task8Slot> slots[kEventLimit];
  EventStatus partners;
};
std::optional<EventSlots> events;

template <class Holds>
bool AnyEvent(Holds holds) {
  return events && std::ranges::any_of(events->slots, [&](const auto& slot) { return slot && holds(*slot); });
}

/// Whether the events are those of two players. One of them may have come to his ending.
bool HasPartner() {
  // The second half still counts a partner when the gate is closed, as long as the flow has the
  // flag for all and no check of task 31 holds.
  return GameStateCheckTask31Gate() || (FlowTask31AllHave(kPartnerMayNotJoin) && !GameStateCheckTask31Any());
}

void StepCues(Task8Slot& slot) {
  if (!slot.cues) return;
  // A cue that has ended is followed by the next one in the same call. If the next can't be played
  // yet, cue stays at kNone and it is tried again in the next update.
  if (slot.CuePlaying()) {
    if (MsgCueIsPlaying(slot.cue)) return;
    slot.cue = kNone;
    ++slot.cues;
  }
  if (slot.cues->end == kEnd) {
    slot.cues = nullptr;
  } else if (MsgCuePlay(slot.cues->cue)) {
    slot.cue = slot.cues->cue;
  }
}

void SelectBanner(Task8Slot& slot) {
  SpriteAnimSetAnim(slot.banner, slot.usesSecondBanner ? kSecondBanner : kBanner);
  slot.showsSecondBanner = slot.usesSecondBanner;
}

void OpenBanner(Task8Slot& slot) {
  SpriteAnimSetup(slot.banner, {.flags = kSpriteLoops, .layout = kLayoutEvent, .layer = kBannerLayer});
  SelectBanner(slot);
  SpriteAnimPlaySegmentThen(slot.banner, kSpriteOpening, kSpriteIdle);
  SndPlay(kSoundEventStarts);
  slot.bannerPhase = Task8Slot::BannerPhase::Open;
}

void ShowGrade(Task8Slot& slot) {
  const GradeDisplay& display = slot.grade == EventGrade::WonBest ? kWonBest
                                : slot.grade == EventGrade::Won   ? kWon
                                                                  : kLost;
  // The ending must not loop, because UpdateBanner destroys the banner when the animation is
  // finished.
  SpriteAnimSetLoop(slot.banner, false);
  SpriteAnimPlaySegment(slot.banner, display.segment);
  if (!IsCovered()) SndPlay(display.sound);
  slot.bannerPhase = Task8Slot::BannerPhase::Graded;
}

void UpdateBanner(Task8Slot& slot) {
  using enum Task8Slot::BannerPhase;
  if (slot.hidesBanner || slot.state < kEventStarts) return;
  if (slot.bannerPhase == Closed) OpenBanner(slot);
  // This is no else branch, so a banner that was opened just now can take its grade in the same
  // update.
  if (slot.bannerPhase == Open) {
    if (slot.showsSecondBanner != slot.usesSecondBanner) SelectBanner(slot);
    if (slot.grade != EventGrade::None) ShowGrade(slot);
  } else if (SpriteAnimIsFinished(slot.banner)) {
    SpriteAnimDestroy(slot.banner);
  }
  SpriteAnimUpdate(slot.banner);
}

void UpdateSlot(Task8Slot& slot) {
  if (slot.run == EventRun::Pending) {
    slot.Init();
    // Init may have set another run itself, which is kept. Otherwise the event becomes active and
    // takes its first step at once.
    if (slot.run == EventRun::Pending) slot.run = EventRun::Active;
  }
  if (slot.run == EventRun::Active) {
    // The rate is read before the event's step, which uses it for its own times. The clock grows
    // by the same rate, and only after the beginning, so it slows down with the time scale.
    slot.rate = TimeScaleGet();
    StepCues(slot);
    slot.Update();
    UpdateBanner(slot);
    if (slot.state > kEventStarts) slot.clock += slot.rate;
  }
  ++slot.updateCount;
}

// The task.

void Init(void*) { events.emplace(); }
void Update(void*) {
  for (UniquePtr<Task8Slot>& slot : events->slots) {
    if (!slot) continue;
    UpdateSlot(*slot);
    // This frees the slot for another event; it is done here and not in UpdateSlot, which still
    // uses the event after its step.
    if (slot->run == EventRun::Finished) slot.reset();
  }
}
void Draw(void*) {
  if (!events || IsCovered()) return;
  for (const UniquePtr<Task8Slot>& slot : events->slots) {
    if (!slot) continue;
    // The alpha set after the draw is for the next one, so a hidden banner has to be set to 0
    // before every draw. The event's own Draw is called all the same.
    if (FlowGetMode() == kFlowDemo || OptIsByte10Eq4()) SpriteAnimSetAlpha(slot->banner, 0);
    SpriteAnimDraw(slot->banner);
    SpriteAnimSetAlpha(slot->banner, Draw2DGetGlobalFactor());
    slot->Draw();
  }
}
void Destroy(void*) { events.reset(); }

}  // namespace

void Task8Create(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::StageEvents, 0, TaskClass::Stage);
  TaskSetCallbacks(task, {Init, Update, Destroy, Draw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
}

void Task8StartEvent(int32_t id, float start) {
  // The upper half of the id is the kind: 0x00040002 gives 4 and so Task8Set6Register. The shift
  // is done without a sign, so a negative id gives a large kind and is turned away.
  const auto kind = uint32_t(id) >> 16;
  if (!events || kind >= std::size(kKinds) || !kKinds[kind]) return;
  // An event that is asked for again while it is held doesn't start twice.
  if (AnyEvent([=](const Task8Slot& slot) { return slot.id == id; })) return;
  // The status so far belongs to earlier events and must not be taken for one of the new event.
  events->partners = {};
  for (UniquePtr<Task8Slot>& slot : events->slots) {
    if (slot) continue;
    slot = kKinds[kind]();
    slot->id = id;
    slot->start = start;
    return;
  }
}

void EventTakePartners(const EventStatus& partners) {
  // One hour at 60 counts a second, 216000.
  constexpr int32_t kLongest = 60 * 60 * 60;
  if (!events) return;
  events->partners = partners;
  // The values come from the other player, so they are brought into their ranges before the events
  // work with them. The kind isn't changed here; GetPartners compares it.
  events->partners.grade = std::clamp(partners.grade, EventGrade::None, EventGrade::WonBest);
  events->partners.count = std::clamp(partners.count, 0, kMostCounted);
  events->partners.clock = std::clamp(partners.clock, 0, kLongest);
}
EventStatus EventGetStatus() {
  const Task8Slot* told = nullptr;  // the one that is shown, if any is
  if (events) {
    for (const UniquePtr<Task8Slot>& slot : events->slots) {
      // The first slot in use is taken, and gives way only to the first one that is shown. Later
      // ones change nothing.
      if (slot && (!told || (told->state < kEventStarts && slot->state >= kEventStarts))) told = slot.get();
    }
  }
  if (!told) return {};
  return {.kind = told->id >> 16,
          .isShown = told->state >= kEventStarts,
          .grade = told->grade,
          .isMissed = told->isMissed,
          .count = std::min(told->count, kMostCounted),
          .clock = ToInt(told->clock)};
}

bool Task8AnySlotActive() {
  return AnyEvent([](const Task8Slot& slot) { return slot.run == EventRun::Active; });
}
bool Task8AnySlotStateOver9() {
  return AnyEvent([](const Task8Slot& slot) { return slot.state >= kEventStarts; });
}

uint32_t StageFlagsOf(int32_t stage) {
  const auto steps = StageRecGetStageFlags().Reached();
  const auto step = std::ranges::find(steps, stage, &StageSteps::Step::stage);
  // A stage that has not been reached has no flags.
  return step != steps.end() ? +step->flags : 0;
}
bool Task8StageEventFlag(int32_t stage) {
  return StageFlagsOf(stage == kThisStage ? GameStateGetStage() : stage) & kStageStepEventOver;
}

bool Task8ProgressGateOpen() { return ModeScreenGetKind() == kStageSelect || OptIsByte13Eq1(); }

bool Task8Slot::PlayCueList(const Task8CueEntry* list) {
  // When the first cue can't be played the list that runs is left as it is. On success the new
  // list replaces it, and StepCues takes over from the first cue.
  if (!list || list->end == kEnd || !MsgCuePlay(list->cue)) return false;
  cues = list;
  cue = list->cue;
  return true;
}

void Task8Slot::SetResult(EventGrade result) {
  grade = result;
  // This relies on the order of the grades: None and Lost lie below Won and bring no points, no
  // flag and no award.
  if (result < EventGrade::Won) return;
  const bool isBest = result == EventGrade::WonBest;
  ScoreAddPoints(kCurrentPlayer, isBest ? kPointsWonBest : kPointsWon);
  StageRecSetStepFlag20(isBest, step);
  if (ModeIs7Kind0()) ProfileSetAwardBit(ConsoleAward::Event);
}

EventStatus Task8Slot::GetPartners() const {
  // A status of another kind is answered with an empty one, so callers can take a kind other than
  // 0 as news about this very event.
  return HasPartner() && events && events->partners.kind == id >> 16 ? events->partners : EventStatus{};
}

bool Task8Slot::IsJudgedByPartner() const {
  if (!HasPartner() || PartnerGetSession().isLedHere) return false;
  // Without a status for this event the partner's word is awaited only until the result is active;
  // after that this side judges for itself.
  return GetPartners().kind || !StageRecResultActive();  // he may have had no such event
}

bool Task8Slot::JoinPartner() {
  const EventStatus partners = GetPartners();
  if (!GameStateCheckTask31Gate() || !partners.isShown) return false;
  // The clock is only moved forward: 100 against the partner's 160 becomes 160, while 200 stays.
  // hasJoined then remembers that the target has to catch up too.
  if (ToInt(clock) < partners.clock) {
    clock = float(partners.clock);
    hasJoined = true;
  }
  return true;
}

void Task8Slot::BringUp(int32_t target) {
  // The flag is taken back only when there is a target, so the catching up waits for one and then
  // happens once.
  if (target >= 0 && std::exchange(hasJoined, false)) StageObjAdvanceMotion(target, clock);
}

}  // namespace title
