#include "title/player/player.h"
#include "title/core/credits.h"

#include <cstring>

#include "title/player/controllers.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/port_listener.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/task_manager.h"

namespace title {

void PadClear() {}
void PadPoll() {}
bool PadSlotCopyOutput(PadFrame*, int) { return false; }
int PadFindButtonHeld(uint32_t buttons) { return controllers[0].held & buttons ? 0 : -1; }
int PadFindCancel() { return PadFindButton(kPadCancel); }
int PadFindDecide() { return controllers[0].pressed & kPadDecide ? 0 : -1; }

void PortListenerInit() {}
void PortListenerShutdown() {}
void PadPortNotify(int, const void*) {}

bool PortListenerAdd(int, PortListener, void*) { return true; }
bool PortListenerRemove(int, PortListener, void*) { return true; }

void GameInputInit() {}
void GameInputUpdate() {}
const GameInputRecord& GameInputGetPadRecord(int) {
  static const GameInputRecord record{};
  return record;
}
const GameInputRecord& GameInputGetRecord(int) { return GameInputGetPadRecord(0); }
bool KeyWasPressed(int) { return false; }

void PlayerRecordsInit(int) {}
void PlayerCreateBaseTask() {}
/// Somebody joins as soon as he may.
bool PlayerAnyActive() { return FlowGetModeFlag() && CreditTake(CreditUse::StartGame); }
int PlayerGetIndex() { return 0; }
bool PlayerIsCurrent(int player) { return player <= 0; }

namespace {

struct Player {
  ScoreRecord score;
  char name[8];
  int32_t aircraft, variant;
};
Static<Player[2]> players;

Player& Find(int player) { return players[player == 1]; }

}  // namespace

ScoreRecord& PlayerGetSubRecord(int player) { return Find(player).score; }
const char* PlayerGetName(int player) { return Find(player).name; }
void PlayerSetName(int player, const char* name) { std::strncpy(Find(player).name, name, 7); }
int32_t PlayerGetAircraftChoice(int player) { return Find(player).aircraft; }
void PlayerSetAircraftChoice(int player, int32_t aircraft) { Find(player).aircraft = aircraft; }
int32_t PlayerGetVariantChoice(int player) { return Find(player).variant; }
void PlayerSetVariantChoice(int player, int32_t variant) { Find(player).variant = variant; }

Vec3 PlayerGetPosition() { return {}; }
float PlayerGetThrottle() { return 0; }
bool PlayerIsPlaying(int) { return FlowGetMode() == kFlowPlay; }
bool PlayerIsDown(int) { return GameStateGetStep() == kStepContinue; }
bool PlayerIsSpecialMode() { return false; }
bool PlayerControlsActive() { return false; }
int32_t PlayerGetHudThreshold() { return 0; }
void PlayerGaugeAdd(float) {}
void PlayerAddGaugeBonus(float) {}

int PadFindButton(uint32_t buttons) { return controllers[0].pressed & buttons ? 0 : -1; }
bool GameInputTestButton(int, int) { return false; }

namespace {

/// Earns 500 points and loses an aircraft every two seconds of play, and goes on while there are credits.
struct {
  int32_t frames;
  int32_t timer;
  int32_t result;
  bool isHeld;
} pilot;

void Fly(void*) {
  if (GameStateGetStep() == kStepPlay && ++pilot.frames % 120 == 0) {
    ScoreAddPoints(0, 500);
    pilot.result = 0;
    pilot.timer = 60;
    GameStateRequestStep(OptModeIsTwo(CreditUse::Continue) ? kStepContinue : kStepGameOver);
  } else if (GameStateGetStep() == kStepContinue && !pilot.isHeld) {
    if (pilot.result > 0) {
      GameStateRequestStep(kStepPlay);
    } else if (--pilot.timer == 0) {
      pilot.result = CreditTake(CreditUse::Continue);
    }
  }
}

}  // namespace

void PlayersStartGame() {
  pilot = {};
  ScoreRecordReset(0);
}
void PlayersEndGame() { pilot = {}; }
void PlayerCreateTasks(uint32_t) { TaskSetCallbacks(TaskCreateTagged(TaskTag("PLCT"), 0, 6), {.update = Fly}); }
int PlayerGetContinueResult() { return pilot.result; }
int PlayerGetContinueCursor() { return 0; }
int32_t PlayerGetContinueTimer() { return pilot.timer; }
void PlayersSetContinueHold(bool on) { pilot.isHeld = on; }

}  // namespace title
