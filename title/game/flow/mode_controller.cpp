/*
 * Runs the title as a state machine inside one task. Each mode has a function in kModes that
 * starts its screens and tasks and installs an update and, mostly, a leave callback in `flow`. An
 * update asks for another mode with Request, and ModeTaskUpdate carries that out later: first the
 * old mode's leave, then Enter for the new one. The port listener and the error watch steer the
 * same state from outside the modes.
 */
#include "title/game/flow/mode_controller.h"

#include <algorithm>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/input/port_listener.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/game/cutscenes/demo_run.h"
#include "title/game/cutscenes/sequence_task.h"
#include "title/game/flow/flow_controller.h"
#include "title/game/flow/system_load.h"
#include "title/game/menus/config_hub.h"
#include "title/game/menus/error_notice.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/panel_screen.h"
#include "title/game/menus/presence.h"
#include "title/game/menus/press_start_screen.h"
#include "title/game/menus/title_show.h"
#include "title/game/player/player.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/progress_record.h"
#include "title/game/session/game_record.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"

namespace title {

namespace {

constexpr int32_t kNone = -1;
constexpr int32_t kDemoFadeFrames = 15;
constexpr int kFrontBanks[] = {5, 10, 15};

// `requested` and `queued` hold kNone while nothing is pending. ModeTaskInit has to set them so,
// since zeroed memory would read as a request for mode 0.
struct {
  int32_t mode;
  int32_t requested;
  int32_t queued;  ///< requested when the delay is over
  int32_t delay;
  bool waitsForPlayer;
  bool playerChanged;  ///< the active player is another, or has left
  uint8_t demoRuns;
  void (*update)();
  void (*leave)();
} flow;

// Notes the wish and nothing more. The current update runs on to its end in the old mode, and a
// later Request before the change replaces this one.
void Request(int32_t mode) {
  flow.requested = mode;
  flow.waitsForPlayer = false;
}

// Without a leave callback the next mode is entered in the very update that finds the request,
// with no frame between.
void SetState(void (*update)(), void (*leave)() = nullptr) {
  flow.update = update;
  flow.leave = leave;
}

void KillChildren() { TaskKillChildren(); }

void AcquireFrontBanks() {
  for (const int bank : kFrontBanks) {
    // The title and the START screen both come here, so banks that an earlier front screen
    // acquired may still be in use. They aren't acquired again.
    if (!ResourceBankInUse(bank)) ResourceBankAcquire(bank);
  }
}
bool HasFrontBanks() { return std::ranges::all_of(kFrontBanks, ResourceBankInUse); }

bool IsShowSkipped() {
  // The & binds tighter than &&, so the last term tests the gun button's bit. A queued mode or an
  // open mode screen keeps the button from skipping anything.
  return flow.queued == kNone && !ModeScreenIsOpen() && GameInputGetPadRecord().pressed & kGameButtonGun;
}

/// Goes to the screen where a player presses START when the active one has changed.
bool LeaveForNewPlayer() {
  // The flag stays set until ModeState13 clears it, so repeated calls during the change give the
  // same answer.
  if (flow.playerChanged) Request(kFlowPressStart);
  return flow.playerChanged;
}

/// While the title shows itself. False when it turns to something else.
bool WaitForPlayer() {
  if (LeaveForNewPlayer()) {
    ModeScreenClose();
    return false;
  }
  if (ConfigHubIsState7()) {
    Request(kFlowSequence);
    return false;
  }
  // ModeTaskUpdate clears this before each update, so it has to be set anew in every frame that
  // waits.
  flow.waitsForPlayer = true;
  return true;
}

/// Loads what the title keeps to its end.
void ModeStateTask2() {
  SetState(
      [] {
        // The end of the last child task counts as the end of loading.
        if (!TaskHasLiveChild()) Request(ProgressGetFlag24() ? kFlowLoaded : kFlowPressStart);
      },
      KillChildren);
  SysLoadTaskCreate();
}

/// Shows a recorded flight.
void ModeStateTask16() {
  SetState(
      [] {
        // Once play is queued, nothing more may happen here: a second pass would set the delay
        // again and the fade would never end.
        if (flow.queued != kNone || !WaitForPlayer()) return;
        if (PlayerAnyActive()) {
          flow.queued = kFlowPlay;
          // ModeTaskUpdate counts the delay down in this same update, from 15 to 14. The request
          // for play therefore falls due fourteen updates later, when the fade is over.
          flow.delay = kDemoFadeFrames;
          flow.waitsForPlayer = false;
          Task16RequestEnd(kDemoFadeFrames);
        } else if (IsShowSkipped() || !TaskHasLiveChild()) {
          Request(kFlowTitle);
        }
      },
      KillChildren);
  // The first run gets 0. The counter is a byte, so 0 follows 255.
  Task16Start(flow.demoRuns++);
}

/// Shows the title.
void ModeState5() {
  SetState(
      [] {
        // Until the banks are in use, the title reacts to nothing, not even to a change of player.
        if (!HasFrontBanks()) return;
        if (!WaitForPlayer()) return;
        if (PlayerAnyActive()) {
          Request(kFlowPlay);
        } else if (IsShowSkipped() || Task15IsIdle()) {
          Request(kFlowDemo);
        }
      },
      [] {
        KillChildren();
        PlayStatsAddPlayTime();
      });
  Task15Show(flow.mode);
  AcquireFrontBanks();
}

/// Plays a game.
void ModeState7() {
  SetState(
      [] {
        if (!FlowTaskIsAlive()) Request(kFlowTitle);
      },
      [] {
        // Replaces whatever mode was requested, so that a game ends in game over or, after a
        // change of player, at the START screen. It works because ModeTaskUpdate reads the request
        // again when it enters the next mode. An error whose latch stays set is requested anew
        // from there.
        if (LeaveForNewPlayer()) return;
        Request(kFlowGameOver);
        ModeScreenOpen();
      });
  KillChildren();
  FlowTaskCreate();
}

void ModeStateRelay1() {
  // Enter is followed by the update in the same call, so a relay lasts one update before the next
  // mode begins.
  SetState([] { Request(kFlowLoad); });
}

void ModeStateRelay5() {
  SetState([] { Request(kFlowTitle); });
}

/// Shows what went wrong, then starts anew.
void ModeState10() {
  SetState(
      [] {
        if (!TaskHasLiveChild()) Request(kFlowLoad);
      },
      [] {
        // The latch has to be cleared on the way out, or ModeErrorWatch would bring the notice
        // back as soon as loading begins.
        GameRecordSetLatch(kNoError);
        InputSnapshotClaim(0);
        KillChildren();
      });
  MmieTaskCreate();
}

/// Waits for somebody to press START.
void ModeState13() {
  SetState(
      [] {
        if (HasFrontBanks() && !PressStartScreenIsOpen()) Request(kFlowDemo);
      },
      [] {
        KillChildren();
        PressStartScreenClose();
        ModeScreenReset();
      });
  Task15Show(flow.mode);
  PressStartScreenOpen();
  // From here on a change of player counts as new. ModePortListener doesn't set the flag in this
  // mode, because the screen already waits for whoever comes.
  flow.playerChanged = false;
  AcquireFrontBanks();
}

/// Plays the closing sequence.
void ModeStateOpcr() {
  SetState(
      [] {
        if (LeaveForNewPlayer()) {
          ModeScreenClose();
        } else if (!SequenceTaskIsAlive()) {
          Request(kFlowTitle);
        }
      },
      KillChildren);
  SequenceTaskCreate();
}

/// Follows a game, or asks whether to quit.
template <bool kAsksToQuit>
void ModeStatePanel() {
  // The choice is a template parameter because the callbacks are plain function pointers, and
  // lambdas that capture can't become such pointers. After a request to quit no mode is requested,
  // so the panel's mode stays until the game ends.
  SetState(
      [] {
        if (LeaveForNewPlayer()) {
          ModeScreenClose();
        } else if (PanelScreenIsOpen()) {
          return;
        } else if (kAsksToQuit && PanelScreenGetChoice()) {
          GameRecordRequestQuit();
        } else {
          Request(kFlowTitle);
        }
      },
      [] {
        KillChildren();
        PanelScreenClose();
      });
  PanelScreenOpen(kAsksToQuit);
}

/// How each mode begins.
constexpr std::pair<FlowMode, void (*)()> kModes[] = {
    {kFlowStart, ModeStateRelay1},
    {kFlowLoad, ModeStateTask2},
    {kFlowDemo, ModeStateTask16},
    {kFlowTitle, ModeState5},
    {kFlowPlay, ModeState7},
    {kFlowLoaded, ModeStateRelay5},
    {kFlowSpecialStart, ModeStateRelay1},
    {kFlowError, ModeState10},
    {kFlowPressStart, ModeState13},
    {kFlowSequence, ModeStateOpcr},
    {kFlowPanel, ModeStatePanel<true>},
    {kFlowGameOver, ModeStatePanel<false>},
};

// `requested` is cleared before the mode's function runs, so that the function could ask for
// another mode itself. Any mode that can be requested needs a row in kModes, as the row found is
// used directly.
void Enter(int32_t mode) {
  flow.mode = mode;
  flow.requested = kNone;
  SetState(nullptr);
  rex::Log("title").debug("Mode {}", mode);
  LiveUpdatePresence(-1);
  std::ranges::find(kModes, mode, &std::pair<FlowMode, void (*)()>::first)->second();
}

/// What the system says has gone wrong.
GameError SystemError() {
  // For example, -106 gives kDisplayError105, -122 gives kDisplayStopped, and -110, which lies
  // between the ranges, gives kDisplayError.
  const int32_t status = InputSnapshotGetOwner();
  if (status == 0) return kNoError;
  if (status == -104) return kDisplayError104;
  if (status >= -108 && status <= -105) return kDisplayError105;
  if (status >= -124 && status <= -120) return kDisplayStopped;
  return kDisplayError;
}

// True when the notice has to be shown. A latched error interrupts any mode but the two excluded
// here. A system error during play isn't latched: kDisplayError sets a flag of the game instead,
// and the status is looked at again when the mode is no longer play.
bool ModeErrorWatch() {
  if (flow.mode == kFlowSpecialStart || flow.mode == kFlowError) return false;
  if (GameRecordGetLatch() != kNoError) return true;
  const GameError error = SystemError();
  if (error == kNoError) return false;
  if (flow.mode != kFlowPlay) {
    GameRecordSetLatch(error);
    return true;
  }
  if (error == kDisplayError) GameStateSetFlag21();  // all others wait for the end of the game
  return false;
}

void ModePortListener(void*, const void* event) {
  switch (flow.mode) {
    case kFlowDemo:
    case kFlowTitle:
    case kFlowPlay:
    case kFlowSequence:
    case kFlowPanel:
    case kFlowGameOver:
      // Returning here also leaves the info screen open. A null event is taken as a change
      // whatever the profile says.
      if (event && !ProfileIsSignedIn(PadGetActiveIndex())) return;
      flow.playerChanged = true;
      if (flow.mode == kFlowPlay) GameStateSetFlag21();
  }
  InfoScreenClose();
}

void ModeTaskInit(void*) {
  flow = {.requested = GameRecordIsSpecialStart() ? kFlowSpecialStart : kFlowStart, .queued = kNone};
  // FlowGetMode thus names the first mode even before it is entered.
  flow.mode = flow.requested;
  PortListenerAdd(0, ModePortListener, &flow);
}

void ModeTaskUpdate(void*) {
  flow.waitsForPlayer = false;
  if (flow.requested != kNone) {
    // While files load, the change waits, and neither the old mode's update nor the error watch
    // runs.
    if (FileLoaderActivity()) return;
    // The exchange makes leave run once. The return then leaves a frame between the old mode and
    // the new one, and the request is tested after leave() because leave may have altered it.
    if (const auto leave = std::exchange(flow.leave, nullptr)) {
      leave();
      if (flow.requested == kFlowPlay) SndStopAll();
      return;
    }
    Enter(flow.requested);
  }
  if (flow.update) flow.update();

  if (flow.delay > 0) --flow.delay;
  if (flow.queued != kNone && flow.delay == 0) flow.requested = std::exchange(flow.queued, kNone);
  // Comes last, so that an error outranks any request made in this update.
  if (ModeErrorWatch()) Request(kFlowError);
}

void ModeTaskDestroy(void*) {
  PortListenerRemove(0, ModePortListener, &flow);
  flow = {};  // a title that starts again isn't where this one ended
  SysSharedDataRelease();
}

}  // namespace

int32_t FlowGetMode() { return flow.mode; }
bool FlowGetModeFlag() { return flow.waitsForPlayer; }

void ModeTaskCreate() {
  TaskRecord* task = TaskCreateById(TaskId::Mode, 0, TaskClass::Control);
  TaskSetCallbacks(task, {ModeTaskInit, ModeTaskUpdate, ModeTaskDestroy, nullptr});
  TaskSetRunsInPause(task, true);
}

}  // namespace title
