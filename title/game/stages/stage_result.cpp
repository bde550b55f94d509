// What leads from the end of a stage to the next one.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/random.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/route_choice.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

constexpr float kChangeTime = 1;              ///< seconds
// The count is compared before it grows: with 5, the first five updates in agreement answer no and
// the sixth lets both go on.
constexpr int32_t kFramesUntilNextStage = 5;  ///< once both players are ready for it

// The flags by which a way is still to be found. They are dropped once the player has chosen, or
// FindWay would ask again.
constexpr uint32_t kFindsWay = kBranchIsChosen | kBranchByFourIcons | kBranchByFiveIcons | kBranchIsRandom;

// Settles the way. isMade makes CallsStage wait until WayIsAgreed, and keeps FindWay from going
// back to the first way.
void Choose(StageRecord& record, int32_t branch) {
  record.branch = branch;
  record.choice.isMade = true;
  FlowSetTask31Flags(kPartnerHasChosenWay);
}

// Runs once per update until it changes the result step. In a chosen single stage it never does:
// there the answer to the retry question decides what follows.
void FindWay(StageRecord& record) {
  if (ModeScreenGetKind() == kStageSelect) {
    record.rowFlags &= ~(kRowEndSequence | kRowClosingRun);
    if (!record.wantsRetry) return StageRecHandleDialogResult();
    record.wantsRetry = false;
    return StageRecRestartStep();
  }
  if (record.rowFlags & kBranchIsChosen) {
    // The chart is shown first; until it is done the step stays at FindsWay and comes back here.
    if (record.chart != StageRecord::Chart::Done) return;
    WayChoiceOpen(record.choice);
    record.result = ResultStep::AwaitsChoice;
    return;
  }
  if (record.rowFlags & kBranchByFourIcons) {
    // The comparison itself is the branch: 3 icons give 0, 4 give 1.
    Choose(record, GameStateGetLevel() >= 4);
  } else if (record.rowFlags & kBranchByFiveIcons) {
    Choose(record, GameStateGetLevel() >= 5);
  } else if (record.rowFlags & kBranchIsRandom) {
    Choose(record, RandIntRange(0, 1));
  } else if (!(record.rowFlags & kBranchStays) && !record.choice.isMade) {
    // The branch still holds the way taken after an earlier stage. A way that the player has just
    // chosen gets here too, with its flags dropped, but isMade protects it.
    record.branch = 0;
  }
  record.result = ResultStep::CallsStage;
}

/// A way that leads nowhere is like the first one.
int32_t NextStage(const StageRecord& record) {
  // With the stages 12, none and 14, branch 1 leads to 12 and branch 2 to 14. The first place
  // therefore has to hold a stage.
  const int32_t stage = record.nextRow->stages[record.branch];
  return stage != kNoStage ? stage : +record.nextRow->stages[0];
}

void ChangeScene(StageRecord& record) {
  record.isChangingStage = true;
  // The cap makes change exactly 1 in the end, which the comparison below relies on.
  record.change = std::min(record.change + kChangeTime / float(FrameScale(kChangeTime)), 1.f);
  if (record.change == 1 && StageObjGetStatusByte()) record.result = ResultStep::PlaysScene;
}

// Makes the called stage the current one. It is the last step of the result, and leaves the record
// as a stage in play needs it.
void Advance(StageRecord& record) {
  // Reads the key of the row, which has to happen before nextRow is cleared. rowFlags would not
  // do, as PlayScene has already dropped these two flags from it.
  StageObjSetTransitionControl(false, record.nextRow->key & (kRowEndSequence | kRowClosingRun));
  record.nextRow = nullptr;
  record.rowFlags = 0;
  record.stage = GameStateGetStageSecondary();

  const int32_t step = GameStateGetRoute() + 1;
  GameStateSetRoute(step);
  GameStateSetStage(record.stage);
  GameStateSetStageRow(StageTableFind(record.stage));
  // The route step is also the place in the list of stages played, so the entry has to use the
  // raised number.
  record.steps.steps[step] = {uint8_t(record.stage), kStageStepEntered};

  record.hasEndSequence = record.isChangingStage = record.isStageOver = record.hasEndedStage = false;
  // The stage script starts over when it sees that the stage has advanced, even if the next stage
  // has the same number.
  record.hasAdvanced = record.countsTime = true;
  record.stageCue = record.framesAgreed = 0;
  record.banner = StageRecord::Banner::Open;
  record.result = ResultStep::None;
  ScoreResetStage(kCurrentPlayer);
  StageSelectUnlock(step, record.branch);

  FlowSetTask31Flags(kPartnerIsInStage);
  FlowClearTask31Flags(kPartnerCanGoOn | kPartnerShowsResult | kPartnerEndedStage);
}

