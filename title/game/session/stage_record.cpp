/*
 * Keeps the one record of how far a game has come through its stages, and answers from its fields.
 * An event is marked in two stages: StageRecMarkReached finds its step and stores it in the
 * record, and the marks for its end or its victory fall back on that step when the caller names
 * none. The opening bank is also remembered here by number, with 0 for none, so acquiring, polling
 * and releasing agree on which bank is held.
 */
#include "title/game/session/stage_record.h"

#include "title/engine/models/resource_bank.h"
#include "title/game/awards/awards.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_progress.h"

namespace title {

StageRecord stageRecord;

namespace {

constexpr int kOpeningBank = 31, kOtherOpeningBank = 41;
constexpr int32_t kAircraftWithOther = 2;

// Steps outside the array are ignored. Bits are added and none is removed, so marking a step twice
// changes nothing.
void Mark(int32_t step, uint8_t flags) {
  if (step >= 0 && step < std::ssize(stageRecord.steps.steps)) stageRecord.steps.steps[step].flags |= flags;
}
// An explicit step comes first, then the step of the event reached last, then the current one.
int32_t EventStep(int32_t step) {
  if (step != kNoStep) return step;
  return stageRecord.eventStep != kNoStep ? stageRecord.eventStep : GameStateGetRoute();
}

}  // namespace

void StageRecClear() { stageRecord = {}; }

const StageSteps& StageRecGetStageFlags() { return stageRecord.steps; }
int32_t StageRecMarkReached() {
  int32_t step = GameStateGetRoute();
  if (GameStateTestFlag22() && step > 0 && step < std::ssize(stageRecord.steps.steps)) {
    // The partner's event that was going on when the player came.
    const uint8_t before = stageRecord.steps.steps[step - 1].flags;
    // An event that has begun but isn't over belongs to the step before. At step 3, flags 0x11 in
    // step 2 give 2; flags 0x91 leave 3.
    if (before & kStageStepEventBegun && !(before & kStageStepEventOver)) --step;
  }
  stageRecord.eventStep = step;
  Mark(stageRecord.eventStep, kStageStepEventBegun);
  AwardCounterInc9();
  return step;
}
void StageRecMarkCleared(int32_t step) { Mark(EventStep(step), kStageStepEventOver); }
void StageRecSetStepFlag20(bool isBest, int32_t step) {
  // A victory doesn't set the bit for the event's end; StageRecMarkCleared does that.
  Mark(EventStep(step), kStageStepEventWon | (isBest ? kStageStepEventWonBest : 0));
}

bool StageRecInOpening() { return stageRecord.phase == StagePhase::Opening; }
bool StageRecInPlay() { return stageRecord.phase == StagePhase::Play && stageRecord.isFlying; }
bool StageRecGetFlag28() { return stageRecord.hasEnded; }
bool StageRecGetFlag29() { return stageRecord.countsTime; }
int32_t StageRecGetPlayCount() { return stageRecord.playFrames; }
int32_t StageRecGetBranch() { return stageRecord.branch; }
bool StageRecStepAdvanced() { return stageRecord.hasAdvanced; }
bool StageRecResultActive() { return stageRecord.result != ResultStep::None; }
bool StageRecResultHasEndSequence() { return StageRecResultActive() && stageRecord.hasEndSequence; }
bool StageRecGetFlag23() { return stageRecord.isChangingStage; }
float StageRecResultTimer() { return stageRecord.change; }
int32_t StageRecGetWord48() { return stageRecord.ending; }
void StageRecSetFlag22() { stageRecord.isHeldUp = true; }
void StageRecRequestRetry() { stageRecord.wantsRetry = true; }

void StageRecBankAcquire() {
  // Gives back a bank that is still held, so a second call doesn't leave a reference behind.
  StageRecBankRelease();
  // The number is stored because the aircraft choice may be another one by the time the bank is
  // released.
  stageRecord.openingBank = PlayerGetAircraftChoice() == kAircraftWithOther ? kOtherOpeningBank : kOpeningBank;
  ResourceBankAcquire(stageRecord.openingBank);
}
bool StageRecBankLoading() { return stageRecord.openingBank && ResourceBankNotReady(stageRecord.openingBank); }
void StageRecBankRelease() {
  if (stageRecord.openingBank) ResourceBankUnref(stageRecord.openingBank);
  stageRecord.openingBank = 0;
}

}  // namespace title
