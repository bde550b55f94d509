// What the task that leads through the stages and its steps share. Everybody else asks stage_record.h.
#pragma once

#include "title/engine/core/containers.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/session/stage_record.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/route_choice.h"

namespace title {

enum class StagePhase { Opening, Start, Play, EndSequence, ClosingRun, Ending = 6 };

/// What leads from the end of a stage to the next one.
enum class ResultStep {
  None,
  Begins,
  HidesScene,    ///< until nothing of it is seen
  FindsWay,      ///< or asks the player what to do
  AwaitsChoice,  ///< of the way
  CallsStage,
  ChangesScene,
  PlaysScene,  ///< if one comes between the stages
};

struct StageRecord {
  StagePhase phase;
  int32_t phaseStep;  ///< within the phase, which starts with 0

  int32_t stage;
  StageSteps steps;
  const StageTableRow* nextRow;  ///< of the route, while the result of a stage is shown; null: there is no result
  ResultStep result;
  int32_t ending;    ///< 0 to 2
  const s32* music;  ///< of each stage; kNoMusic: it keeps that of the stage before

  bool isFirstUpdate;
  bool isFlying;  ///< the player can act
  bool countsTime;
  bool isStageOver;
  bool hasEndedStage;    ///< and waits for the partner to do the same
  int32_t framesAgreed;  ///< for which both players have been ready to go on
  bool isStageOthers;    ///< the partner has ended it
  bool hasAdvanced;      ///< to the next stage, in this update
  bool isChangingStage;  ///< the next stage takes the place of the last one
  bool hasEnded;         ///< the ending has begun to play
  bool wantsRetry;       ///< of the stage
  bool isHeldUp;         ///< in this update: the result waits for an event

  Sprite sprite;  ///< of the start, and of the ending
  int32_t introFrames, endingDelay;
  bool isMusicFading;
  Vector<int> endingBanks;  ///< of models, which the ending holds

  enum class Banner { None, Open, Shown } banner;  ///< the stage's name
  Sprite bannerSprite;
  enum class Chart { None, Open, Shown, Done } chart;  ///< the result of the stage

  uint32_t rowFlags;  ///< what is still to be done of nextRow's key
  bool hasEndSequence;
  int32_t branch;       ///< the way to the next stage: its place in nextRow
  float change;         ///< how far the next stage has taken the place of the last one, 0 to 1
  int32_t eventStep;    ///< whose event was reached last; kNoStep: none
  int32_t playFrames;   ///< that were counted
  int32_t openingBank;  ///< with which the game opens; 0: none

  WayChoice choice;

  int32_t lastCue;               ///< that was said; kNoCue: it was refused
  int32_t openingCue, stageCue;  ///< the places in what is said
};

/// There is one game at a time.
extern StageRecord stageRecord;

/// Whether the partner has announced this of the stage that the player is in. Who is ahead of him has done all there.
bool StagePartnerHas(uint32_t announcement);

// Steps of the task's update while the player flies.

/// Leads from the result of a stage to the next one.
void StageRecResultStep(StageRecord& record);
/// Says what belongs to the stage, where the player has come to.
void StageRecUpdateCues(StageRecord& record);
/// For tests: how many messages belong to a stage.
int32_t StageCueCount(int32_t stage);

/// Plays the stage again, from where it can be taken up.
void StageRecRestartStep();
/// Does what the player has answered to the question whether to play it again.
void StageRecHandleDialogResult();

}  // namespace title
