/*
 * Collects controller and keyboard input from SDL and hands it to the title, one state for each
 * port. HandleEvent assigns controllers to ports and keeps the sets of keys; XamInputGetState
 * reads buttons and sticks from SDL when asked and merges the keyboard into the first port. All of
 * it shares one Input behind a mutex. The title's look at the first port moves the keyboard on: it
 * shows the keys pressed since the last look, and InputGetKeys gives the characters of that same
 * look. While the callback says that the title isn't active, it gets a pad at rest.
 */
#include "runtime/console/input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <mutex>
#include <set>
#include <tuple>
#include <utility>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/console/input_keyboard.h"
#include "runtime/console/input_system.h"

namespace console {
namespace {

constexpr uint32_t kVibrationMilliseconds = 500;
constexpr uint16_t kAllButtons = 0xFFFF;

const rex::cvar::Setting<bool> keyboardControls{"mnk_mode", "Input", "Play with the keyboard as controller 1", false};

struct Port {
  SDL_GameController* controller = nullptr;
  bool hasGone = false;   ///< since the title has looked
  uint32_t goneAs = 0;    ///< its controller left as this one of all; 0: it had none
  uint16_t heldOver = 0;  ///< buttons down since before the title got its input back; it sees them once they came up
  InputState reported{.packetNumber = 1};
};

// Keys pass through stages: HandleEvent derives keyboard and titleKeyboard from the key sets, and
// a look by the title turns titleKeyboard into seenKeyboard. The mutex guards every field here.
struct Input {
  std::mutex mutex;
  std::array<Port, kInputPorts> ports;
  uint32_t gone = 0;  ///< controllers that have left so far
  std::set<SDL_Scancode> heldKeys;
  std::set<SDL_Scancode> newKeys;  ///< pressed since the title has looked; they may be up again
  InputGamepad keyboard;           ///< what the held keys give
  InputGamepad titleKeyboard;      ///< with the new ones
  InputGamepad seenKeyboard;       ///< what the title has seen of it
  std::bitset<128> heldCharacters, newCharacters, seenCharacters;
  std::function<bool()> isActive;
};

Input& GetInput() {
  static Input& input = *new Input;  // the title's threads may outlive the statics
  return input;
}

void ForgetNewKeys(Input& input) {
  input.newKeys.clear();
  input.newCharacters.reset();
  input.titleKeyboard = input.keyboard;
}

/// Once for each frame of the title.
void ShowKeyboard(Input& input) {
  // The new keys are shown before they are forgotten, so a key that went down and up between two
  // looks still counts for one.
  input.seenKeyboard = FollowKeys(input.seenKeyboard, input.titleKeyboard);
  input.seenCharacters = input.heldCharacters | input.newCharacters;
  ForgetNewKeys(input);
}
void HideKeyboard(Input& input) {
  input.seenKeyboard = {};
  input.seenCharacters.reset();
  ForgetNewKeys(input);
}

/// Whether the title gets input.
bool IsActive(Input& input) {
  // Takes the lock itself, so the caller must not hold it yet. Without a callback the title counts
  // as active.
  std::unique_lock lock(input.mutex);
  const std::function<bool()> isActive = input.isActive;
  lock.unlock();  // the callback may do what it likes
  if (!isActive || isActive()) return true;
  lock.lock();
  for (Port& port : input.ports) port.heldOver = kAllButtons;
  HideKeyboard(input);
  return false;
}

/// With a dead zone: a stick that rests beside its middle gives nothing, and from the zone's edge on it rises from
/// zero.
std::pair<int16_t, int16_t> ReadStick(float right, float up) {
  constexpr float kWhole = 32767, kRest = kWhole / 10;
  const float way = std::hypot(right, up);
  if (way <= kRest) return {};
  // The length of the stick's way is scaled, not each axis alone, so its direction stays. Pushed
  // to 18022 on one axis it is halfway from the zone's edge at 3276.7 to 32767 and gives 16383. In
  // a corner the length can pass 32767, hence the clamp.
  const float scale = (way - kRest) / (kWhole - kRest) * kWhole / way;
  const auto scaled = [=](float part) { return static_cast<int16_t>(std::clamp(part * scale, -kWhole, kWhole)); };
  return {scaled(right), scaled(up)};
}

InputGamepad ReadController(SDL_GameController* controller) {
  static constexpr std::pair<SDL_GameControllerButton, InputButton> kButtons[] = {
      {SDL_CONTROLLER_BUTTON_A, kButtonA},
      {SDL_CONTROLLER_BUTTON_B, kButtonB},
      {SDL_CONTROLLER_BUTTON_X, kButtonX},
      {SDL_CONTROLLER_BUTTON_Y, kButtonY},
      {SDL_CONTROLLER_BUTTON_BACK, kButtonBack},
      {SDL_CONTROLLER_BUTTON_GUIDE, kButtonGuide},
      {SDL_CONTROLLER_BUTTON_START, kButtonStart},
      {SDL_CONTROLLER_BUTTON_LEFTSTICK, kButtonLeftStick},
      {SDL_CONTROLLER_BUTTON_RIGHTSTICK, kButtonRightStick},
      {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, kButtonLeftShoulder},
      {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, kButtonRightShoulder},
      {SDL_CONTROLLER_BUTTON_DPAD_UP, kButtonDpadUp},
      {SDL_CONTROLLER_BUTTON_DPAD_DOWN, kButtonDpadDown},
      {SDL_CONTROLLER_BUTTON_DPAD_LEFT, kButtonDpadLeft},
      {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, kButtonDpadRight},
  };
  InputGamepad pad;
  for (const auto& [button, bit] : kButtons) {
    if (SDL_GameControllerGetButton(controller, button)) pad.buttons |= bit;
  }
  const auto axis = [&](SDL_GameControllerAxis which) { return SDL_GameControllerGetAxis(controller, which); };
  // A trigger's axis runs from 0 to 32767, and 32767 >> 7 is 255.
  const auto trigger = [&](SDL_GameControllerAxis which) { return static_cast<uint8_t>(axis(which) >> 7); };
  pad.leftTrigger = trigger(SDL_CONTROLLER_AXIS_TRIGGERLEFT);
  pad.rightTrigger = trigger(SDL_CONTROLLER_AXIS_TRIGGERRIGHT);
  // SDL counts down as positive, the title up. The minus works on an int, so -32768 doesn't
  // overflow.
  std::tie(pad.leftX, pad.leftY) = ReadStick(axis(SDL_CONTROLLER_AXIS_LEFTX), -axis(SDL_CONTROLLER_AXIS_LEFTY));
  std::tie(pad.rightX, pad.rightY) = ReadStick(axis(SDL_CONTROLLER_AXIS_RIGHTX), -axis(SDL_CONTROLLER_AXIS_RIGHTY));
  return pad;
}

InputGamepad Merge(const InputGamepad& a, const InputGamepad& b) {
  // The axis pushed further wins, whatever its sign: 12000 and -32767 give -32767. A sum could
  // leave the range.
  const auto further = [](int16_t x, int16_t y) { return std::abs(x) >= std::abs(y) ? x : y; };
  return {
      .buttons = static_cast<uint16_t>(a.buttons | b.buttons),
      .leftTrigger = std::max(a.leftTrigger, b.leftTrigger),
      .rightTrigger = std::max(a.rightTrigger, b.rightTrigger),
      .leftX = further(a.leftX, b.leftX),
      .leftY = further(a.leftY, b.leftY),
      .rightX = further(a.rightX, b.rightX),
      .rightY = further(a.rightY, b.rightY),
  };
}

/// What is plugged into the port; the keyboard doesn't count.
SDL_GameController* ControllerAt(const Input& input, uint32_t port) {
  return port < kInputPorts ? input.ports[port].controller : nullptr;
}

bool HasKeyboard(uint32_t port) { return port == 0 && keyboardControls; }

/// A controller takes the place of the one that left last: there somebody waits to play on.
void Connect(Input& input, int device) {
  // Free ports rank above taken ones, and among them the highest goneAs wins: if two are free with
  // goneAs 1 and 3, the new controller gets the one with 3. Equal ones go to the lowest port. When
  // even the best has a controller, all are taken and the device is ignored.
  const auto free = std::ranges::max_element(input.ports, {},
                                             [](const Port& port) { return std::pair(!port.controller, port.goneAs); });
  if (free->controller) return;
  free->controller = SDL_GameControllerOpen(device);
  // A controller that is back before the title looked was never missing to it.
  free->hasGone = false;
  const char* name = SDL_GameControllerName(free->controller);
  rex::Log("input").info("Controller {}: {}", free - input.ports.begin() + 1, name ? name : SDL_GetError());
}

void Disconnect(Input& input, SDL_JoystickID id) {
  SDL_GameController* gone = SDL_GameControllerFromInstanceID(id);
  // A null pointer would match a free port here, so it is ruled out below.
  const auto port = std::ranges::find(input.ports, gone, &Port::controller);
  if (!gone || port == input.ports.end()) return;
  SDL_GameControllerClose(std::exchange(port->controller, nullptr));
  port->hasGone = true;
  port->goneAs = ++input.gone;
}

/// What is held at the port. The caller has the lock.
InputGamepad ReadPort(const Input& input, uint32_t port, const InputGamepad& keyboard) {
  SDL_GameController* controller = ControllerAt(input, port);
  const InputGamepad pad = controller ? ReadController(controller) : InputGamepad{};
  return HasKeyboard(port) ? Merge(pad, keyboard) : pad;
}

InputGamepad ReadForTitle(Input& input, uint32_t port) {
  InputGamepad pad = ReadPort(input, port, input.seenKeyboard);
  uint16_t& heldOver = input.ports[port].heldOver;
  // After IsActive has set all bits, this keeps those still down: with A held, 0xFFFF becomes
  // 0x1000, and A is hidden until a read finds it up, which clears the bit. Triggers and sticks
  // aren't held back.
  heldOver &= pad.buttons;
  pad.buttons &= ~heldOver;
  return pad;
}

}  // namespace

uint32_t XamInputGetState(uint32_t port, InputState* state) {
  Input& input = GetInput();
  const bool active = IsActive(input);
  std::lock_guard lock(input.mutex);
  // Comes before the check for a controller, so that InputGetKeys works without one.
  if (active && port == 0) ShowKeyboard(input);
  // Whoever played with a controller that has gone notices, though the keyboard takes its place.
  const bool hasGone = port < kInputPorts && std::exchange(input.ports[port].hasGone, false);
  // hasGone was cleared as it was read, so a lost controller is reported once. A port out of range
  // has no controller and no keyboard, and so never reaches the array below.
  if (hasGone || (!ControllerAt(input, port) && !HasKeyboard(port))) return kErrorDeviceNotConnected;
  const InputGamepad pad = active ? ReadForTitle(input, port) : InputGamepad{};
  InputState& reported = input.ports[port].reported;
  // The number moves only when the pad differs. After 0xFFFFFFFF the sum wraps to 0, and max makes
  // it 1.
  if (pad != reported.gamepad) reported = {std::max(reported.packetNumber + 1, 1u), pad};
  *state = reported;
  return kSuccess;
}

uint32_t XamInputGetCapabilities(uint32_t port, InputCapabilities* capabilities) {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  SDL_GameController* controller = ControllerAt(input, port);
  if (!controller && !HasKeyboard(port)) return kErrorDeviceNotConnected;
  *capabilities = {};
  if (!controller) return kSuccess;
  if (SDL_JoystickGetType(SDL_GameControllerGetJoystick(controller)) == SDL_JOYSTICK_TYPE_FLIGHT_STICK) {
    capabilities->subtype = kSubtypeFlightStick;
  }
  if (SDL_GameControllerHasRumble(controller)) capabilities->vibration = {0xFFFF, 0xFFFF};
  return kSuccess;
}

std::bitset<128> InputGetKeys() {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  return input.seenCharacters;
}

uint32_t XamInputSetState(uint32_t port, const InputVibration& vibration) {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  SDL_GameController* controller = ControllerAt(input, port);
  if (!controller) return HasKeyboard(port) ? kSuccess : kErrorDeviceNotConnected;
  SDL_GameControllerRumble(controller, vibration.leftMotor, vibration.rightMotor, kVibrationMilliseconds);
  return kSuccess;
}

// Takes the keys held now and leaves alone what belongs to the title: new keys stay new, heldOver
// isn't applied and the left stick doesn't move step by step.
InputGamepad ReadAllControllers() {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  InputGamepad all;
  for (uint32_t port = 0; port < kInputPorts; ++port) all = Merge(all, ReadPort(input, port, input.keyboard));
  return all;
}

InputSystem::InputSystem() {
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) rex::Log("input").warn("No controllers: {}", SDL_GetError());
}

