/*
 * Leads an event of one stage through its states, one Update at a time. Waiting, starting and the
 * first Run can all happen in the same update, because those cases fall through. A derived class
 * leaves kEventRuns by calling Decide in its Run, and End then finishes the event.
 */
#include "title/game/events/stage_event.h"

#include "title/engine/world/player_flight.h"
#include "title/game/session/stage_record.h"

namespace title {

bool StageEvent::Begins() {
  if (Task8StageEventFlag()) {
    state = kEventEnds;
    return false;
  }
  if (StageRecResultActive()) {  // the next stage has its own
    run = EventRun::Finished;
    return false;
  }
  // Joining the partner's event is tried first, and when it succeeds the player's own progress
  // doesn't matter.
  if (!JoinPartner() && PlayerGetProgress() < start) return false;
  step = StageRecMarkReached();
  PlayCueList(beginning_);
  return true;
}

void StageEvent::Update() {
  switch (state) {
    case kEventNew:
      state = kEventWaits;
      break;
    case kEventWaits:
      if (!Begins()) break;
      state = kEventStarts;
      [[fallthrough]];
    case kEventStarts:
      if (!IsReady()) break;
      state = kEventRuns;
      [[fallthrough]];
    case kEventRuns:
      Run();
      break;
    case kEventResult:
      if (IsResultOver()) state = kEventEnds;
      break;
    case kEventEnds:
      End();
  }
}

void StageEvent::End() {
  StageRecMarkCleared(step);
  run = EventRun::Finished;
}

}  // namespace title
