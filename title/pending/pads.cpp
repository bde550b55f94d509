/*
 * Turns the state of controller 0 into button searches, game input records and analog values.
 * PadPoll refreshes the controllers and the queries read them directly, so polling has to come
 * first in a frame. Presses go through Pressed, which hides them in catch-up passes, while held
 * buttons show in all passes.
 */
#include "title/player/controllers.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/port_listener.h"
#include "title/tasks/task_manager.h"

namespace title {

/// A late frame runs several passes, but what is pressed in it counts once.
static uint32_t Pressed() { return TaskIsCatchUpPass() ? 0 : controllers[0].pressed; }

void PadClear() {}
void PadPoll() { PadPollControllers(); }
bool PadSlotCopyOutput(PadFrame*, int) { return false; }
// Gives 0 when any of the buttons was pressed and -1 when none was. Since 0 means found, the
// result must not be tested as a truth value.
int PadFindButton(uint32_t buttons, PadPress) { return Pressed() & buttons ? 0 : -1; }
int PadFindButtonHeld(uint32_t buttons) { return controllers[0].held & buttons ? 0 : -1; }
int PadFindCancel() { return PadFindButton(kPadCancel); }
int PadFindDecide() { return PadFindButton(kPadDecide); }

void PortListenerInit() {}
void PortListenerShutdown() {}
void PadPortNotify(int, const void*) {}
bool PortListenerAdd(int, PortListener, void*) { return true; }
bool PortListenerRemove(int, PortListener, void*) { return true; }

void GameInputInit() {}
void GameInputUpdate() {}
const GameInputRecord& GameInputGetPadRecord(int) {
  constexpr std::pair<ControllerButton, GameButton> kButtons[] = {{kButtonStart, kGameButtonStart},
                                                                  {kButtonA, kGameButtonGun},
                                                                  {kButtonB, kGameButtonMissile},
                                                                  {kButtonX, kGameButtonSpecial}};
  static GameInputRecord record{};
  // The one static record is rebuilt at each call, so a reference kept from an earlier call
  // changes too. Copy it to compare two moments.
  record.held = record.pressed = 0;
  for (const auto& [button, gameButton] : kButtons) {
    if (controllers[0].held & button) record.held |= gameButton;
    if (Pressed() & button) record.pressed |= gameButton;
  }
  return record;
}
const GameInputRecord& GameInputGetRecord(int) { return GameInputGetPadRecord(0); }
// Inputs come in pairs for each button: even ones ask for a press, odd ones for holding. Input 3
// halves to 1, which shifts the gun button by one bit, and being odd reads the held buttons. The
// order of both enums must keep to this.
bool GameInputTestButton(int player, GameInput input) {
  const GameInputRecord& record = GameInputGetRecord(player);
  const uint32_t button = kGameButtonGun << input / 2;
  return (input % 2 ? record.held : record.pressed) & button;
}
float GameInputGetAnalog(int, GameInput input) {
  constexpr float kFull = 32'768;
  const ControllerState& pad = controllers[0];
  // A raw value of 16384 becomes 0.5.
  if (input == kInputLateral) return pad.leftX / kFull;
  if (input == kInputVertical) return -pad.leftY / kFull;
  // Any other input gets the difference of the triggers: the left one counts as positive, and
  // equal pressure on both gives 0.
  return (pad.leftTrigger - pad.rightTrigger) / kFull;
}
bool KeyWasPressed(int) { return false; }

}  // namespace title
