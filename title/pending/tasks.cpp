/*
 * Replaces the selection by a wait: a task counts 60 frames, reports the select step to the game
 * state and ends itself.
 */
#include "title/tasks/game_state.h"
#include "title/tasks/select_screen.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/title_show.h"

namespace title {

void Task15Show(int32_t, int32_t) {}
bool Task15IsIdle() { return true; }

/// A selection that takes a second.
void SelectScreenCreate() {
  TaskSetCallbacks(TaskCreateTagged(TaskTag("MSEL"), 0, 6), {.update = +[](void*) {
                     static int32_t frames;
                     // Needs no reset: the task ends at a multiple of 60, so the next one counts
                     // from 61 to 120.
                     if (++frames % 60 != 0) return;
                     GameStateCountIfRequested(kStepSelect);
                     TaskKillCurrent();
                   }});
}

}  // namespace title
