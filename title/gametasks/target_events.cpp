// Events with one target: it has to be destroyed before it is gone.
#include <algorithm>

#include "title/core/random.h"
#include "title/gametasks/event_cues.h"
#include "title/player/player.h"
#include "title/screens/awards.h"
#include "title/stage/stage_work.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_record.h"

namespace title {
namespace {

constexpr int32_t kNoTarget = -1;

/// The fastest get the best grade.
EventGrade GradeByTime(const Task8Slot& event, float limit) {
  // The limit itself still counts as best: with 600, a clock of 600 gives WonBest and 601 gives
  // Won.
  return event.clock > limit ? EventGrade::Won : EventGrade::WonBest;
}

/// The target flies ahead on its path, and escapes at its end.
class FleeingTargetEvent : public Task8Slot {
 public:
  void Init() override { usesSecondBanner = true; }
  void Update() override;

 private:
  void Follow();
  void Warn(float way);
  void Decide(EventGrade result, const Task8CueEntry* list) {
    state = kEventResult;
    SetResult(result);
    PlayCueList(list);
  }

  int32_t target_ = kNoTarget;
  // Each lets its part of Warn happen once per event.
  bool hasWarned_ = false, hasCalled_ = false;
};

// Frames on its path.
const Constant<float> kFleeingBestTime{0x82001D08, 600};
const Constant<float> kFallingBehind{0x8201A6A4, 500}, kNearlyGone{0x8201A6A8, 900}, kGone{0x820266E4, 1400};
const Constant<float> kLongWay{0x8201A6A0, 3000};
constexpr int kFleeingAward = 15;

void FleeingTargetEvent::Warn(float way) {
  if (way >= kNearlyGone && !hasWarned_) {
    PlayCueList(fleeingCues->warning);
    hasWarned_ = true;
  }
  if (way < kFallingBehind || hasCalled_) return;
  // Distance is judged once, in the first update with way at 500 or more. Flying ahead lowers z,
  // so a player at -1000 and a target at -4200 are 3200 apart, and one of two lists plays.
  // hasCalled_ is set even if the player is close or the target has no place, so falling behind
  // later stays without a message.
  const std::optional<Vec3> place = StageObjGetPosition(target_);
  if (place && PlayerGetPosition().z - place->z >= kLongWay) PlayCueList(fleeingCues->behind[RandIntRange(0, 1)]);
  hasCalled_ = true;
}

void FleeingTargetEvent::Follow() {
  StageObjCollectIds({&target_, 1});
  const float way = StageObjGetMotionTime(target_);
  // Asked before the escape, so a target destroyed in the update in which way reaches 1400 is
  // still a win.
  if (StageGetWorkU16()) {
    const EventGrade result = GradeByTime(*this, kFleeingBestTime);
    Decide(result, result == EventGrade::WonBest ? fleeingCues->best : fleeingCues->won);
    // Granted for both winning grades, and once, because Decide has already left kEventRuns.
    AwardGrant(kFleeingAward);
  } else if (way >= kGone || StageRecResultActive()) {
    Decide(EventGrade::Lost, fleeingCues->lost);
  } else {
    Warn(way);
  }
}

void FleeingTargetEvent::Update() {
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      break;
    case kEventWaits:
      if (!WaitForStart()) break;
      PlayCueList(fleeingCues->start);
      state = kEventRuns;
      [[fallthrough]];
    case kEventRuns:
      Follow();
      break;
    case kEventResult:
      // Repeated in each update while the banner or the cues last, not just on entering the state.
      if (grade == EventGrade::Lost) {
        StageObjSetTargetable(target_, false);
      } else {
        StageObjMarkGone({&target_, 1});
      }
      if (!CuePlaying() && SpriteAnimIsFinished(banner)) state = kEventEnds;
      break;
    case kEventEnds:
      StageObjRetireById(target_);
      // Returns so that the marker call below isn't made for the target just retired.
      return Finish();
  }
  // Relies on the order of the state values: those before kEventResult show the marker, which is
  // therefore on while the event still waits to start.
  StageObjSetMarkerMode(target_, state < kEventResult ? MarkerMode::On : MarkerMode::Off);
}

/// The target passes by. Only for those who have won other events before.
class PassingTargetEvent : public Task8Slot {
 public:
  PassingTargetEvent(const PassingCues& cues, float bestTime) : cues_(cues), bestTime_(bestTime) {}
  void Init() override;
  void Update() override;

