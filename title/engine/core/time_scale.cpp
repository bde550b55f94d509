/*
 * Holds back a newly set rate until its task updates, so that the tasks after it in a pass share
 * one rate.
 */
#include "title/engine/core/time_scale.h"

#include "title/engine/core/task_manager.h"

namespace title {
namespace {

float rate, requestedRate;

void TimeScaleInit(void*) { rate = requestedRate = 1; }
void TimeScaleUpdate(void*) { rate = requestedRate; }

}  // namespace

float TimeScaleGet() { return rate; }
void TimeScaleSet(float newRate) { requestedRate = newRate; }

void TimeScaleCreateTask() {
  TaskRecord* task = TaskCreateById(TaskId::TimeScale, 0, TaskClass::Control);
  TaskSetCallbacks(task, {.init = TimeScaleInit, .update = TimeScaleUpdate});
  // Otherwise a pause would delay new rates until its end.
  TaskSetRunsInPause(task, true);
}

}  // namespace title
