/*
 * Keeps a record board task alive by counting updates, and lets other code look it up or end it by
 * its id.
 */
#include "title/families/record_board.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"

namespace title {

/// A board that is shown for a second.
void Task50Create(int32_t) {
  TaskSetCallbacks(TaskCreateById(TaskId::RecordBoard, 0, TaskClass::Game), {.update = +[](void*) {
                     static int32_t frames;
                     // Passes on every sixtieth update, then reports to kStepRanking before the
                     // task ends itself.
                     if (++frames % 60 != 0) return;
                     GameStateCountIfRequested(kStepRanking);
                     TaskKillCurrent();
                   }});
}
bool Task50IsAlive() { return TaskIsAliveById(TaskId::RecordBoard); }
void Task50Kill() { TaskKill(TaskFindById(TaskId::RecordBoard)); }

}  // namespace title
