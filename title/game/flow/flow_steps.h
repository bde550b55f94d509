// The steps of a game, as the flow controller runs them.
#pragma once

#include "title/game/session/game_state_record.h"

namespace title {

struct FlowStepCalls {
  FlowStep step;
  const char* name;
  void (*enter)() = [] {};
  void (*update)() = [] {};  ///< in each pass after the one that enters
  void (*leave)() = [] {};
};

extern const FlowStepCalls kNewGameStep, kSelectStep, kShutOutStep, kReloadStep, kExitStep;
extern const FlowStepCalls kStageLoadStep, kGameStartStep, kPlayStep, kEndingStep, kStageEndStep;
extern const FlowStepCalls kContinueStep, kGameOverStep, kNameEntryStep, kRankingStep, kWaitStep;

/// For steps that wait for one thing only.
template <FlowStep next>
void GoOnWhenDone() {
  if (gameState.doneCount > 0) GameStateRequestStep(next);
}

}  // namespace title
