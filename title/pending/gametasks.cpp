/*
 * MsgCuePlay turns down each cue and the current one stays kNoCue, while the task creators return
 * without making a task.
 */
#include "title/gametasks/event_slots.h"
#include "title/gametasks/message_cues.h"
#include "title/gametasks/param_task.h"
#include "title/gametasks/shots.h"

namespace title {

bool MsgCuePlay(int32_t) { return false; }

void Task22Create(uint32_t) {}
uint32_t Task22GetKindWord52(int32_t) { return 0; }
void MsgCueTaskCreate(uint32_t) {}
void Task8Create(uint32_t) {}
void ParamTaskCreate(uint32_t) {}

// Takes the first cue of the list, which must not be empty because its begin is dereferenced.
bool MsgCuePickOf(std::initializer_list<int32_t> cues) { return MsgCuePlay(*cues.begin()); }
int32_t MsgCueGetCurrent() { return kNoCue; }
bool Task8AnySlotActive() { return false; }

}  // namespace title
