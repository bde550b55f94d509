// Whether he plays: he joins, is asked whether he continues, and his game ends.
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/stage_place.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/play_stats.h"
#include "title/game/session/credits.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/session/stage_table.h"

namespace title {
namespace {

// Seconds.
constexpr float kContinueDelay = 0.5f;
constexpr float kLastChance = 3;  ///< with a tick for each second

// Joining takes several frames: Start opens the mode screen, and later calls wait until that
// screen is done. Whoever plays already is turned away first, which includes a player who is down
// and being asked to continue.
void JoinStep(PlayerRecord& player) {
  if (!FlowGetModeFlag() || PlayerIsPlaying()) return;
  if (ModeScreenIsOpen()) {
    // The order matters: the credit is taken once the screen reports that it is done. The other
    // way round, each frame with the screen open would cost one.
    if (!ModeScreenTakeDone() || !CreditTake(CreditUse::StartGame)) return;
    // Assigned rather than added, so that whatever the last game left in the bits is gone.
    player.statusBits = kStatusPlays | kStatusJoined;
    SndPlayWhilePaused(kSoundJoin);
  } else if (GameInputGetPadRecord().pressed & kGameButtonStart) {
    SndPlayWhilePaused(kSoundDecide);
    ModeScreenOpen();
  }
}

int32_t StagePlace() { return StageTableFind(GameStateGetStage()); }

// Replacing all the bits also drops kStatusDown, so ContinueStep has nothing more to do for him.
// The flag set last is what the partner gets to see among the announced bits.
void EndGame(PlayerRecord& player) {
  player.statusBits = kStatusGameOver;
  GameStateRequestStep(kStepGameOver);
  FlowSetTask31Flags(kPartnerGameOver);
}

// Notes the answer and no more; ContinueStep ends the game in a later frame, as soon as no hold is
// on.
void Decline(PlayerRecord& player) {
  player.continueState = ContinueState::Declined;
  SndPlay(kSoundContinueNo);
}

void CountDownToDecision(PlayerRecord& player) {
  const int32_t second = FrameScale(1);
  // The timer is lowered between the two divisions, so they differ just when a second has run out.
  // At 60 frames a second, 240 / 60 = 4 and 239 / 60 = 3, which ticks; the next ticks come at 179,
  // 119 and 59.
  const int32_t before = player.continueTimer-- / second, left = player.continueTimer / second;
  if (left != before && left <= kLastChance) SndPlay(kSoundTick);
}

void Decide(PlayerRecord& player) {
  // Running out of time counts as no, and the buttons of that frame are no longer looked at.
  if (player.continueTimer <= 0) return Decline(player);
  CountDownToDecision(player);

  constexpr int32_t kYes = 0, kNo = 1;
  const uint32_t pressed = GameInputGetRecord(0).pressed;
  const int32_t before = player.continueCursor;
  if (PadFindButton(kPadRight) >= 0 || pressed & kGameButtonRight) player.continueCursor = kNo;
  // Looked at after the right, so yes wins when both are pressed in one frame.
  if (PadFindButton(kPadLeft) >= 0 || pressed & kGameButtonLeft) player.continueCursor = kYes;
  if (player.continueCursor != before) SndPlay(kSoundSelectNext);

  const bool decides = PadFindDecide() >= 0 || pressed & (kGameButtonGun | kGameButtonMissile);
  if (player.continueCursor == kNo) {
    if (decides) Decline(player);
  } else if (decides || pressed & kGameButtonStart) {
    if (CreditTake(CreditUse::Continue)) {
      player.continueState = ContinueState::Taken;
      SndPlay(kSoundContinueYes);
    } else {
      // The state stays Counts, so he may try again until the time is up.
      SndPlay(kSoundContinueRefused);
    }
  }
}

void Continue(PlayerRecord& player) {
  GameStateRequestStep(kStepPlay);
  PlayerStageSetup(player);
  PlayerInitAimSprite(player);
  // Must come before PlayerFlushPlayTime, which passes kStatusJoined on and closes the account if
  // no bit is set. It also drops kStatusDown, which ends the asking.
  player.statusBits = kStatusPlays | kStatusJoined;
  PlayStatsStageEnd(StagePlace());
  PlayerFlushPlayTime(player);
  ScoreBump92(player.index);
}

/// While he is asked whether he continues.
void ContinueStep(PlayerRecord& player) {
  if (!(player.statusBits & kStatusDown)) return;
  const bool isHeld = player.flags & kPlayerAutoFlight;
  // The ending takes the question away only while he is undecided; a yes or no that was given
  // stands.
  if (PlayerGetContinueResult() == 0 && GameStateTestFlag30()) player.continueState = ContinueState::Overridden;
  // Asked, Waits and Counts follow one another, and the fallthroughs let a step begin in the frame
  // in which the one before it ends. A hold delays the start of the count and the carrying out of
  // the answer.
  switch (player.continueState) {
    case ContinueState::Asked:
      PlayStatsStageBegin(StagePlace());
      player.continueDelay = FrameScale(kContinueDelay);
      player.continueState = ContinueState::Waits;
      [[fallthrough]];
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
      PlayStatsStageCount(StagePlace());
      break;
    case ContinueState::Overridden:
      // Asks for the ending only from the continue step, so that a request made in another step
      // isn't replaced.
      if (GameStateGetStep() == kStepContinue) GameStateRequestStep(kStepEnding);
      break;
  }
  // Runs during a hold too, so a long hold uses up the delay. Half a second is 30 frames at 60 a
  // second, and the count starts in the 31st.
  if (player.continueDelay > 0) --player.continueDelay;
}

/// In whole milliseconds; what is left over counts the next time.
void CountPlayTime(PlayerRecord& player) {
  constexpr uint32_t kMillisecond = 1000;
  const uint32_t milliseconds = FrameClockSince(player.clockStamp) / kMillisecond;
  // The stamp moves on by whole milliseconds. Of 16,667 microseconds 16 milliseconds are counted
  // and 667 microseconds stay; with as many again the next frame counts 17. It moves while nobody
  // plays, too, so that such time isn't added later.
  player.clockStamp += milliseconds * kMillisecond;
  if (PlayerIsPlaying()) player.playTime += static_cast<int32_t>(milliseconds);
}

void UpdateJoining(void*) {
  PlayerRecord& player = PlayerCurrent();
  ContinueStep(player);
  JoinStep(player);
  CountPlayTime(player);
  // The bit is gone by the end of the call that set it; within that call, Continue's report of the
  // play time still sees it.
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

}  // namespace

void PlayerCreateBaseTask() {
  TaskRecord* const task = TaskCreateById(TaskId::Players, 0, TaskClass::Course);
  TaskSetCallbacks(task, {.update = UpdateJoining});
  TaskSetRunsInPause(task, true);
}

void PlayerDownStep(PlayerRecord& player) {
  constexpr uint32_t kStatus = kStatusPlays | kStatusDown | kStatusGameOver;
  // Acts once for each loss: he must play and be neither down nor out of the game already, or else
  // the question would start over in every frame.
  if (player.stock > 0 || (player.statusBits & kStatus) != kStatusPlays) return;
  if (GameStateTestFlag30()) {
    player.statusBits |= kStatusDown;
    player.continueState = ContinueState::Overridden;
  } else if (ModeScreenGetKind() == kScoreAttack) {
    EndGame(player);
    NoteScoreAttack(player);
  } else if (!OptModeIsTwo(CreditUse::Continue)) {
    EndGame(player);
  } else {
    // Added to kStatusPlays, so he still counts as playing while he is asked.
    player.statusBits |= kStatusDown;
    player.continueState = ContinueState::Asked;
    GameStateRequestStep(kStepContinue);
  }
}

void PlayerFlushPlayTime(PlayerRecord& player) {
  const int32_t milliseconds = player.playTime - player.playTimeReported;
  // A playTimeReported below 0 means that no account is open, and nothing is reported.
  if (player.playTimeReported < 0 || milliseconds == 0) return;
  PlayStatsRecordPlay(FrameScale(static_cast<float>(milliseconds) / 1000), player.statusBits & kStatusJoined);
  // With bits left, the next report starts from here: at 10,000 played and 4,000 reported, 6,000
  // go out now. With none, as PlayersEndGame leaves them, -1 closes the account until a game
  // starts.
  player.playTimeReported = player.statusBits ? +player.playTime : -1;
}

}  // namespace title
