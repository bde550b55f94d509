/*
 * Runs a stage by counting frames: a course task ends it through the game state once it has been
 * played long enough. Nothing else moves it on, as requests to retry or restart are ignored and
 * the flags keep their defaults. Message cues neither play nor become current.
 */
#include "title/stagestate/stage_progress.h"
#include "title/gametasks/message_cues.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"

namespace title {

const StageSteps& StageRecGetStageFlags() {
  static const StageSteps steps{};
  return steps;
}
void StageRecMarkReached() {}
void StageRecMarkCleared() {}
void StageRecSetStepFlag20(bool) {}

bool StageRecInOpening() { return false; }
bool StageRecInPlay() { return GameStateGetStep() == kStepPlay; }
// Follows the play step, while flag 23 stays false.
bool StageRecGetFlag29() { return StageRecInPlay(); }
int32_t StageRecGetPlayCount() { return 0; }
int32_t StageRecGetBranch() { return 0; }
bool StageRecStepAdvanced() { return false; }
bool StageRecResultActive() { return false; }
bool StageRecResultHasEndSequence() { return false; }
void StageRecSetFlag22() {}
void StageRecRequestRetry() {}
bool StageRecGetFlag23() { return false; }
float StageRecResultTimer() { return 0; }

void StageRecRestartStep() {}
void StageRecHandleDialogResult() {}

void StageRecClear() {}
int32_t StageRecGetWord48() { return 0; }
void StageRecBankAcquire() {}
bool StageRecBankLoading() { return false; }
void StageRecBankRelease() {}

/// A stage that ends after ten minutes of play.
void StageRecTaskCreate(uint32_t) {
  static int32_t frames;
  // The counter is static because the update callback captures nothing; clearing it here gives
  // each new stage its full length.
  frames = 0;
  TaskSetCallbacks(TaskCreateById(TaskId::StageRecord, 0, TaskClass::Course), {.update = +[](void*) {
                     constexpr int32_t kLength = 10 * 60 * 60;
                     // The step is tested first, so frames outside play don't count. At 60 frames
                     // a second the length is 36,000 frames; the counter runs on after that, but
                     // == matches only once.
                     if (GameStateGetStep() == kStepPlay && ++frames == kLength) GameStateSetFlag30Value();
                     GameStateCountIfRequested(kStepEnding);
                     GameStateCountIfRequested(kStepStageEnd);
                   }});
}

void MsgCueTaskCreate(uint32_t) {}
bool MsgCuePlay(int32_t) { return false; }
bool MsgCuePickOf(std::initializer_list<int32_t>) { return false; }
void MsgCuePlayTimed(int32_t, int32_t) {}
void MsgCueCancel() {}
void MsgCueSetWindowShown(bool) {}
void MsgCueSetTextSound(bool) {}
void MsgCueSetOffset(float, float) {}
int32_t MsgCueGetCurrent() { return kNoCue; }
bool MsgCueIsPlaying(int32_t) { return false; }

}  // namespace title
