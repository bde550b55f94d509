// How far the player is in the stages of a game.
#pragma once

#include <algorithm>
#include <span>

#include "title/engine/core/guest.h"

namespace title {

/// What has happened in a stage, and to its event.
enum StageStepFlag : uint8_t {
  kStageStepEntered = 0x1,
  kStageStepEnded = 0x2,
  kStageStepEventBegun = 0x10,
  kStageStepEventWon = 0x20,
  kStageStepEventWonBest = 0x40,
  kStageStepEventOver = 0x80,
};

/// The stages of the game, in the order of play.
struct StageSteps {
  struct Step {
    u8 stage;
    u8 flags;  ///< StageStepFlag bits
  };
  u8 first;    ///< the step that the game started with
  s8 restart;  ///< the step that is played again after a restart
  Step steps[32];

  /// Those up to `restart`.
  std::span<const Step> Reached() const { return {steps, size_t(std::clamp<int>(restart + 1, 0, std::size(steps)))}; }
};
static_assert(sizeof(StageSteps) == 66);

const StageSteps& StageRecGetStageFlags();

constexpr int32_t kNoStep = -1;
/// An event begins. Returns the step that it belongs to, which is marked.
int32_t StageRecMarkReached();
// Each marks a step; kNoStep: the one whose event was reached last, or the current one.
void StageRecMarkCleared(int32_t step = kNoStep);
/// The event was won.
void StageRecSetStepFlag20(bool isBest, int32_t step = kNoStep);

/// Whether a scene opens the stage.
bool StageRecInOpening();
/// Whether the player can act.
bool StageRecInPlay();
/// Whether the ending has begun to play.
bool StageRecGetFlag28();
/// Whether the time of play is counted.
bool StageRecGetFlag29();
/// The frames of play that were counted.
int32_t StageRecGetPlayCount();
/// The way that the player has chosen, 0 to 2.
int32_t StageRecGetBranch();
/// Whether the next stage has begun in this update.
bool StageRecStepAdvanced();
/// Whether the stage is over and its result is shown.
bool StageRecResultActive();
/// The result waits in this update: an event goes on.
void StageRecSetFlag22();
/// Plays the stage again.
void StageRecRequestRetry();

void StageRecClear();
/// Task 46, which leads through the stages.
void StageRecTaskCreate(uint32_t runMode);

/// The ending that was reached, 0 to 2.
int32_t StageRecGetWord48();
/// While the next stage takes the place of the last one.
bool StageRecGetFlag23();
/// How far it has done so, 0 to 1.
float StageRecResultTimer();
/// Whether an end sequence comes between the two.
bool StageRecResultHasEndSequence();

/// Reads the scenes ahead with which a game opens.
void StageRecPrepareOpening();
/// The bank with which a game opens.
void StageRecBankAcquire();
bool StageRecBankLoading();
void StageRecBankRelease();

}  // namespace title
