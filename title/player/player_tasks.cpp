// The tasks of the player: one lets him join and continue, one flies the aircraft, and one keeps its actor.
#include <algorithm>

#include "title/core/credits.h"
#include "title/models/display_object.h"
#include "title/module/weapon_slots.h"
#include "title/online/play_stats.h"
#include "title/pipeline/lights.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/partner.h"
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/screens/info_screen.h"
#include "title/screens/mode_screen.h"
#include "title/sound/sound.h"
#include "title/stagestate/stage_record.h"
#include "title/stagestate/stage_table.h"
#include "title/tasks/frame_timing.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/task_manager.h"
#include "title/tasks/time_scale.h"
#include "title/transform/actor.h"
#include "title/ui2d/sprite_anim.h"

namespace title {
namespace {

// Seconds.
constexpr float kContinueDelay = 0.5f, kContinueTime = 10;
// Compared with whole seconds that are rounded down.
constexpr float kLastChance = 3;  ///< with a tick for each second

constexpr float kStartGauge = 0.5f;
constexpr int kLightOwner = 4;
constexpr uint32_t kAimLayout = 0x20007;
constexpr float kAimLayer = 2;

// Joining takes two stages: START opens the mode screen, and once that is done a credit is taken.
// The credit is tested last, so none is spent while the screen is still open.
void JoinStep(PlayerRecord& player) {
  if (!FlowGetModeFlag() || PlayerIsPlaying()) return;
  if (ModeScreenIsOpen()) {
    if (!ModeScreenTakeDone() || !CreditTake(CreditUse::StartGame)) return;
    player.statusBits = kStatusPlays | kStatusJoined;
    SndPlayWhilePaused(kSoundJoin);
  } else if (GameInputGetPadRecord().pressed & kGameButtonStart) {
    SndPlayWhilePaused(kSoundDecide);
    ModeScreenOpen();
  }
}

int32_t StagePlace() { return StageTableFind(GameStateGetStage()); }

// Replaces all status bits. With kStatusDown gone, ContinueStep returns early from then on, so its
// branch for a declined game runs once.
void EndGame(PlayerRecord& player) {
  player.statusBits = kStatusGameOver;
  GameStateRequestStep(kStepGameOver);
}

// Only notes the decision; ContinueStep ends the game in a later update.
void Decline(PlayerRecord& player) {
  player.continueState = ContinueState::Declined;
  SndPlay(kSoundContinueNo);
}

// Ticks when the whole number of seconds changes. With 60 frames a second, going from 240 to 239
// turns 4 into 3 and ticks; the next ticks come at 179, 119 and 59.
void CountDownToDecision(PlayerRecord& player) {
  const int32_t second = FrameScale(1);
  const int32_t before = player.continueTimer-- / second, left = player.continueTimer / second;
  if (left != before && left <= kLastChance) SndPlay(kSoundTick);
}

// The time is tested before the buttons, so a press in the update that finds the timer at 0 comes
// too late.
void Decide(PlayerRecord& player) {
  if (player.continueTimer <= 0) return Decline(player);
  CountDownToDecision(player);

  constexpr int32_t kYes = 0, kNo = 1;
  const uint32_t pressed = GameInputGetRecord(0).pressed;
  const int32_t before = player.continueCursor;
  // Right is tested before left, so when both are pressed the cursor ends on yes.
  if (PadFindButton(kPadRight) >= 0 || pressed & kGameButtonRight) player.continueCursor = kNo;
  if (PadFindButton(kPadLeft) >= 0 || pressed & kGameButtonLeft) player.continueCursor = kYes;
  if (player.continueCursor != before) SndPlay(kSoundSelectNext);

  // START isn't among these, because it only confirms yes; on no it does nothing.
  const bool decides = PadFindDecide() >= 0 || pressed & (kGameButtonGun | kGameButtonMissile);
  if (player.continueCursor == kNo) {
    if (decides) Decline(player);
  } else if (decides || pressed & kGameButtonStart) {
    // Without a credit the state stays as it is: the countdown goes on, and he can try again until
    // it ends.
    if (CreditTake(CreditUse::Continue)) {
      player.continueState = ContinueState::Taken;
      SndPlay(kSoundContinueYes);
    } else {
      SndPlay(kSoundContinueRefused);
    }
  }
}

// Assigning the status drops kStatusDown, which ends the questions. It has to happen before
// PlayerFlushPlayTime, which passes kStatusJoined on and stops further reports for a player
// without any status.
void Continue(PlayerRecord& player) {
  GameStateRequestStep(kStepPlay);
  PlayerStageSetup(player);
  PlayerInitAimSprite(player);
  player.statusBits = kStatusPlays | kStatusJoined;
  PlayStatsStageEnd(StagePlace());
  PlayerFlushPlayTime(player);
  ScoreBump92(player.index);
}

/// While he is asked whether he continues.
void ContinueStep(PlayerRecord& player) {
  if (!(player.statusBits & kStatusDown)) return;
  // While this is on, the countdown doesn't start and a decision isn't carried out; the states
  // simply wait. A countdown that already runs goes on.
  const bool isHeld = player.flags & kPlayerAutoFlight;
  // Tested before the switch, so the flag takes effect in this same update, but only as long as
  // nothing has been decided.
  if (PlayerGetContinueResult() == 0 && GameStateTestFlag30()) player.continueState = ContinueState::Overridden;
  switch (player.continueState) {
    case ContinueState::Asked:
      PlayStatsStageBegin(StagePlace());
      player.continueDelay = FrameScale(kContinueDelay);
      player.continueState = ContinueState::Waits;
      [[fallthrough]];
    // The delay is counted down below the switch, beginning in the update that sets it. With 60
    // frames a second it is 30, and the 31st update starts the countdown.
    case ContinueState::Waits:
      if (player.continueDelay > 0 || isHeld) break;
      player.continueTimer = FrameScale(kContinueTime);
      player.continueState = ContinueState::Counts;
      [[fallthrough]];
    case ContinueState::Counts:
      Decide(player);
      break;
    case ContinueState::Taken:
      if (!isHeld) Continue(player);
      break;
    case ContinueState::Declined:
      if (isHeld) break;
      EndGame(player);
      FlowSetTask31Flags(kPartnerGameOver);
      PlayStatsStageCount(StagePlace());
      break;
    // The step is checked so that a game which has already left the question isn't sent to the
    // ending.
    case ContinueState::Overridden:
      if (GameStateGetStep() == kStepContinue) GameStateRequestStep(kStepEnding);
      break;
  }
  if (player.continueDelay > 0) --player.continueDelay;
}

/// In whole milliseconds; what is left over counts the next time.
void CountPlayTime(PlayerRecord& player) {
  // The stamp advances by the whole milliseconds only: of 16667 units 16 milliseconds are counted
  // and 667 units stay for the next update. It also advances while he isn't playing, so that this
  // time isn't added once he plays.
  constexpr uint32_t kMillisecond = 1000;
  const uint32_t milliseconds = FrameClockSince(player.clockStamp) / kMillisecond;
  player.clockStamp += milliseconds * kMillisecond;
  if (PlayerIsPlaying()) player.playTime += static_cast<int32_t>(milliseconds);
}

// kStatusJoined is cleared last, so it lasts only for the rest of the update in which one of these
// steps sets it.
void UpdateJoining(void*) {
  PlayerRecord& player = PlayerCurrent();
  ContinueStep(player);
  JoinStep(player);
  CountPlayTime(player);
  player.statusBits &= ~kStatusJoined;
}

void NoteScoreAttack(const PlayerRecord& player) {
  const int index = player.index;
  InfoScreenSetPairEntry(GameStateGetRoute(), StageRecGetBranch(), ScoreRoundedTens(index), ScoreGetWord12(index));
  InfoScreenSetValue({.aircraft = player.aircraftChoice,
                      .variant = player.variantChoice,
                      .score = ScoreRoundedTensPlayer(index),
                      .kills = ScoreGetWord16(index),
                      .longestChain = ScoreGetWord24(index),
                      .frames = StageRecGetPlayCount()});
}

/// Once he has lost his last aircraft.
void DownStep(PlayerRecord& player) {
  // Passes only for a player who plays and is neither down nor out of the game. Each branch below
  // sets one of those two bits, so a loss is handled once.
  constexpr uint32_t kStatus = kStatusPlays | kStatusDown | kStatusGameOver;
  if (player.stock > 0 || (player.statusBits & kStatus) != kStatusPlays) return;
  // This flag comes before the mode: the question is overridden from the start, and no step is
  // requested here.
  if (GameStateTestFlag30()) {
    player.statusBits |= kStatusDown;
    player.continueState = ContinueState::Overridden;
  } else if (ModeScreenGetKind() == kScoreAttack) {
    EndGame(player);
    NoteScoreAttack(player);
  } else if (!OptModeIsTwo(CreditUse::Continue)) {
    EndGame(player);
  } else {
    player.statusBits |= kStatusDown;
    player.continueState = ContinueState::Asked;
    GameStateRequestStep(kStepContinue);
  }
}

// There are two records, so the partner's number is 1 minus that of the current player.
PlayerRecord& Partner() { return playerRecords[1 - PlayerCurrent().index]; }

void ResetPartnerDisplay(PlayerRecord& partner) {
  partner.sessionStatus = partner.sessionStatusPrev = kPartnerAway;
  for (HudElement& element : partner.partnerElements) {
    SpriteAnimCreate(element.sprite);
    element.state = 0;
    element.opacity = 1;
    element.drawLevel = 1;
  }
}

// Does nothing without a current player. The partner's display is reset even when there is no
// partner yet, since he may join during the flight.
void StartFlight(void*) {
  if (!PlayerCurrent().statusBits) return;
  ResetPartnerDisplay(Partner());
  for (PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerSetUp(player);
  }
}

// The same steps serve the player and his partner; only the local one passes his place on to the
// game state, after the steps that may have changed it.
void FrameStep(PlayerRecord& player) {
  PlayerControlGate(player);
  PlayerAreaParamsUpdate(player);
  PlayerThrottleUpdate(player);
  PlayerModeUpdate(player);
  PlayerMoveStep(player);
  PlayerAimUpdate(player);
  PlayerHitUpdate(player);
  PlayerHitTimersUpdate(player);
  PlayerSoundUpdate(player);
  // Comes after the steps above, so being hidden wins over a kPlayerShown that one of them has
  // set.
  if (player.flags & kPlayerHidden) player.flags &= ~kPlayerShown;
  if (player.flags & kPlayerLocal) {
    PlayerProgressUpdate(player);
    GameStateSetAnchor(player.move);
    GameStateSetPosition(player.position);
  }
  PlayerHudUpdate(player);
}

void UpdateFlight(void*) {
  // Cleared first, so that what is set during this update doesn't linger into the next one.
  FlowClearTask31Flags(kPartnerUsesSpecialMode | kPartnerBoosts);
  PlayerRecord &player = PlayerCurrent(), &partner = Partner();
  if (GameStateTestFlag23()) {
    // The partner's data is taken in before his status is tested below, so a change in it counts
    // in this same update.
    PlayerHearPartner(partner, FlowTask31GetFlight());
    PlayerPartnerStep(partner, FlowTask31GetSession());
  }
  if (player.statusBits) {
    FrameStep(player);
    // Only the current player can be asked to continue; the partner's record never gets here.
    DownStep(player);
  }
  if (partner.statusBits) FrameStep(partner);
}

void DrawFlight(void*) {
  for (const PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerDrawRecord(player);
  }
}

// Reads kPlayerSpecialMode to know whether the held sound has to stop, so the flag must not be
// cleared before this call.
void ReleaseSounds(PlayerRecord& player) {
  for (Ptr<SndRequest>* sound :
       {&player.engineHandle, &player.warningHandle, &player.modeLoopHandle, &player.alarmHandle, &player.fallSound}) {
    SndRelease(*sound);
  }
  if (player.flags & kPlayerSpecialMode) SndStop(kSoundSpecialModeHeld);
}

void FreeLight(PlayerRecord& player) {
  LightFree(kLightOwner, player.lightHandle);
  // Forgets the handle, so that a later call doesn't free a light that may belong to someone else
  // by then.
  player.lightHandle = kNoLight;
}

void ReleaseObjects(PlayerRecord& player) {
  for (Ptr<DisplayObject>* object : {&player.shakeObject, &player.modeModelA, &player.modeModelB, &player.modeModelC,
                                     &player.trailEffect, &player.burstEffect}) {
    ObjectRelease(*object);
  }
}

// The time scale isn't part of a record, so it is put back once, and before the loop clears the
// flag that tells whether it has to be. Display objects are left to ReleaseActors, which belongs
// to the other task.
void EndFlight(void*) {
  if (PlayerCurrent().flags & kPlayerSpecialMode) TimeScaleSet(1);
  for (PlayerRecord& player : playerRecords) {
    player.heightShift = 0;
    MotionReset(player.motionCursor);
    SpriteAnimDestroy(player.aimSprite);
    for (HudElement& element : player.hudElements) SpriteAnimDestroy(element.sprite);
    for (HudElement& element : player.partnerElements) SpriteAnimDestroy(element.sprite);
    ReleaseSounds(player);
    FreeLight(player);
    player.flags &= ~(kPlayerBoosts | kPlayerSpecialMode);
  }
}

void CreateActor(void*) { PlayerActorCreate(PlayerCurrent()); }

// CreateActor makes only the current player's actor, so the others are made here when they are
// first needed.
void UpdateActors(void*) {
  for (PlayerRecord& player : playerRecords) {
    if (!player.statusBits) continue;
    if (!player.actorHandle) PlayerActorCreate(player);  // of a partner who has just joined
    PlayerAttachedUpdate(player);
  }
}

void DrawModeEffects(void*) {
  for (PlayerRecord& player : playerRecords) {
    if (player.statusBits) PlayerEffectDraw(player);
  }
}

void ReleaseActors(void*) {
  for (PlayerRecord& player : playerRecords) {
    ActorDestroy(player.actorHandle);
    // UpdateActors takes null as the sign that an actor has to be created.
    player.actorHandle = nullptr;
    ReleaseObjects(player);
  }
}

}  // namespace

void PlayerCreateBaseTask() {
  TaskRecord* const task = TaskCreateById(TaskId::Players, 0, TaskClass::Course);
  TaskSetCallbacks(task, {.update = UpdateJoining});
  // The question and joining go on in a pause, which is why JoinStep uses sounds that play then.
  TaskSetRunsInPause(task, true);
}

// Flying and the actors are separate tasks of different classes, but both get the same run mode.
// In the lists of callbacks the one that ends a task stands before the one that draws.
void PlayerCreateTasks(uint32_t runMode) {
  TaskRecord* const flight = TaskCreateTagged(TaskTag("PLCT"), 0, TaskClass::Game);
  TaskSetCallbacks(flight, {StartFlight, UpdateFlight, EndFlight, DrawFlight});
  TaskSetRunFlags(flight, runMode);
  TaskRecord* const actor = TaskCreateTagged(TaskTag("PLET"), 0, TaskClass::View);
  TaskSetCallbacks(actor, {CreateActor, UpdateActors, ReleaseActors, DrawModeEffects});
  TaskSetRunFlags(actor, runMode);
}

// Prepares a player for a flight from its beginning. The start position and speed are read from
// player.flight, so its settings have to be in place before those lines. A player who isn't local
// becomes a follower, without vibration and with a fresh partner display.
void PlayerSetUp(PlayerRecord& player) {
  PlayerStageSetup(player);
  player.progressDistance = player.progress = 0;
  player.travelledX = player.progressHeight = player.travelledZ = 0;
  if (GameStateTestFlag22()) PlayerTakePartnersPlace(player, FlowTask31GetFlight());
  player.position = {0, player.flight.reference, 0};
  // All positions start out equal, so the first frame sees no jump from an older place.
  player.previousPosition = player.drawPosition = player.previousDrawPosition = player.position;
  player.attitude = player.drawAttitude = player.controlAngles = {};
  player.moveDelta = {};
  // Forward is -z, and the speed is a distance per frame.
  player.move = {0, 0, -player.flight.cruiseSpeed};
  player.modelMatrix = Matrix::Identity();
  // Full in stage select, otherwise half.
  player.gauge = ModeScreenGetKind() == kStageSelect ? 1 : kStartGauge;
  player.gaugeBonus = 0;
  Task4Begin(player.index);
  PlayerInitAimSprite(player);
  if (player.flags & kPlayerLocal) {
    for (HudElement& element : player.hudElements) {
      SpriteAnimCreate(element.sprite);
      element.state = element.drawLevel = 0;
    }
    player.gaugePanelScale = 1;
  } else {
    player.flags &= ~kPlayerRumbles;
    player.mode = PlayerMode::Follows;
    PlayerStartFollowing(player);
    ResetPartnerDisplay(player);
  }
  ScoreRecordReset(player.index);
  player.lightHandle = LightAlloc(kLightOwner);
  // There may be no free light; the player then flies without one.
  if (player.lightHandle != kNoLight) LightSetActive(player.lightHandle, true);
}

void PlayerRelease(PlayerRecord& player) {
  ReleaseSounds(player);
  ReleaseObjects(player);
  FreeLight(player);
}

// Continue calls this as well, so the aim starts centred again after a lost game.
void PlayerInitAimSprite(PlayerRecord& player) {
  SpriteAnimSetup(player.aimSprite, {.flags = kSpritePivotCenter, .layout = kAimLayout, .layer = kAimLayer});
  player.aimOffset = {};
  player.aimState = 0;
}

// Reports only what has been added since the last report: with 5000 milliseconds played and 3000
// reported it sends 2 seconds, converted to frames. A negative playTimeReported means that nothing
// is to be reported.
void PlayerFlushPlayTime(PlayerRecord& player) {
  const int32_t milliseconds = player.playTime - player.playTimeReported;
  if (player.playTimeReported < 0 || milliseconds == 0) return;
  PlayStatsRecordPlay(FrameScale(static_cast<float>(milliseconds) / 1000), player.statusBits & kStatusJoined);
  // Without a status the value becomes -1, which blocks every later report until the field is set
  // again elsewhere.
  player.playTimeReported = player.statusBits ? +player.playTime : -1;
}

}  // namespace title
