/*
 * Ends a stage after a short time of play, with no result to show. The course task counts frames
 * and tells the game state; the rest of the record stays at its defaults, and the stage task
 * itself isn't created.
 */
#include "title/stagestate/stage_record.h"
#include "title/stagestate/stage_task.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"

namespace title {

const StageSteps& StageRecGetStageFlags() {
  static const StageSteps steps{};
  return steps;
}
bool StageRecResultActive() { return false; }
bool StageRecResultHasEndSequence() { return false; }
bool StageRecGetFlag23() { return false; }
float StageRecResultTimer() { return 0; }

void StageRecClear() {}
int32_t StageRecGetWord48() { return 0; }
void StageRecBankAcquire() {}
bool StageRecBankLoading() { return false; }
void StageRecBankRelease() {}

/// A stage that ends after fifteen seconds of play.
void StageRecTaskCreate(uint32_t) {
  static int32_t frames;
  frames = 0;
  TaskSetCallbacks(TaskCreateById(TaskId::StageRecord, 0, TaskClass::Course), {.update = +[](void*) {
                     // Counts only in the play step, since && stops before the increment
                     // elsewhere. 15 * 60 is 900 frames at 60 a second, and == matches once.
                     if (GameStateGetStep() == kStepPlay && ++frames == 15 * 60) GameStateSetFlag30Value();
                     GameStateCountIfRequested(kStepEnding);
                     GameStateCountIfRequested(kStepStageEnd);
                   }});
}

void StageTaskCreate(uint32_t) {}

}  // namespace title
