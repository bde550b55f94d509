#include "title/player/player.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/port_listener.h"

namespace title {

void PadClear() {}
void PadPoll() {}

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

void PlayerRecordsInit(int) {}
void PlayerCreateBaseTask() {}
bool PlayerAnyActive() { return false; }
int PlayerGetIndex() { return 0; }

}  // namespace title
