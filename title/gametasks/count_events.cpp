// Events in which as many targets as possible have to be destroyed until the stage ends.
#include <algorithm>

#include "title/core/random.h"
#include "title/gametasks/event_cues.h"
#include "title/sound/sound.h"
#include "title/stage/stage_work.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_record.h"

namespace title {
namespace {

constexpr uint32_t kSoundCounted = 0x100F3;
constexpr int32_t kPursuedKind = 8;  ///< belongs to another event
constexpr int kTargetLimit = 13;

// Shared by both events: Count turns the stage's tally into a total for the whole event,
// MarkTargets sets the markers, and Decide ends the counting with a result.
class CountEvent : public Task8Slot {
 public:
  explicit CountEvent(int32_t goal) : goal_(goal) {}
  void Draw() override { Task8CountDraw(*this, panelFade_, total_, goal_); }

 protected:
  /// Of those that were destroyed in the stage. The number starts again with the next stage, the total doesn't.
  void Count(int32_t destroyed) {
    // If the tally goes 4, 6, 0, 1, the total goes 4, 6, 6, 7: a drop to 0 adds nothing but
    // becomes the new base.
    hasRisen_ = destroyed > last_;
    if (hasRisen_) total_ += destroyed - last_;
    last_ = destroyed;
  }
  template <class Mark>
  void MarkTargets(Mark mark) {
    // The array's size limits how many targets get a marker in one frame.
    int32_t ids[kTargetLimit];
    const int32_t count = StageObjCollectIds(ids);
    for (const int32_t id : std::span(ids, size_t(count))) {
      if (StageObjGetKind(id) != kPursuedKind) StageObjSetMarkerMode(id, mark(id));
    }
  }
  void Decide(EventGrade result, const Task8CueEntry* list) {
    // Leaves kEventRuns, so the result is decided once.
    state = kEventResult;
    PlayCueList(list);
    SetResult(result);
  }

  const int32_t goal_;
  int32_t total_ = 0;
  // Holds for one frame, as Count sets it anew in each update.
  bool hasRisen_ = false;

 private:
  int32_t last_ = 0;
  float panelFade_ = 0;
};

class PlainCountEvent : public CountEvent {
 public:
  PlainCountEvent() : CountEvent(10) {}
  void Update() override;

 private:
  static constexpr int32_t kBest = 13, kSome = 3, kMany = 8;

  void Run();
  void Cheer(bool& hasCheered, const Task8CueEntry* list) {
    // std::exchange returns the old value, so each list is played the first time only.
    if (!std::exchange(hasCheered, true)) PlayCueList(list);
  }

  bool hasSome_ = false, hasMany_ = false;
};

void PlainCountEvent::Run() {
  if (hasRisen_) SndPlay(kSoundCounted);
  MarkTargets([](int32_t) { return MarkerMode::On; });
  // The higher mark is tested first: a jump from 2 to 8 within one frame skips the lower cheer for
  // good, since the total doesn't fall.
  if (total_ >= kMany) {
    Cheer(hasMany_, countCues->many);
  } else if (total_ >= kSome) {
    Cheer(hasSome_, countCues->some);
  }
  // Reaching the goal doesn't end the event. When the flag comes, 9 is lost, 10 to 12 is won and
  // 13 is the best result.
  if (!StageRecGetFlag23()) return;
  if (total_ < goal_) return Decide(EventGrade::Lost, countCues->lost);
  if (total_ < kBest) return Decide(EventGrade::Won, countCues->won);
  Decide(EventGrade::WonBest, countCues->best);
}

void PlainCountEvent::Update() {
  // Comes before the states, so what was destroyed in the stage while the event still waited
  // counts too.
  Count(StageGetWorkU16At496());
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      break;
    case kEventWaits:
      if (!WaitForStart()) break;
      PlayCueList(countCues->start);
      state = kEventRuns;
      // The first run happens in the same frame as the start.
      [[fallthrough]];
    case kEventRuns:
      Run();
      break;
    case kEventResult:
      if (SpriteAnimIsFinished(banner)) state = kEventEnds;
      break;
    case kEventEnds:
      Finish();
  }
}

/// Some of the targets have partners, which had better live.
class SortedCountEvent : public CountEvent {
 public:
  SortedCountEvent() : CountEvent(8) {}
  void Update() override;

 private:
  static constexpr int32_t kBest = 11, kManyWrongOnes = 3;

  void Run();
  void Hint();

  bool hasBegun_ = false, hasCheered_ = false, hasWarned_ = false;
};

void SortedCountEvent::Hint() {
  // Half of the goal of 8 is 4. One hint is given per frame; if both are due, the warning follows
  // in the next one.
  if (!hasCheered_ && total_ >= goal_ / 2) {
    hasCheered_ = true;
    PlayCueList(sortedCountCues->half[RandIntRange(0, 1)]);
  } else if (!hasWarned_ && StageGetWorkU16At506() >= kManyWrongOnes) {
    hasWarned_ = true;
    PlayCueList(sortedCountCues->wrongOnes);
  }
}

void SortedCountEvent::Run() {
  // The other way round from the plain event's markers: entries in the state Target lose theirs,
  // the rest get one.
  MarkTargets(
      [](int32_t id) { return StageObjGetMarkState(id) == TargetState::Target ? MarkerMode::Off : MarkerMode::On; });
  if (hasRisen_) SndPlay(kSoundCounted);
  if (!StageRecResultActive()) return Hint();
  if (total_ < goal_) return Decide(EventGrade::Lost, sortedCountCues->lost);
  // The best result needs 11 and not a single wrong one; 11 with one wrong is merely won. Wrong
  // ones don't turn a win into a loss.
  if (total_ >= kBest && !StageGetWorkU16At506()) return Decide(EventGrade::WonBest, sortedCountCues->best);
  Decide(EventGrade::Won, sortedCountCues->won);
}

void SortedCountEvent::Update() {
  Count(StageGetWorkU16At508());
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      return;
    case kEventWaits:
      if (!WaitForStart()) return;
      hasBegun_ = true;
      PlayCueList(sortedCountCues->start);
      state = kEventRuns;
      [[fallthrough]];
    case kEventRuns:
      return Run();
    case kEventResult:
      // Waits for the messages as well as the banner, so that the last one isn't cut off by the
      // end.
      if (!SpriteAnimIsFinished(banner) || CuePlaying()) return;
      state = kEventEnds;
      [[fallthrough]];
    case kEventEnds:
      // An event that ends before it has started doesn't mark the stage as cleared.
      if (hasBegun_) StageRecMarkCleared();
      run = EventRun::Finished;
  }
}

}  // namespace

UniquePtr<Task8Slot> Task8Set7Register() { return UniquePtr<Task8Slot>{MemNew<PlainCountEvent>()}; }
UniquePtr<Task8Slot> Task8Set8Register() { return UniquePtr<Task8Slot>{MemNew<SortedCountEvent>()}; }

}  // namespace title