// HideKeyboard copies keyboard into titleKeyboard, so keyboard is cleared first. The controllers
// are closed while SDL's subsystem still runs.
InputSystem::~InputSystem() {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  input.isActive = nullptr;
  input.heldKeys.clear();
  input.heldCharacters.reset();
  input.keyboard = {};
  HideKeyboard(input);
  for (Port& port : input.ports) {
    port.heldOver = 0;
    port.hasGone = false;
    port.goneAs = 0;
    if (port.controller) SDL_GameControllerClose(std::exchange(port.controller, nullptr));
  }
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void InputSystem::SetActiveCallback(std::function<bool()> isActive) {
  Input& input = GetInput();
  std::lock_guard lock(input.mutex);
  input.isActive = std::move(isActive);
}

void InputSystem::HandleEvent(const SDL_Event& event) {
  Input& input = GetInput();
  const bool active = IsActive(input);
  std::lock_guard lock(input.mutex);
  switch (event.type) {
    // For an added device this number is an index, for a removed one the instance id.
    case SDL_CONTROLLERDEVICEADDED:
      return Connect(input, event.cdevice.which);
    case SDL_CONTROLLERDEVICEREMOVED:
      return Disconnect(input, event.cdevice.which);
    case SDL_KEYDOWN:
      input.heldKeys.insert(event.key.keysym.scancode);
      // A repeat counted as new would keep a released key down for one more look.
      if (!event.key.repeat) input.newKeys.insert(event.key.keysym.scancode);
      break;
    case SDL_KEYUP:
      input.heldKeys.erase(event.key.keysym.scancode);
      break;
    default:
      return;
  }
  if (const SDL_Keycode character = event.key.keysym.sym; character > 0 && character < 128) {
    input.heldCharacters[character] = event.type == SDL_KEYDOWN;
    input.newCharacters |= input.heldCharacters;
  }
  input.keyboard = GamepadFromKeys(input.heldKeys);
  std::set<SDL_Scancode> seen = input.heldKeys;
  seen.insert(input.newKeys.begin(), input.newKeys.end());
  input.titleKeyboard = GamepadFromKeys(seen);
  // What is pressed while the title is inactive must not reach it later.
  if (!active) ForgetNewKeys(input);
}

}  // namespace console
