// Events with one target: it has to be destroyed before it is gone.
#include <algorithm>
#include <ranges>

#include "title/engine/math/random.h"
#include "title/engine/world/player_flight.h"
#include "title/game/awards/awards.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/stage_event.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr int32_t kNoTarget = -1;

/// The fastest get the best grade.
EventGrade GradeByTime(const Task8Slot& event, float limit) {
  return event.clock > limit ? EventGrade::Won : EventGrade::WonBest;
}

/// The target flies ahead on its path, and escapes at its end.
class FleeingTargetEvent : public StageEvent {
 public:
  FleeingTargetEvent() : StageEvent(fleeingCues->start) { usesSecondBanner = true; }
  void Update() override;

 private:
  void Run() override;
  EventGrade Judge() override;
  bool IsResultOver() override;
  void End() override;
  void Warn();

  int32_t target_ = kNoTarget;
  float way_ = 0;  ///< of the target, in frames on its path
  bool hasWarned_ = false, hasCalled_ = false;
};

// Frames on its path.
const Constant<float> kFleeingBestTime{0x82001D08, 600};
// Warn uses the first two for its calls, and at the third Judge counts the target as escaped.
const Constant<float> kFallingBehind{0x8201A6A4, 500}, kNearlyGone{0x8201A6A8, 900}, kGone{0x820266E4, 1400};
const Constant<float> kLongWay{0x8201A6A0, 3000};

void FleeingTargetEvent::Warn() {
  if (way_ >= kNearlyGone && !hasWarned_) {
    PlayCueList(fleeingCues->warning);
    hasWarned_ = true;
  }
  if (way_ < kFallingBehind || hasCalled_) return;
  const std::optional<Vec3> place = StageObjGetPosition(target_);
  // Smaller z is farther ahead, so the call is for a target at least 3000 ahead of the player.
  if (place && PlayerGetPosition().z - place->z >= kLongWay) PlayCueList(fleeingCues->behind[RandIntRange(0, 1)]);
  // Set even when the target was near enough: the distance is looked at once, in the first update
  // from 500 on, and a player who falls back later hears nothing.
  hasCalled_ = true;
}

EventGrade FleeingTargetEvent::Judge() {
  // The win is looked at first, so a target destroyed in the very update in which it would escape
  // still counts as won.
  if (StageGetWorkU16()) return GradeByTime(*this, kFleeingBestTime);
  return way_ >= kGone || StageRecResultActive() ? EventGrade::Lost : EventGrade::None;
}

void FleeingTargetEvent::Run() {
  StageObjCollectIds({&target_, 1});
  // Has to be read before Decide, since Judge compares way_ with the end of the path.
  way_ = StageObjGetMotionTime(target_);
  if (!Decide(*fleeingCues)) return Warn();
  // The grades are in order, so this takes in WonBest. A win that the partner's machine has judged
  // earns no award here.
  if (grade >= EventGrade::Won && !IsJudgedByPartner()) AwardGrant(kFleeingTargetAward);
}

bool FleeingTargetEvent::IsResultOver() {
  // Called in each update while the result is shown. An escaped target can no longer be aimed at,
  // and a destroyed one is marked as gone.
  if (grade == EventGrade::Lost) {
    StageObjSetTargetable(target_, false);
  } else {
    StageObjMarkGone({&target_, 1});
  }
  return IsResultTold();
}

void FleeingTargetEvent::End() {
  StageObjRetireById(target_);
  StageEvent::End();
}

void FleeingTargetEvent::Update() {
  StageEvent::Update();
  // End has retired the target in this update, so it must not be touched any more.
  if (run == EventRun::Finished) return;
  StageObjSetMarkerMode(target_, state < kEventResult ? MarkerMode::On : MarkerMode::Off);
  BringUp(target_);
}

/// The target passes by. Only for those who have won other events before.
class PassingTargetEvent : public StageEvent {
 public:
  // The cues are kept by reference and have to outlive the event.
  PassingTargetEvent(const PassingCues& cues, float bestTime)
      : StageEvent(cues.start), cues_(cues), bestTime_(bestTime) {}
  void Init() override;

 private:
  bool IsReady() override;
  void Run() override;
  EventGrade Judge() override;

  const PassingCues& cues_;
  const float bestTime_;
  int32_t target_ = kNoTarget;
  bool isThere_ = false;
};

const Constant<float> kPassingBestTime{0x82009920, 240}, kOtherPassingBestTime{0x8200237C, 120};
// This many are not yet enough: with 3 wins Init ends the event, with 4 it may run.
constexpr int kEventsWonBefore = 3;

/// In the stages before this one.
int EventsWon() {
  // The last step reached is the present stage. Reversed, it comes first and is dropped: of 5
  // steps reached, the first 4 are counted.
  const auto earlier = StageRecGetStageFlags().Reached() | std::views::reverse | std::views::drop(1);
  return int(std::ranges::count_if(earlier, [](const auto& step) { return step.flags & kStageStepEventWon; }));
}

void PassingTargetEvent::Init() {
  usesSecondBanner = true;
  if (!Task8ProgressGateOpen() && EventsWon() <= kEventsWonBefore) state = kEventEnds;
}

bool PassingTargetEvent::IsReady() {
  // When the stage ends before a target has come, true lets the event go on to Run, where Judge
  // finds no target and gives a grade. Otherwise it would wait on.
  if (!StageObjCollectIds({&target_, 1})) return StageRecResultActive();
  PlayCueList(cues_.found);
  return true;
}

EventGrade PassingTargetEvent::Judge() {
  // While the target is there nothing is decided. Once it is gone, the work value tells whether
  // that was a win or an escape.
  if (isThere_) return EventGrade::None;
  return StageGetWorkU16() ? GradeByTime(*this, bestTime_) : EventGrade::Lost;
}

void PassingTargetEvent::Run() {
  // Looked up anew in each update and before Decide, because Judge relies on isThere_.
  isThere_ = StageObjCollectIds({&target_, 1});
  if (isThere_) {
    StageObjSetMarkerMode(target_, MarkerMode::On);
    BringUp(target_);
  }
  Decide(cues_);
}

}  // namespace

UniquePtr<Task8Slot> Task8Set2Register() { return UniquePtr<Task8Slot>{MemNew<FleeingTargetEvent>()}; }
// This set and the next share a class and differ in their cues and in the time for the best grade,
// 240 here and 120 there.
UniquePtr<Task8Slot> Task8Set3Register() {
  return UniquePtr<Task8Slot>{MemNew<PassingTargetEvent>(*passingCues, kPassingBestTime)};
}
UniquePtr<Task8Slot> Task8Set4Register() {
  return UniquePtr<Task8Slot>{MemNew<PassingTargetEvent>(*otherPassingCues, kOtherPassingBestTime)};
}

}  // namespace title
