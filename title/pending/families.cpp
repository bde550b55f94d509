/*
 * Answers for several families of tasks: points are zero vectors, files are never busy and kinds
 * count as done at once. The record board is the one task made here; it counts its updates,
 * reports its step to the game state and then ends itself.
 */
#include "title/families/record_board.h"
#include "title/families/stage_points.h"
#include "title/families/task45.h"
#include "title/families/task47.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"

namespace title {

Vec3 StagePointGet(int) { return {}; }
Vec3 StagePointGetFor(int, int) { return {}; }
void Task45Create() {}
void Task45FilesLoad() {}
bool Task45FilesBusy() { return false; }
void Task45FilesRelease() {}
void Task47Create(uint32_t) {}

void BrmvCreateTask(uint32_t) {}
void Task47KindStart(Task47Kind) {}
void Task47KindStop(Task47Kind) {}

/// A board that is shown for a second.
void Task50Create(int32_t) {
  TaskSetCallbacks(TaskCreateById(TaskId::RecordBoard, 0, TaskClass::Game), {.update = +[](void*) {
                     // Static, so the count outlives the task. A board that runs to its end leaves
                     // a multiple of 60, such as 60 or 120, and the next one again gets 60
                     // updates.
                     static int32_t frames;
                     if (++frames % 60 != 0) return;
                     GameStateCountIfRequested(kStepRanking);
                     TaskKillCurrent();
                   }});
}

bool Task47KindIsDone(Task47Kind) { return true; }

}  // namespace title
