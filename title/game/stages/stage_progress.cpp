// The task that leads through the stages of a game.
#include "title/game/stages/stage_progress.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/player_flight.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/menus/pause_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_select.h"
#include "title/game/stages/stage_sequence.h"
#include "title/game/stages/stage_sound.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

// The scenes for the different aircraft have consecutive numbers, so the choice is added to the
// first.
void PrepareScene(SceneNumber first) { ScenePrepare(first + PlayerGetAircraftChoice()); }
SceneNumber ArrivalScene() { return GameStateTestFlag23() && PlayerGetIndex() ? kSecondArrivalScene : kArrivalScene; }
void StartScene(SceneNumber first) { Task39Start(first + PlayerGetAircraftChoice()); }

/// The scene takes place around the player.
void PlaceScene() {
  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, PlayerGetPosition());
  // Takes over the player's heading only. The scene stays level however he pitches or banks.
  MatrixApplyRotateY(matrix, PlayerGetAttitude().y);
  Task39SetBaseMatrix(matrix);
}

// Each phase is over when its function returns true.

bool PlayOpening(StageRecord& record) {
  enum { kNew, kTakesOff, kArrives };
  // A stage that was chosen from the menu has no opening scenes; its banner opens at once.
  if (ModeScreenGetKind() == kStageSelect) {
    record.banner = StageRecord::Banner::Open;
    return true;
  }
  if (record.phaseStep == kNew) {
    StartScene(kTakeOffScene);
    record.phaseStep = kTakesOff;
  }
  if (record.phaseStep == kTakesOff) {
    if (Task39GetTarget()) return false;
    // The bank for the opening is given back when the take-off is over, before the arrival begins.
    StageRecBankRelease();
    record.banner = StageRecord::Banner::Open;
    if (GameStateTestFlag22()) return true;  // the partner is there already
    StartScene(ArrivalScene());
    // Starts the opening messages. Update handles the cues after the phase, so the first can be
    // posted in this same update.
    record.openingCue = 1;
    record.phaseStep = kArrives;
  }
  // Repeated in each update, because the player moves on while the scene plays around him.
  PlaceScene();
  return !Task39GetTarget();
}

bool PlayEndSequence(StageRecord& record) {
  enum { kNew, kPlays };
  if (record.phaseStep == kNew) {
    const bool isLast = record.stage == kFinalStage || record.stage == kOtherFinalStage;
    StartScene(kEndScene);
    Task47KindStart(isLast ? kLastChartElement : kChartElement);
    // The middle stage and the two last ones each give an award; the check for the last stages
    // picks which.
    if (ModeIs7Kind0() && (isLast || record.stage == kMiddleStage)) {
      ProfileSetAwardBit(isLast ? ConsoleAward::LastStages : ConsoleAward::Halfway);
    }
    record.phaseStep = kPlays;
  }
  PlaceScene();
  if (Task39GetTarget()) return false;
  Task4PlayerNotify(PlayerGetIndex(), -1);
  return true;
}

bool PlayClosingRun(StageRecord& record) {
  if (record.phaseStep == 0) StartScene(kClosingScene);
  record.phaseStep = 1;
  return !Task39GetTarget();
}

/// Ends the stage at once; its result then leads back to its start.
void GiveUpStage(StageRecord& record) {
  // Play comes here in every update while a retry is wanted. Once the stage is over there is
  // nothing left to clear away, and only the flight and the voices are stopped.
  if (!record.isStageOver) {
    StageSetFlag7();
    StageRemoveAllIfRunning();
    Task22RemoveAll();
    TaskSleep(TaskFindById(TaskId::StageEvents), 0);
  }
  record.isFlying = false;
  SndStopVoices();
}

void Play(StageRecord& record) {
  const bool isSelected = ModeScreenGetKind() == kStageSelect;
  // In a normal game the flight is switched on in each update. In a chosen stage it stays off once
  // there is a result or a retry is wanted, so that the question can be answered.
  if (!isSelected || (record.result == ResultStep::None && !record.wantsRetry)) record.isFlying = true;
  if (isSelected && record.wantsRetry) GiveUpStage(record);
  StageEndStep(record);
  StageRecResultStep(record);
  StageRecHudStep(record);
}

