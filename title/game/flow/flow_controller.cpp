/*
 * Leads a game from step to step as a task. A step asks for the next through
 * gameState.requestedStep, and the following update leaves the old step and enters the new one.
 * The table kSteps supplies the calls for each step, and kNoStep stands in for a number that is
 * not in it.
 */
#include "title/game/flow/flow_controller.h"

#include <algorithm>
#include <iterator>

#include "runtime/app/log.h"
#include "title/engine/core/task_manager.h"
#include "title/game/flow/flow_steps.h"
#include "title/game/saves/play_stats.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

const FlowStepCalls kNoStep{kStepNone, "none"};
const FlowStepCalls* const kSteps[] = {&kNoStep,        &kNewGameStep,   &kReloadStep,    &kShutOutStep,
                                       &kSelectStep,    &kStageLoadStep, &kGameStartStep, &kPlayStep,
                                       &kEndingStep,    &kContinueStep,  &kGameOverStep,  &kStageEndStep,
                                       &kNameEntryStep, &kRankingStep,   &kWaitStep,      &kExitStep};

const FlowStepCalls& CurrentStep() {
  const auto step = std::ranges::find(kSteps, gameState.step, &FlowStepCalls::step);
  return step == std::end(kSteps) ? kNoStep : **step;
}

void EnterRequestedStep() {
  // The order matters: CurrentStep looks up gameState.step, so leave has to run before the change
  // and enter after it.
  CurrentStep().leave();
  gameState.step = gameState.requestedStep;
  gameState.phase = gameState.doneCount = 0;
  rex::Log("title").debug("Game step {}: {}", +gameState.step, CurrentStep().name);
  CurrentStep().enter();
}

/// Notes who takes part in a game for two.
void FlowCheckParticipants() {
  if (!GameStateTestFlag23()) return;
  if (!GameStateCheckTask31Any()) PlayStatsSetRunFlagA();
  if (FlowTask31AllHave(kPartnerHasJoined)) gameState.wasJoined = true;
}

void FlowTaskInit(void*) {
  GameStateReset();
  FlowClearTask31Flags(~0u);
  PlayStatsBeginRun();
}

void FlowTaskUpdate(void*) {
  // Entering takes up a whole update, so the first update call of a step comes one later.
  if (gameState.requestedStep == gameState.step) {
    CurrentStep().update();
  } else {
    EnterRequestedStep();
  }
  // Asked for in each update, so a player who leaves overrides whatever the step has just
  // requested. Once kStepExit is reached, the request equals the step and nothing is entered
  // again.
  if (gameState.isLeft) GameStateRequestStep(kStepExit);
  FlowCheckParticipants();
}

}  // namespace

void FlowTaskCreate() {
  TaskRecord* task = TaskCreateById(TaskId::Flow, 0, TaskClass::Control);
  TaskSetCallbacks(task, {FlowTaskInit, FlowTaskUpdate, +[](void*) { GameStateReset(); }, nullptr});
  // Lets a game be left while it is paused.
  TaskSetRunsInPause(task, true);
}
bool FlowTaskIsAlive() { return TaskIsAliveById(TaskId::Flow); }

}  // namespace title
