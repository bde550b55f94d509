// What leads from the end of a stage to the next one.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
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

constexpr int32_t kNotOpen = -1;
constexpr float kChangeTime = 1;                                                   // seconds
const Constant<float> kChoiceTime{0x82001998, 6}, kShortestChoice{0x82001994, 5};  // seconds left

constexpr uint32_t kFindsWay = kBranchIsChosen | kBranchByFourIcons | kBranchByFiveIcons | kBranchIsRandom;

void Choose(StageRecord& record, int32_t branch) {
  record.branch = branch;
  record.hasChosen = true;
}

void FindWay(StageRecord& record) {
  if (ModeScreenGetKind() == kStageSelect) {
    record.rowFlags &= ~(kRowEndSequence | kRowClosingRun);
    if (!record.wantsRetry) return StageRecHandleDialogResult();
    record.wantsRetry = false;
    return StageRecRestartStep();
  }
  if (record.rowFlags & kBranchIsChosen) {
    if (record.chart != StageRecord::Chart::Done) return;
    record.isChoosing = true;
    record.hasChosen = record.isWayFinal = false;
    record.choiceFrames = kNotOpen;
    record.result = ResultStep::AwaitsChoice;
    return;
  }
  if (record.rowFlags & kBranchByFourIcons) {
    Choose(record, GameStateGetLevel() >= 4);
  } else if (record.rowFlags & kBranchByFiveIcons) {
    Choose(record, GameStateGetLevel() >= 5);
  } else if (record.rowFlags & kBranchIsRandom) {
    Choose(record, RandIntRange(0, 1));
  } else if (!(record.rowFlags & kBranchStays) && !record.hasChosen) {
    record.branch = 0;
  }
  record.result = ResultStep::CallsStage;
}

/// A way that leads nowhere is like the first one.
int32_t NextStage(const StageRecord& record) {
  const int32_t stage = record.nextRow->stages[record.branch];
  return stage != kNoStage ? stage : +record.nextRow->stages[0];
}

void ChangeScene(StageRecord& record) {
  record.isChangingStage = true;
  record.change = std::min(record.change + kChangeTime / float(FrameScale(kChangeTime)), 1.f);
  if (record.change == 1 && StageObjGetStatusByte()) record.result = ResultStep::PlaysScene;
}

void Advance(StageRecord& record) {
  StageObjSetTransitionControl(false, record.nextRow->key & (kRowEndSequence | kRowClosingRun));
  record.nextRow = nullptr;
  record.rowFlags = 0;
  record.stage = GameStateGetStageSecondary();

  const int32_t step = GameStateGetRoute() + 1;
  GameStateSetRoute(step);
  GameStateSetStage(record.stage);
  GameStateSetStageRow(StageTableFind(record.stage));
  record.steps.steps[step] = {uint8_t(record.stage), kStageStepEntered};

  record.hasEndSequence = record.isChangingStage = record.isStageOver = record.hasEndedStage = false;
  record.hasAdvanced = record.countsTime = true;
  record.stageCue = 0;
  record.banner = StageRecord::Banner::Open;
  record.result = ResultStep::None;
  ScoreResetStage(kCurrentPlayer);
  StageSelectUnlock(step, record.branch);

  PartnerOwnProgress().step = step;
  FlowSetTask31Flags(kPartnerIsInStage);
  FlowClearTask31Flags(kPartnerCanGoOn | kPartnerShowsResult | kPartnerEndedStage);
}

/// Both players go on at the same time.
bool CanPartnerGoOn() {
  FlowSetTask31Flags(kPartnerCanGoOn);
  return !GameStateCheckTask31Gate() || !FlowTask31AllHave(kPartnerShowsResult) || FlowTask31AllHave(kPartnerCanGoOn);
}

/// If a scene comes between the stages, the phase changes, and comes back here.
void PlayScene(StageRecord& record) {
  if (record.chart != StageRecord::Chart::Done) return;
  if (record.rowFlags & kRowEndSequence) {
    record.rowFlags &= ~kRowEndSequence;
    record.phase = StagePhase::EndSequence;
  } else if (record.rowFlags & kRowClosingRun) {
    record.rowFlags &= ~kRowClosingRun;
    record.phase = StagePhase::ClosingRun;
  } else if (CanPartnerGoOn()) {
    Advance(record);
  }
}

void OpenChoice(StageRecord& record) {
  record.choiceFrames = FrameScale(kChoiceTime);
  record.chosenWay = 0;
  record.previousWay = -1;
  record.isWayDecided = record.isWayFinal = false;
  ChoiceDisplaySetup(record);
  SndPlay(kSoundRouteOpens);
}

