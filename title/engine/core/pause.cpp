/*
 * Collects pause requests from the keyboard and from PauseRequest, and applies them together when
 * the pause task updates. Between those moments the state stands still, except that
 * PauseStateClear resets it at once.
 */
#include "title/engine/core/pause.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/input/keyboard.h"

namespace title {
namespace {

constexpr int kToggleKey = 'p', kStepKey = '[';

enum class PauseState { Running, Paused, Stepping };

PauseState state = PauseState::Running;
bool isAllowed = false;

/// What was asked for since the last frame.
struct {
  bool pause, resume, step;
} requests;

void Post(PauseCommand command) {
  const bool isRunning = state == PauseState::Running;
  // Toggle is resolved against the state at the time of the request, so two in one frame both ask
  // for the same.
  requests.pause |= command == PauseCommand::Pause || (command == PauseCommand::Toggle && isRunning);
  requests.resume |= command == PauseCommand::Resume || (command == PauseCommand::Toggle && !isRunning);
  requests.step |= command == PauseCommand::Step;
}

void ReadKeys() {
  if (KeyWasPressed(kToggleKey)) {
    Post(PauseCommand::Toggle);
  } else if (KeyWasPressed(kStepKey)) {
    Post(PauseCommand::Step);
  }
}

void PauseApplyRequests() {
  // A running game heeds only a pause; a held one prefers a resume to a step.
  if (state == PauseState::Running) {
    if (requests.pause) state = PauseState::Paused;
  } else if (requests.resume) {
    state = PauseState::Running;
  } else {
    // Without a new step request, a stepping game pauses again after its one frame.
    state = requests.step ? PauseState::Stepping : PauseState::Paused;
  }
  requests = {};
}

void PauseTaskUpdate(void*) {
  ReadKeys();
  PauseApplyRequests();
}

}  // namespace

void PauseTaskCreate() {
  TaskRecord* const task = TaskCreateById(TaskId::Pause, 0, TaskClass::Pause);
  TaskSetCallbacks(task, {.update = PauseTaskUpdate});
  // Otherwise the pause would hold this task too, and no request could end it.
  TaskSetRunsInPause(task, true);
}

bool PauseIsActive() { return state == PauseState::Paused; }

void PauseStateAllow() { isAllowed = true; }
void PauseStateClear() {
  state = PauseState::Running;
  isAllowed = false;
  requests = {};
}

bool PauseRequest(PauseCommand command) {
  if (!isAllowed) return false;
  Post(command);
  return true;
}

}  // namespace title
