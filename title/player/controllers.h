// The four controllers as the console reports them.
#pragma once

#include <cstdint>

namespace title {

struct ControllerState {
  bool connected;
  bool hasMotors;
  bool isFlightStick;
  uint32_t held, previous, pressed, released;
  uint32_t repeat;
  uint16_t repeatCounter;
  uint32_t packetNumber;
  int32_t leftX, leftY, rightX, rightY;
  int32_t leftTrigger, rightTrigger;
  float rumbleStrength;  ///< 0 to 1
  int32_t rumbleFrames;
  int32_t rumbleLevel;  ///< priority of the request
};
extern ControllerState controllers[4];

/// Makes a controller vibrate for some frames, unless something more important does.
void PadVibrationSet(int controller, float strength, int32_t frames, int32_t priority);

}  // namespace title