/// Both players go on at the same time.
bool CanPartnerGoOn(StageRecord& record) {
  // Announced before anything is asked of the partner: if each side waited for the other first,
  // neither would go on.
  FlowSetTask31Flags(kPartnerCanGoOn);
  if (!GameStateCheckTask31Gate() || !FlowTask31AllHave(kPartnerShowsResult)) return true;
  return StagePartnerHas(kPartnerCanGoOn) && record.framesAgreed++ >= kFramesUntilNextStage;
}

/// If a scene comes between the stages, the phase changes, and comes back here.
void PlayScene(StageRecord& record) {
  // Starts at most one scene per call, the end sequence before the closing run. Each flag is
  // dropped before the phase changes, so the same scene does not start again when the phase comes
  // back.
  if (record.chart != StageRecord::Chart::Done) return;
  if (record.rowFlags & kRowEndSequence) {
    record.rowFlags &= ~kRowEndSequence;
    record.phase = StagePhase::EndSequence;
  } else if (record.rowFlags & kRowClosingRun) {
    record.rowFlags &= ~kRowClosingRun;
    record.phase = StagePhase::ClosingRun;
  } else if (CanPartnerGoOn(record)) {
    Advance(record);
  }
}

}  // namespace

// Moves the result on by one step per update in most cases. The result step stays as it is while
// something is awaited, so the caller simply calls again in the next update.
void StageRecResultStep(StageRecord& record) {
  record.stage = GameStateGetStage();
  if (!record.nextRow) return;
  switch (record.result) {
    case ResultStep::None:
      return;
    case ResultStep::Begins:
      ScoreChainEnd();
      // A copy, from which flags are struck off as they are dealt with. The key in the row stays
      // whole, and Advance reads it again.
      record.rowFlags = record.nextRow->key;
      record.hasEndSequence = record.rowFlags & kRowEndSequence;
      record.choice.isMade = record.choice.isOpen = false;
      FlowClearTask31Flags(kPartnerHasChosenWay);
      StageObjSetTransitionControl(true, false);
      record.chart = StageRecord::Chart::Open;
      if (ModeScreenGetKind() == kStageSelect) StageEndPromptClearResult();
      record.change = 0;
      record.result = ResultStep::HidesScene;
      return;
    case ResultStep::HidesScene:
      if (!StageObjValueIsDefault() || record.isHeldUp) return;
      record.result = ResultStep::FindsWay;
      return;
    case ResultStep::FindsWay:
      return FindWay(record);
    case ResultStep::AwaitsChoice:
      if (!record.choice.isMade) return;
      // With these flags gone, FindWay falls through to its end, keeps the chosen branch and goes
      // on to CallsStage.
      record.rowFlags &= ~(kFindsWay | kBranchStays);
      record.result = ResultStep::FindsWay;
      return;
    case ResultStep::CallsStage:
      // Only a way that was decided by choice, icons or chance needs agreement; a fixed one is
      // taken at once.
      if (record.choice.isMade && !WayIsAgreed(record)) return;
      GameStateSetStageSecondary(NextStage(record));
      StageObjQueueNextSet(GameStateGetStageSecondary(), false);
      // The change begins in the same update. Later updates enter at ChangesScene, so the stage is
      // called and queued once.
      record.result = ResultStep::ChangesScene;
      [[fallthrough]];
    case ResultStep::ChangesScene:
      ChangeScene(record);
      if (record.result != ResultStep::PlaysScene) return;
      [[fallthrough]];
    case ResultStep::PlaysScene:
      return PlayScene(record);
  }
}

}  // namespace title
