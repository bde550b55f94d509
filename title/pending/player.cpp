#include "title/player/player.h"

#include <cstring>

#include "title/player/controllers.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/port_listener.h"

namespace title {

void PadClear() {}
void PadPoll() {}
int PadFindButtonHeld(uint32_t buttons) { return controllers[0].held & buttons ? 0 : -1; }
int PadFindButton(uint32_t buttons) { return controllers[0].pressed & buttons ? 0 : -1; }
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

void PlayerRecordsInit(int) {}
void PlayerCreateBaseTask() {}
bool PlayerAnyActive() { return false; }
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
bool PlayerIsSpecialMode() { return false; }
bool PlayerControlsActive() { return false; }
int32_t PlayerGetHudThreshold() { return 0; }
void PlayerGaugeAdd(float) {}
void PlayerAddGaugeBonus(float) {}

}  // namespace title
