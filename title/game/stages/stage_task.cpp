/*
 * The stage's work lives in one optional: Init fills it, Update runs it, and Destroy empties it.
 * Other code gets it through StageTaskGetWork, which gives null while there is none. New entries
 * get an id made from the script's counters, and by it they are found and retired later.
 */
#include "title/game/stages/stage_task.h"

#include <algorithm>
#include <optional>

#include "title/engine/core/task_manager.h"
#include "title/engine/world/player_flight.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/partner_damage.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/session/partner_session.h"
#include "title/game/weapons/blasts.h"

namespace title {
namespace {

std::optional<StageTaskWork> stageWork;

void Init(void*) {
  // The work is value-initialized, so that plain numbers, flags and pointers start at zero. Only
  // what needs another value is set below.
  StageTaskWork& work = stageWork.emplace();
  work.progress = PlayerGetProgress();
  work.travel = PlayerGetTravel();
  work.sideDrift.factor = 1;
  StageScriptRestart(work);
}

void Update(void*) {
  StageTaskWork& work = *stageWork;
  StageTrackPlayer(work);
  StageScriptStep(work);
  StageActivationPass(work);
  StageMsgSequencer(work);
  for (StageWorldEntry& entry : work.entries) StageEntryUpdate(entry);
  StageEndOfFrame(work);
}

void Destroy(void*) {
  // A question that is still open gets false for an answer. This reads the work, so it has to come
  // before the reset.
  if (stageWork->damageQueries.isAsking) FlowSetTask31Answer(false);
  StageRemoveAll(*stageWork);
  stageWork.reset();
}

void Draw(void*) {
  if (stageWork) StageTaskDraw(*stageWork);
}

}  // namespace

void StageTaskCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::Stage, 0, TaskClass::Stage);
  TaskSetCallbacks(task, {Init, Update, Destroy, Draw});
  TaskSetRunFlags(task, runMode);
  SkwvCreate();
}

StageTaskWork* StageTaskGetWork() { return stageWork ? &*stageWork : nullptr; }

StageWorldEntry* StageWorldAddEntry(StageTaskWork& work) {
  if (work.entries.size() == kStageEntryLimit) return nullptr;
  StageWorldEntry& entry = work.entries.emplace_back();
  entry.flags = kEntryLive;
  // Child 1, stage 2, command 3 and placement 4 give 0x01020304. The mask 0x7F keeps the sign bit
  // clear, since a negative id stands for no entry in StageObjRetireById.
  entry.id = (work.childNumber & 0x7F) << 24 | (work.stage & 0xFF) << 16 | (work.commandNumber & 0xFF) << 8 |
             (work.placementNumber & 0xFF);
  entry.light = kNoLight;
  return &entry;
}

StageWorldEntry* StageWorldFind(int32_t id) {
  if (!stageWork) return nullptr;
  // New entries are added at the back, so searching from there finds the newest when ids repeat.
  const auto found = std::find_if(stageWork->entries.rbegin(), stageWork->entries.rend(),
                                  [id](const StageWorldEntry& entry) { return entry.id == id; });
  return found != stageWork->entries.rend() ? &*found : nullptr;
}

void StageRemoveAll(StageTaskWork& work) { std::ranges::for_each(work.entries, StageEntryRetire); }
void StageRemoveAllIfRunning() {
  if (stageWork) StageRemoveAll(*stageWork);
}

bool StageObjRetireById(int32_t id) {
  StageWorldEntry* const entry = id >= 0 ? StageWorldFind(id) : nullptr;
  if (entry) StageEntryRetire(*entry);
  return entry;
}

}  // namespace title