// Runs one phase for one update. EndSequence and ClosingRun both lead back to Play, which carries
// on with the result from there.
void UpdatePhase(StageRecord& record) {
  using enum StagePhase;
  switch (record.phase) {
    case Opening:
      FlowSetTask31Flags(kPartnerIsInStage);
      if (!PlayOpening(record)) return;
      FlowSetTask31Flags(kPartnerMayJoin);
      if (GameStateTestFlag22()) {
        // A player who joins takes over his partner's list of steps, but restarts at the step
        // where he is himself.
        record.steps = PartnerGetProgress().steps;
        record.steps.restart = int8_t(GameStateGetRoute());  // he may have gone on already
      }
      record.phase = Start;
      return;
    case Start:
      if (ModeScreenGetKind() == kStageSelect) PlayerApplyStageParams();
      if (record.phaseStep == 0) {
        PrepareScene(kEndScene);
        PrepareScene(kClosingScene);
      }
      if (StageIntroStep(record)) record.phase = Play;
      // Time begins to count with the flight. The flag is only set here, so a later stop of the
      // flight doesn't end the counting by itself.
      if (record.isFlying) record.countsTime = true;
      return;
    case Play:
      // Needs the qualified name, since `using enum` makes plain Play mean the phase.
      return title::Play(record);
    case EndSequence:
      if (PlayEndSequence(record)) record.phase = Play;
      return;
    case ClosingRun:
      if (PlayClosingRun(record)) record.phase = Play;
      return;
    case Ending:
      return EndingStep(record);
  }
}

void Init(void*) {
  const int32_t step = GameStateGetRoute();
  // The assignment below replaces the whole record. Without this copy the bank's number would be
  // lost and StageRecBankRelease couldn't give it back.
  const int32_t openingBank = stageRecord.openingBank;  // from before the game
  stageRecord = {.phase = FlowGetMode() == kFlowDemo ? StagePhase::Play : StagePhase::Opening,
                 .stage = GameStateGetStage(),
                 .music = GameStateGetAltMusic() ? otherStageMusic.begin() : stageMusic.begin(),
                 .isFirstUpdate = true,
                 .eventStep = kNoStep,
                 .openingBank = openingBank,
                 .lastCue = kNoCue};
  if (GameStateTestFlag22()) stageRecord.branch = PartnerGetProgress().way;
  stageRecord.steps.first = uint8_t(step);
  // The list of steps has a fixed size, and a route beyond its end isn't noted.
  if (step < std::ssize(stageRecord.steps.steps)) {
    stageRecord.steps.steps[step] = {uint8_t(stageRecord.stage), kStageStepEntered};
  }
}

void TellPartner(const StageRecord& record) {
  SharedProgress& progress = PartnerOwnProgress();
  progress.step = GameStateGetRoute();
  progress.way = record.branch;
  progress.steps = record.steps;
  progress.playFrames = record.playFrames;
}

void Update(void*) {
  StageRecord& record = stageRecord;
  // Kept for the comparison at the end, which tells whether the phase has changed in this update.
  const StagePhase phase = record.phase;
  record.hasAdvanced = false;
  UpdatePhase(record);

  StageMusicStep(record);
  if (record.countsTime) {
    ScoreBumpPair52(kCurrentPlayer);
    ++record.playFrames;
  }
  if (FlowTask31AllHave(kPartnerCanPlay)) {
    // Both players keep the longer time: with 5000 frames here and 5030 at the partner's, 5030
    // counts. This comes before TellPartner, so the partner hears the adjusted value.
    record.playFrames = std::max(record.playFrames, PartnerGetProgress().playFrames);
  }
  TellPartner(record);
  StageBannerStep(record);
  StageKindZeroStep(record);
  StageRecUpdateCues(record);

  // Every phase counts its steps from 0. Without this reset, a new phase would skip the start of
  // its scene.
  if (record.phase != phase) record.phaseStep = 0;
  // Both flags hold for one update and are cleared after all steps have seen them.
  record.isFirstUpdate = record.isHeldUp = false;
}

