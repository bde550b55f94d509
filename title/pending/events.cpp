/*
 * Starting an event has no effect, and the queries about slots, flags and progress answer false. A
 * slot still keeps the last grade given to SetResult.
 */
#include "title/gametasks/event_slots.h"

namespace title {

void Task8Create(uint32_t) {}
void Task8StartEvent(int32_t, float) {}
bool Task8AnySlotActive() { return false; }
bool Task8AnySlotStateOver9() { return false; }
bool Task8StageEventFlag(int32_t) { return false; }
bool Task8ProgressGateOpen() { return false; }

bool Task8Slot::PlayCueList(const Task8CueEntry*) { return false; }
void Task8Slot::SetResult(EventGrade result) { grade = result; }

void Task8Set6TimerDraw(Task8EvBlock&) {}

}  // namespace title