void ReadChoice(StageRecord& record) {
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  if (!record.choosesWay) return;
  if (PadFindButton(kPadLeft) >= 0) record.chosenWay = 0;
  if (PadFindButton(kPadRight) >= 0) record.chosenWay = 1;
  if (PadFindDecide() >= 0) record.isWayDecided = true;
  if (record.chosenWay != record.previousWay) SndPlay(kSoundRouteNext);
  if (record.choiceFrames >= 60 && record.choiceFrames % 60 == 0) SndPlay(kSoundRouteTick);
}

void UpdateChoice(StageRecord& record) {
  if (record.choiceFrames > 0) --record.choiceFrames;
  ReadChoice(record);
  const int32_t firstWay = record.nextRow->stages[2] != kNoStage ? record.branch : 0;
  const bool isShared = FlowTask31AllHave(kPartnerCanPlay);
  const bool isPartners = isShared && FlowTask31AllHave(kPartnerHasChosenWay);
  if (isPartners) record.chosenWay = std::clamp(PartnerGetProgress().way - firstWay, 0, 1);
  const bool isDecided = isPartners || (record.isWayDecided && record.choiceFrames < FrameScale(kShortestChoice));
  const bool isTimeOver = record.choiceFrames <= 0 && (record.choosesWay || !isShared);
  if (!isDecided && !isTimeOver) return;
  SndPlay(isDecided ? kSoundRouteChosen : kSoundRouteTimeOver);
  record.isWayFinal = true;
  record.branch = std::min(record.chosenWay + firstWay, 2);
  PartnerOwnProgress().way = record.branch;
  FlowSetTask31Flags(kPartnerHasChosenWay);
}

/// Both go the same way.
bool HasAgreedOnWay(StageRecord& record) {
  if (!GameStateCheckTask31Gate()) return true;
  if (!FlowTask31AllHave(kPartnerHasChosenWay)) return false;
  if (!PartnerGetSession().isLedHere) record.branch = PartnerGetProgress().way;
  return true;
}

/// Whether the display has closed.
bool UpdateChoiceDisplay(StageRecord& record) {
  enum { kFirstLabel = 2, kTimer = 4, kTitle = 5 };
  for (int i = 0; i < std::ssize(record.choice); ++i) {
    ChoiceElement& element = record.choice[i];
    if (i < kFirstLabel) {
      ChoiceMarkerUpdate(record, i);
    } else if (i < kTimer) {
      ChoiceLabelUpdate(record, i);
    } else if (i == kTimer && record.isWayFinal) {
      SpriteAnimDestroy(element.sprite);
    } else if (i == kTitle && record.isWayFinal && !element.isClosing) {
      SpriteAnimClose(element.sprite);
      element.isClosing = true;
    }
    SpriteAnimUpdate(element.sprite);
  }
  return record.isWayFinal && SpriteAnimIsFinished(record.choice[record.chosenWay].sprite);
}

}  // namespace

void StageRecResultStep(StageRecord& record) {
  record.stage = GameStateGetStage();
  if (!record.nextRow) return;
  switch (record.result) {
    case ResultStep::None:
      return;
    case ResultStep::Begins:
      ScoreChainEnd();
      record.rowFlags = record.nextRow->key;
      record.hasEndSequence = record.rowFlags & kRowEndSequence;
      record.hasChosen = record.isChoosing = false;
      FlowClearTask31Flags(kPartnerHasChosenWay);
      StageObjSetTransitionControl(true, false);
      record.chart = StageRecord::Chart::Open;
      record.change = 0;
      record.result = ResultStep::HidesScene;
      return;
    case ResultStep::HidesScene:
      if (!StageObjValueIsDefault() || record.isHeldUp) return;
      if (ModeScreenGetKind() == kStageSelect) StageEndPromptClearResult();
      record.result = ResultStep::FindsWay;
      return;
    case ResultStep::FindsWay:
      return FindWay(record);
    case ResultStep::AwaitsChoice:
      if (!record.hasChosen) return;
      record.rowFlags &= ~(kFindsWay | kBranchStays);
      record.result = ResultStep::FindsWay;
      return;
    case ResultStep::CallsStage:
      GameStateSetStageSecondary(NextStage(record));
      StageObjQueueNextSet(GameStateGetStageSecondary(), false);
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

void StageRecHudStep(StageRecord& record) {
  if (!record.isChoosing) return;
  if (record.choiceFrames == kNotOpen) OpenChoice(record);
  if (!record.isWayFinal) UpdateChoice(record);
  if (UpdateChoiceDisplay(record) && HasAgreedOnWay(record)) {
    for (ChoiceElement& element : record.choice) SpriteAnimDestroy(element.sprite);
    record.isChoosing = false;
    record.hasChosen = true;
  }
  record.previousWay = record.chosenWay;
}

}  // namespace title
