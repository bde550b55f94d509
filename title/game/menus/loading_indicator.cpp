/*
 * Runs an indicator as a tagged task: the wrappers pass the task's init, update and draw calls on
 * to it, and killing finds the task by the tag it was created with.
 */
#include "title/game/menus/loading_indicator.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/widgets/indicator.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("LDIC");

void LdicInit(Indicator* indicator) {
  IndicatorInit(*indicator);
  IndicatorSetOn(*indicator, true);
}
void LdicUpdate(Indicator* indicator) { IndicatorUpdate(*indicator); }
void LdicDraw(Indicator* indicator) { IndicatorDraw(*indicator); }

}  // namespace

void LdicCreateTask() { TaskCreateTagged<Indicator>(kTag, TaskClass::Game, {LdicInit, LdicUpdate, nullptr, LdicDraw}); }
void LdicKillTask() { TaskKill(TaskFindByTag(kTag)); }

}  // namespace title
