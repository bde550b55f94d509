/*
 * Runs the current player's flight as a fixed chain of steps on one PlayerRecord and handles
 * joining, losing the last aircraft and continuing. Three tasks share that record through
 * PlayerCurrent: one for join and continue, one for the flight and one for the actor.
 * LoseLastAircraft sets kStatusDown and ContinueState::Asked. LetJoinAndContinue then drives the
 * state through the countdown to Taken or Declined and requests the matching game step.
 */
#include "title/core/credits.h"
#include "title/player/controllers.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/screens/mode_screen.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/task_manager.h"
#include "title/transform/actor.h"

namespace title {
namespace {

/// Without a controller the game plays by itself.
bool PlaysByItself() { return !controllers[0].connected; }

// With a controller this takes at least two calls: START opens the mode screen and returns false,
// and a later call returns true once ModeScreenTakeDone reports the choice.
bool WantsToJoin() {
  if (PlaysByItself() || ModeScreenTakeDone()) return true;
  if (!ModeScreenIsOpen() && GameInputGetPadRecord().pressed & kGameButtonStart) ModeScreenOpen();
  return false;
}

void DecideToContinue(PlayerRecord& player) {
  if (PadFindButton(kPadLeft) >= 0) player.continueCursor = 0;
  if (PadFindButton(kPadRight) >= 0) player.continueCursor = 1;
  const bool hasDecided = PlaysByItself() || PadFindButton(kPadDecide | kPadStart) >= 0;
  // The timer only runs while nothing is decided. When it reaches 0, hasDecided is still false, so
  // running out of time counts as declining.
  if (!hasDecided && --player.continueTimer > 0) return;
  // The credit is taken last, after a decision with the cursor on 0. If it can't be taken, the
  // state becomes Declined.
  const bool continues = hasDecided && player.continueCursor == 0 && CreditTake(CreditUse::Continue);
  player.continueState = continues ? ContinueState::Taken : ContinueState::Declined;
}

// Makes at most one state change per call. kPlayerAutoFlight holds back the start of the countdown
// and the outcome, but not a countdown that already runs.
void Continue(PlayerRecord& player) {
  const bool isHeld = player.flags & kPlayerAutoFlight;
  if (player.continueState == ContinueState::Asked && !isHeld) {
    player.continueState = ContinueState::Counts;
    player.continueTimer = 600;
  } else if (player.continueState == ContinueState::Counts) {
    DecideToContinue(player);
  } else if (player.continueState == ContinueState::Taken && !isHeld) {
    GameStateRequestStep(kStepPlay);
    PlayerStageSetup(player);
    // Assigning the whole word drops kStatusDown, which ends the calls to Continue.
    player.statusBits = kStatusPlays;
  } else if (player.continueState == ContinueState::Declined && !isHeld) {
    GameStateRequestStep(kStepGameOver);
    player.statusBits = kStatusGameOver;
  }
}

void LetJoinAndContinue(void*) {
  PlayerRecord& player = PlayerCurrent();
  if (player.statusBits & kStatusDown) Continue(player);
  if (FlowGetModeFlag() && !PlayerIsPlaying() && WantsToJoin() && CreditTake(CreditUse::StartGame)) {
    player.statusBits = kStatusPlays;
  }
}

void StartFlight(void*) {
  PlayerRecord& player = PlayerCurrent();
  PlayerStageSetup(player);
  // The height comes from flight.reference, read after PlayerStageSetup has run on the record.
  player.position = player.drawPosition = {0, player.flight.reference, 0};
  player.travelledX = player.travelledZ = 0;
  player.attitude = player.controlAngles = player.drawAttitude = {};
  PlayerInitAimSprite(player);
  ScoreRecordReset(player.index);
}

void LoseLastAircraft(PlayerRecord& player) {
  // The exact comparison makes a loss count once: afterwards the status also holds kStatusDown or
  // is kStatusGameOver, and neither equals kStatusPlays alone.
  if (player.stock > 0 || player.statusBits != kStatusPlays) return;
  const bool mayContinue = OptModeIsTwo(CreditUse::Continue);
  player.statusBits = mayContinue ? kStatusPlays | kStatusDown : uint32_t{kStatusGameOver};
  player.continueState = ContinueState::Asked;
  player.continueCursor = 0;
  GameStateRequestStep(mayContinue ? kStepContinue : kStepGameOver);
}

void UpdateFlight(void*) {
  PlayerRecord& player = PlayerCurrent();
  player.frameStepFactor = 1;
  // The gate must come first. It saves the previous positions before PlayerMoveStep runs and sets
  // the control flag that PlayerThrottleUpdate reads.
  PlayerControlGate(player);
  PlayerAreaParamsUpdate(player);
  PlayerThrottleUpdate(player);
  PlayerModeUpdate(player);
  PlayerMoveStep(player);
  PlayerAimUpdate(player);
  PlayerHitUpdate(player);
  PlayerHitTimersUpdate(player);
  PlayerSoundUpdate(player);
  // The gate clears kPlayerHidden and sets kPlayerShown on each update, so a step that hides the
  // player has to set the flag again each time, and hiding wins here.
  if (player.flags & kPlayerHidden) player.flags &= ~kPlayerShown;
  PlayerProgressUpdate(player);
  GameStateSetAnchor(player.move);
  GameStateSetPosition(player.position);
  PlayerHudUpdate(player);
  // Comes last so that it sees the stock as the steps above left it.
  LoseLastAircraft(player);
}

}  // namespace

void PlayerCreateBaseTask() {
  TaskSetCallbacks(TaskCreateById(TaskId::Players, 0, TaskClass::Course), {.update = LetJoinAndContinue});
}

void PlayerCreateTasks(uint32_t runMode) {
  TaskRecord* const flight = TaskCreateTagged(TaskTag("PLCT"), 0, TaskClass::Game);
  TaskSetCallbacks(
      flight, {.init = StartFlight, .update = UpdateFlight, .draw = +[](void*) { PlayerDrawRecord(PlayerCurrent()); }});
  TaskSetRunFlags(flight, runMode);
  TaskRecord* const actors = TaskCreateTagged(TaskTag("PLET"), 0, TaskClass::View);
  TaskSetCallbacks(actors, {.init = +[](void*) { PlayerActorsCreate(); },
                            .update = +[](void*) { PlayerAttachedUpdate(PlayerCurrent()); },
                            .destroy =
                                +[](void*) {
                                  ActorDestroy(PlayerCurrent().actorHandle);
                                  // The record isn't owned by this task, so the handle is cleared
                                  // to keep it from pointing at a destroyed actor.
                                  PlayerCurrent().actorHandle = nullptr;
                                },
                            .draw = +[](void*) { PlayerEffectDraw(PlayerCurrent()); }});
  TaskSetRunFlags(actors, runMode);
}

void PlayerInitAimSprite(PlayerRecord&) {}
void PlayerFlushPlayTime(PlayerRecord&) {}

void PlayerControlGate(PlayerRecord& player) {
  player.previousPosition = player.position;
  player.previousDrawPosition = player.drawPosition;
  player.flags |= kPlayerShown | kPlayerControls;
  player.flags &= ~kPlayerHidden;
  // Controls are granted above and withdrawn here unless the stage is in play and the player is in
  // the Flies mode.
  if (!StageRecInPlay() || player.mode != PlayerMode::Flies) player.flags &= ~kPlayerControls;
}

void PlayerThrottleUpdate(PlayerRecord& player) {
  const bool steers = player.flags & kPlayerControls;
  player.controlLateral = steers ? GameInputGetAnalog(0, kInputLateral) : 0;
  player.controlVertical = steers ? GameInputGetAnalog(0, kInputVertical) : 0;
  player.controlThird = steers ? -GameInputGetAnalog(0, kInputThrottle) : 0;
  // Closes a twentieth of the gap per update: from 0 towards 1 it goes 0.05, then 0.0975. Without
  // controls the target is 0, so the throttle eases back instead of dropping.
  player.throttle += (player.controlThird - player.throttle) * 0.05f;
}

FlightInput PlayerProcessInput(PlayerRecord&, const FlightInput& input) { return input; }

}  // namespace title