void Draw(void*) {
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  const StageRecord& record = stageRecord;
  // The intro and the ending share this sprite, so it is drawn in their phases only.
  if (record.phase == StagePhase::Start || record.phase == StagePhase::Ending) SpriteAnimDraw(record.sprite);
  if (record.phase == StagePhase::Play && record.choice.isOpen) {
    for (const WayChoice::Element& element : record.choice.elements) SpriteAnimDraw(element.sprite);
  }
  SpriteAnimDraw(record.bannerSprite);
}

void Destroy(void*) {
  StageRecBankRelease();
  // Gives back the banks that the ending holds. Has to come before the record is cleared, which
  // empties the list.
  std::ranges::for_each(stageRecord.endingBanks, ResourceBankUnref);
  SndMusicStop(0);
  SndMusicSetVolume(1);
  for (const ResultDisplayKind kind : {kResultElement, kChartElement, kLastChartElement, kEndingElement})
    Task47KindStop(kind);
  stageRecord = {};
  StageEndPromptClose();
}

}  // namespace

// What is asked of the partner depends on how far he is. With the player at step 4, a partner at 5
// needs only kPartnerCanPlay, one at 4 needs the announcement itself, and for one at 3 no flag is
// asked.
bool StagePartnerHas(uint32_t announcement) {
  const int32_t step = GameStateGetRoute(), partners = PartnerGetProgress().step;
  return FlowTask31AllHave(partners > step ? kPartnerCanPlay : partners == step ? announcement : 0);
}

void StageRecPrepareOpening() {
  PrepareScene(kTakeOffScene);
  PrepareScene(ArrivalScene());
}

void StageRecTaskCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::StageRecord, 0, TaskClass::Course);
  TaskSetCallbacks(task, {Init, Update, Destroy, Draw});
  TaskSetRunFlags(task, runMode);
}

void StageRecRestartStep() {
  StageSteps& steps = stageRecord.steps;
  const int32_t current = GameStateGetRoute();
  // A chosen step without a stage falls back to step 0.
  const int32_t chosen = StageSelectGetStage(), step = StageTableGet(chosen) != kNoStage ? chosen : 0;
  // Going back to an earlier step clears what is remembered of the current stage and marks its
  // step as merely entered. This must happen before the route is changed below, while the current
  // stage can still be looked up.
  if (step < current) {
    StageObjStateClearFor(GameStateGetStage());
    steps.steps[current].flags = kStageStepEntered;
  }
  // For step 3 the route becomes 2, and for step 0 it becomes -1.
  GameStateSetRoute(step - 1);  // the result goes on from there
  steps.restart = int8_t(step);
  steps.steps[steps.first].flags = kStageStepEntered;
  stageRecord.eventStep = kNoStep;
  stageRecord.nextRow = &stageTable[step];
  // The way chosen in the menu is limited to 0 to 2.
  stageRecord.branch = std::clamp(StageSelectGetRoute(), 0, 2);
  stageRecord.result = ResultStep::CallsStage;
  stageRecord.isFlying = false;
  StageObjStateClearNow(false);

  TaskRestart(TaskFindById(TaskId::Weapons));
  TaskRestart(TaskFindByTag(TaskTag("PLCT")));
  TaskRestart(TaskFindById(TaskId::Scores));
  // GiveUpStage puts this task to sleep, so it is woken before it is restarted.
  TaskWake(TaskFindById(TaskId::StageEvents));
  TaskRestart(TaskFindById(TaskId::StageEvents));
  PadScreenOpen();
  SndStopVoices();
}

void StageRecHandleDialogResult() {
  // No question was asked in this case, so waiting for an answer would never end.
  if (GameIsMode5Or13()) {
    stageRecord.branch = 0;
    stageRecord.result = ResultStep::CallsStage;
    return;
  }
  switch (StageEndPromptGetResult()) {
    case StageEndAnswer::Again:
      return StageRecRestartStep();
    case StageEndAnswer::OtherStage:
      return GameStateRequestStep(kStepReload);
    case StageEndAnswer::Leave:
      return GameStateSetFlag21();
    case StageEndAnswer::None:
      // Without an answer the flight stays stopped, and the next call asks again.
      stageRecord.isFlying = false;
  }
}

}  // namespace title
