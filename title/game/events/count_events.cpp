// Events in which as many targets as possible have to be destroyed until the stage ends.
#include <algorithm>

#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/stage_event.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

// The array of ids in MarkTargets has this size, and it bounds how many are collected.
constexpr int kTargetLimit = 13;

class CountEvent : public StageEvent {
 public:
  void Draw() override { EventCountDraw(*this, panelFade_, total_, goal_); }

 protected:
  CountEvent(const Task8CueEntry* beginning, int32_t goal) : StageEvent(beginning), goal_(goal) {}

  /// Of those that were destroyed in the stage, also by the partner. These numbers start again with the next stage, the
  /// total doesn't.
  void Count(int32_t destroyed) {
    const int32_t before = total_, partners = GetPartners().count;
    // Only rises are added. If the stage's number goes from 3 to 5 and the partner's from 2 to 3,
    // the total grows by 3. When a new stage sets 5 back to 0, the difference of -5 counts as 0,
    // and counting goes on from there.
    total_ += std::max(destroyed - count, 0) + std::max(partners - partnersCount_, 0);
    count = destroyed;
    partnersCount_ = partners;
    hasRisen_ = total_ > before;
  }
  template <class Mark>
  void MarkTargets(Mark mark) {
    int32_t ids[kTargetLimit];
    const int32_t found = StageObjCollectIds(ids);
    for (const int32_t id : std::span(ids, size_t(found))) {
      // Aces keep the marker mode they have; the others get what the caller's function returns for
      // their id.
      if (StageObjGetKind(id) != kAce) StageObjSetMarkerMode(id, mark(id));
    }
  }

  const int32_t goal_;
  int32_t total_ = 0;
  bool hasRisen_ = false;

 private:
  int32_t partnersCount_ = 0;
  float panelFade_ = 0;
};

class PlainCountEvent : public CountEvent {
 public:
  // The goal is fixed when the event is made: 12 if flag 23 of the game state is set, else 10.
  PlainCountEvent() : CountEvent(countCues->start, GameStateTestFlag23() ? 12 : 10) {}
  void Update() override {
    // Counting comes first, as Run and Judge work with total_ and hasRisen_ of this update.
    Count(StageGetWorkU16At496());
    StageEvent::Update();
  }

 private:
  static constexpr int32_t kBest = 13, kSome = 3, kMany = 8;

  void Run() override;
  EventGrade Judge() override;
  void Cheer(bool& hasCheered, const Task8CueEntry* list) {
    // The flag is set whether or not the list begins to play, so each cheer is tried once.
    if (!std::exchange(hasCheered, true)) PlayCueList(list);
  }

  bool hasSome_ = false, hasMany_ = false;
};

EventGrade PlainCountEvent::Judge() {
  if (!StageRecGetFlag23()) return EventGrade::None;
  // With a goal of 10, a total of 9 is lost, 10 to 12 is won and 13 is the best. With a goal of 12
  // only 12 itself gives the plain win.
  return total_ < goal_ ? EventGrade::Lost : total_ < kBest ? EventGrade::Won : EventGrade::WonBest;
}

void PlainCountEvent::Run() {
  if (hasRisen_) SndPlay(kSoundEventCounts);
  MarkTargets([](int32_t) { return MarkerMode::On; });
  // The higher mark is asked first. A total that jumps from 2 to 8 gets only the cheer for many,
  // since it never falls back below 8.
  if (total_ >= kMany) {
    Cheer(hasMany_, countCues->many);
  } else if (total_ >= kSome) {
    Cheer(hasSome_, countCues->some);
  }
  Decide(*countCues);
}

/// The targets are about to destroy others, which had better live.
class SortedCountEvent : public CountEvent {
 public:
  SortedCountEvent() : CountEvent(sortedCountCues->start, GameStateTestFlag23() ? 10 : 8) {}
  void Update() override {
    Count(StageGetWorkU16At508());
    StageEvent::Update();
  }

 private:
  static constexpr int32_t kBest = 11, kManyWrongOnes = 3;

  void Run() override;
  EventGrade Judge() override;
  bool IsResultOver() override { return IsResultTold(); }
  void Hint();

  bool hasCheered_ = false, hasWarned_ = false;
};

EventGrade SortedCountEvent::Judge() {
  if (!StageRecResultActive()) return EventGrade::None;
  if (total_ < goal_) return EventGrade::Lost;
  // The best grade needs 11 and not a single wrong one; with any of those, 11 or more is still a
  // win.
  return total_ >= kBest && !StageGetWorkU16At506() ? EventGrade::WonBest : EventGrade::Won;
}

void SortedCountEvent::Hint() {
  // Half of the goal is 4 of 8, or 5 of 10. The cheer goes before the warning, and at most one of
  // them is begun in an update.
  if (!hasCheered_ && total_ >= goal_ / 2) {
    hasCheered_ = true;
    PlayCueList(sortedCountCues->half[RandIntRange(0, 1)]);
  } else if (!hasWarned_ && StageGetWorkU16At506() >= kManyWrongOnes) {
    hasWarned_ = true;
    PlayCueList(sortedCountCues->wrongOnes);
  }
}

void SortedCountEvent::Run() {
  MarkTargets(
      [](int32_t id) { return StageObjGetMarkState(id) == TargetState::Target ? MarkerMode::Off : MarkerMode::On; });
  if (hasRisen_) SndPlay(kSoundEventCounts);
  // Hints are given only while Decide reports no decision, so they don't compete with what is said
  // about the result.
  if (!Decide(*sortedCountCues)) Hint();
}

}  // namespace

UniquePtr<Task8Slot> Task8Set7Register() { return UniquePtr<Task8Slot>{MemNew<PlainCountEvent>()}; }
UniquePtr<Task8Slot> Task8Set8Register() { return UniquePtr<Task8Slot>{MemNew<SortedCountEvent>()}; }

}  // namespace title
