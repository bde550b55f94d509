// Events of one stage. They run until somebody judges them, and end when their result has been shown.
#pragma once

#include "title/game/events/event_slots.h"

namespace title {

class StageEvent : public Task8Slot {
 public:
  void Update() override;

 protected:
  explicit StageEvent(const Task8CueEntry* beginning) : beginning_(beginning) {}

  /// Whether its targets are there.
  virtual bool IsReady() { return true; }
  /// An update from then on.
  virtual void Run() = 0;
  /// How it has ended. None: it goes on.
  virtual EventGrade Judge() = 0;
  /// An update while the result is shown. True at its end.
  virtual bool IsResultOver() { return SpriteAnimIsFinished(banner); }
  virtual void End();

  /// False while it goes on.
  template <class Cues>
  bool Decide(const Cues& cues) {
    const EventGrade result = IsJudgedByPartner() ? GetPartners().grade : Judge();
    if (result == EventGrade::None) return false;
    SetResult(result);
    const Task8CueEntry* const lists[] = {nullptr, cues.lost, cues.won, cues.best};
    PlayCueList(lists[int(result)]);
    state = kEventResult;
    return true;
  }

 private:
  bool Begins();

  const Task8CueEntry* const beginning_;
};

}  // namespace title
