// The console's controllers as the title reads them: four ports, with the keyboard on the first while `mnk_mode` is on.
#pragma once

#include <bitset>
#include <cstdint>

#include "runtime/console/error.h"

namespace console {

inline constexpr uint32_t kInputPorts = 4;

enum InputButton : uint16_t {
  kButtonDpadUp = 0x0001,
  kButtonDpadDown = 0x0002,
  kButtonDpadLeft = 0x0004,
  kButtonDpadRight = 0x0008,
  kButtonStart = 0x0010,
  kButtonBack = 0x0020,
  kButtonLeftStick = 0x0040,
  kButtonRightStick = 0x0080,
  kButtonLeftShoulder = 0x0100,
  kButtonRightShoulder = 0x0200,
  kButtonGuide = 0x0400,
  kButtonA = 0x1000,
  kButtonB = 0x2000,
  kButtonX = 0x4000,
  kButtonY = 0x8000,
};

struct InputGamepad {
  uint16_t buttons = 0;  ///< InputButton bits
  uint8_t leftTrigger = 0, rightTrigger = 0;
  int16_t leftX = 0, leftY = 0, rightX = 0, rightY = 0;  ///< right and up are positive
  bool operator==(const InputGamepad&) const = default;
};

struct InputState {
  uint32_t packetNumber = 0;  ///< never 0; changes with the gamepad
  InputGamepad gamepad;
};

struct InputVibration {
  uint16_t leftMotor = 0, rightMotor = 0;
};

enum InputSubtype : uint8_t { kSubtypeGamepad = 1, kSubtypeFlightStick = 4 };

struct InputCapabilities {
  InputSubtype subtype = kSubtypeGamepad;
  InputVibration vibration;  ///< 0: there is no such motor
};

/// They return kErrorDeviceNotConnected for a port without a controller. From any thread. A key counts as down until
/// the state was read once; what is held when the title gets its input back counts once it is pressed anew.
uint32_t XamInputGetState(uint32_t port, InputState* state);
uint32_t XamInputGetCapabilities(uint32_t port, InputCapabilities* capabilities);
/// The characters whose keys were held at the last look at the first port, also when the keyboard isn't a controller.
std::bitset<128> InputGetKeys();
/// The motors stop by themselves when the title doesn't set them again for half a second.
uint32_t XamInputSetState(uint32_t port, const InputVibration& vibration);

}  // namespace console
