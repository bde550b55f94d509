/*
 * Polls the four ports once a frame and turns their reports into ControllerState: button bits,
 * axes, edges, repeats and rumble. For each port PadPollControllers keeps the old held bits, lets
 * Poll update the state and send the motor speed, and then has FindChanges compare old and new.
 * Vibration requests only write to the same state, so they reach the motors at the next poll.
 */
#include "title/engine/input/controllers.h"

#include <iterator>

#include "runtime/console/input.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/math/math.h"

namespace title {

ControllerState controllers[4];

namespace {

struct {
  console::InputButton input;
  ControllerButton button;
} constexpr kButtons[] = {
    {console::kButtonY, kButtonY},
    {console::kButtonB, kButtonB},
    {console::kButtonA, kButtonA},
    {console::kButtonX, kButtonX},
    {console::kButtonLeftShoulder, kButtonLeftShoulder},
    {console::kButtonRightShoulder, kButtonRightShoulder},
    {console::kButtonBack, kButtonBack},
    {console::kButtonStart, kButtonStart},
    {console::kButtonRightStick, kButtonRightStick},
    {console::kButtonLeftStick, kButtonLeftStick},
    {console::kButtonDpadUp, kButtonPadUp},
    {console::kButtonDpadRight, kButtonPadRight},
    {console::kButtonDpadDown, kButtonPadDown},
    {console::kButtonDpadLeft, kButtonPadLeft},
};
constexpr int kStickThreshold = 18'000;
constexpr int kFullStick = 32'768, kFullTrigger = 255;

constexpr uint32_t kRepeatingButtons = kButtonLeftShoulder | kButtonRightShoulder | kButtonPadUp | kButtonPadRight |
                                       kButtonPadDown | kButtonPadLeft | kButtonLeftStickUp | kButtonLeftStickRight |
                                       kButtonLeftStickDown | kButtonLeftStickLeft;
constexpr uint32_t kRepeatDelay = 24, kRepeatInterval = 3;  // frames

constexpr float kFullSpeed = 65'535;

/// `up` is the lowest of the stick's four buttons.
uint32_t StickButtons(int x, int y, ControllerButton up) {
  // Relies on the four bits of a stick lying in the order up, right, down, left. With up at bit
  // 16, x = 20,000 gives bit 17; a diagonal push can set two bits.
  return (y > kStickThreshold) * up | (x > kStickThreshold) * up << 1 | (y < -kStickThreshold) * up << 2 |
         (x < -kStickThreshold) * up << 3;
}

uint32_t Buttons(const console::InputGamepad& pad) {
  uint32_t buttons = StickButtons(pad.leftX, pad.leftY, kButtonLeftStickUp) |
                     StickButtons(pad.rightX, pad.rightY, kButtonRightStickUp);
  for (const auto& [input, button] : kButtons) {
    if (pad.buttons & input) buttons |= button;
  }
  if (pad.leftTrigger) buttons |= kButtonLeftTrigger;
  if (pad.rightTrigger) buttons |= kButtonRightTrigger;
  return buttons;
}

bool IsController(int number) { return number >= 0 && number < std::ssize(controllers); }

void StopRumble(ControllerState& state) {
  state.rumbleStrength = 0;
  state.rumbleFrames = state.rumbleLevel = 0;
}

void Connect(ControllerState& state, uint32_t port) {
  state = {.connected = true, .held = state.held};
  console::InputCapabilities capabilities;
  if (console::XamInputGetCapabilities(port, &capabilities) != console::kSuccess) return;
  state.isFlightStick = capabilities.subtype == console::kSubtypeFlightStick;
}

void Read(ControllerState& state, const console::InputState& input) {
  if (input.packetNumber == state.packetNumber) return;
  const console::InputGamepad& pad = input.gamepad;
  state.packetNumber = input.packetNumber;
  state.held = Buttons(pad);
  state.leftX = pad.leftX;
  state.leftY = pad.leftY;
  state.rightX = pad.rightX;
  state.rightY = pad.rightY;
  // Multiplies first, as the quotient alone would be 0 in integers for all but a full pull: 255
  // gives 32,768 and 128 gives 16,448.
  state.leftTrigger = pad.leftTrigger * kFullStick / kFullTrigger;
  state.rightTrigger = pad.rightTrigger * kFullStick / kFullTrigger;
}

void Vibrate(ControllerState& state, uint32_t port) {
  uint16_t speed = 0;
  if (state.rumbleStrength > 0) {
    speed = static_cast<uint16_t>(state.rumbleStrength * kFullSpeed);
    // Counts after the speed is taken, so a request for 2 frames drives the motors in two polls
    // and the third one sends 0.
    if (--state.rumbleFrames <= 0) StopRumble(state);
  }
  console::XamInputSetState(port, {speed, speed});
}

void Poll(ControllerState& state, uint32_t port) {
  console::InputState input;
  if (console::XamInputGetState(port, &input) != console::kSuccess) {
    state = {};
    return;
  }
  if (!state.connected) Connect(state, port);
  if (PadInputSuspended()) {
    // Forgetting the packet number lets the report be read again afterwards even if it hasn't
    // changed; a button held all along then counts as pressed.
    state.held = state.packetNumber = 0;
    StopRumble(state);
  } else {
    Read(state, input);
  }
  Vibrate(state, port);
}

void FindChanges(ControllerState& state, uint32_t previous) {
  state.pressed = state.held & ~previous;
  state.released = previous & ~state.held;
  const uint32_t repeating = state.held & kRepeatingButtons;
  state.repeat = state.pressed & kRepeatingButtons;
  // A new press starts the wait again for all repeating buttons. With one held from frame 0, the
  // counter equals the frame, and repeats come at 27, 30, 33 and so on.
  if (!repeating || state.repeat) {
    state.repeatCounter = 0;
  } else if (++state.repeatCounter > kRepeatDelay && (state.repeatCounter - kRepeatDelay) % kRepeatInterval == 0) {
    state.repeat = repeating;
  }
}

}  // namespace

void PadPollControllers() {
  for (uint32_t port = 0; port < std::size(controllers); ++port) {
    // Taken before Poll, which may clear the state: buttons held when a controller is unplugged
    // still show as released.
    const uint32_t previous = controllers[port].held;
    Poll(controllers[port], port);
    FindChanges(controllers[port], previous);
  }
}

bool PadInputSuspended() { return signinState.systemUiActive || signinState.signinRequested; }

void PadVibrationSet(int controller, float strength, int32_t frames, int32_t priority) {
  if (!IsController(controller)) return;
  ControllerState& state = controllers[controller];
  // A request of equal priority replaces the running one. StopRumble sets the level to 0, which
  // opens the way for lower ones again.
  if (priority < state.rumbleLevel) return;
  state.rumbleStrength = Saturate(strength);
  state.rumbleFrames = frames;
  state.rumbleLevel = priority;
}
void PadVibrationStop(int controller) {
  if (IsController(controller)) StopRumble(controllers[controller]);
}

}  // namespace title
