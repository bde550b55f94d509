// The four controllers as the console reports them.
#pragma once

#include <cstdint>

namespace title {

/// Sticks count as buttons once they are pushed far enough.
enum ControllerButton : uint32_t {
  kButtonY = 1 << 0,
  kButtonB = 1 << 1,
  kButtonA = 1 << 2,
  kButtonX = 1 << 3,
  kButtonLeftTrigger = 1 << 4,
  kButtonRightTrigger = 1 << 5,
  kButtonLeftShoulder = 1 << 6,
  kButtonRightShoulder = 1 << 7,
  kButtonBack = 1 << 8,
  kButtonStart = 1 << 9,
  kButtonRightStick = 1 << 10,
  kButtonLeftStick = 1 << 11,
  kButtonPadUp = 1 << 12,
  kButtonPadRight = 1 << 13,
  kButtonPadDown = 1 << 14,
  kButtonPadLeft = 1 << 15,
  kButtonLeftStickUp = 1 << 16,
  kButtonLeftStickRight = 1 << 17,
  kButtonLeftStickDown = 1 << 18,
  kButtonLeftStickLeft = 1 << 19,
  kButtonRightStickUp = 1 << 20,
  kButtonRightStickRight = 1 << 21,
  kButtonRightStickDown = 1 << 22,
  kButtonRightStickLeft = 1 << 23,
};

struct ControllerState {
  bool connected;
  bool isFlightStick;
  uint32_t held, pressed, released;  ///< ControllerButton bits
  uint32_t repeat;                   ///< directions and shoulder buttons: when pressed, and again while held
  uint32_t repeatCounter;            ///< frames
  uint32_t packetNumber;             ///< of the last report that was read
  int32_t leftX, leftY, rightX, rightY;
  int32_t leftTrigger, rightTrigger;  ///< up to 32,768, like a stick that is pulled
  float rumbleStrength;               ///< 0 to 1
  int32_t rumbleFrames;
  int32_t rumbleLevel;  ///< priority of the request
};
extern ControllerState controllers[4];

/// Reads them, and lets them vibrate as asked. Once a frame.
void PadPollControllers();
/// Whether the console's own interface takes the input.
bool PadInputSuspended();

/// Makes a controller vibrate for some frames, unless something more important does.
void PadVibrationSet(int controller, float strength, int32_t frames, int32_t priority);
void PadVibrationStop(int controller);

}  // namespace title
