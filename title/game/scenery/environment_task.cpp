/*
 * Creates a task that tells the environment, at each update, which mode and stage it is to show.
 * The active scenery set takes precedence over the stage of the game state. The presets are
 * completed before the task exists, so no update comes ahead of them.
 */
#include "title/game/scenery/environment_task.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/presets.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr int32_t kNoSet = -1;

void Task55Update(void*) {
  const int32_t set = StageObjGetActiveSetId();
  EnvironmentPlace place{
      .mode = FlowGetMode(), .stage = set == kNoSet ? GameStateGetStage() : set, .hasSet = set != kNoSet};
  // Only in play, and with this flag set, is a second stage passed along with the timer for the
  // change.
  if (place.mode == kFlowPlay && StageRecGetFlag23()) {
    place.next = {GameStateGetStageSecondary(), StageRecResultTimer(), !StageRecResultHasEndSequence()};
  }
  EnvironmentUpdate(place);
}

}  // namespace

void Task55Create() {
  EnvironmentPresetsComplete();
  TaskSetCallbacks(TaskCreateById(TaskId::Environment, 0, TaskClass::Surroundings), {.update = Task55Update});
}

}  // namespace title