 private:
  void Judge();

  // Held by reference, so the cues must outlive the event.
  const PassingCues& cues_;
  const float bestTime_;
  int32_t target_ = kNoTarget;
};

const Constant<float> kPassingBestTime{0x82009920, 240}, kOtherPassingBestTime{0x8200237C, 120};
constexpr int kEventsWonBefore = 3;

// Counts the steps before restart, without that one itself: a restart of 5 covers steps 0 to 4.
// The clamp turns a negative restart into no steps and keeps a large one inside the array.
int EventsWon() {
  const StageSteps& stages = StageRecGetStageFlags();
  const int count = std::clamp<int>(stages.restart, 0, std::size(stages.steps));
  return int(std::count_if(stages.steps, stages.steps + count,
                           [](const auto& step) { return (step.flags & kStageStepEvent) != 0; }));
}

void PassingTargetEvent::Init() {
  usesSecondBanner = true;
  // Three events won aren't enough, four are, unless the gate is open. Starting in kEventEnds
  // makes the first update finish the event without cues or a result.
  if (!Task8ProgressGateOpen() && EventsWon() <= kEventsWonBefore) state = kEventEnds;
}

/// Once no target is left.
void PassingTargetEvent::Judge() {
  // The grade depends on StageGetWorkU16: 0 means that the target went away undestroyed, whatever
  // the clock says.
  const EventGrade result = StageGetWorkU16() ? GradeByTime(*this, bestTime_) : EventGrade::Lost;
  SetResult(result);
  PlayCueList(result == EventGrade::WonBest ? cues_.best : result == EventGrade::Won ? cues_.won : cues_.lost);
  state = kEventResult;
}

void PassingTargetEvent::Update() {
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      break;
    case kEventWaits:
      if (!WaitForStart()) break;
      PlayCueList(cues_.start);
      state = kEventStarts;
      [[fallthrough]];
    case kEventStarts:
      // The start cue can come before the target does, so the event stays here until one is found.
      // A stage result that arrives first goes to Judge, which keeps the event from waiting
      // forever.
      if (StageObjCollectIds({&target_, 1})) {
        PlayCueList(cues_.found);
        state = kEventRuns;
      } else if (StageRecResultActive()) {
        Judge();
      }
      break;
    case kEventRuns:
      // Collecting again in each update is how the event notices that the target is gone.
      if (StageObjCollectIds({&target_, 1})) {
        StageObjSetMarkerMode(target_, MarkerMode::On);
      } else {
        Judge();
      }
      break;
    case kEventResult:
      if (SpriteAnimIsFinished(banner)) state = kEventEnds;
      break;
    case kEventEnds:
      Finish();
  }
}

}  // namespace

UniquePtr<Task8Slot> Task8Set2Register() { return UniquePtr<Task8Slot>{MemNew<FleeingTargetEvent>()}; }
UniquePtr<Task8Slot> Task8Set3Register() {
  return UniquePtr<Task8Slot>{MemNew<PassingTargetEvent>(*passingCues, kPassingBestTime)};
}
// The same event with its own cues and half the time: a win at clock 200 is best for set 3, but
// plain here.
UniquePtr<Task8Slot> Task8Set4Register() {
  return UniquePtr<Task8Slot>{MemNew<PassingTargetEvent>(*otherPassingCues, kOtherPassingBestTime)};
}

}  // namespace title
