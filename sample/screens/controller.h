// A picture of a controller.
#pragma once

#include "sample/painting.h"

namespace sample {

constexpr Light kControllerPart{0.5f, 0.52f, 0.6f};
constexpr float kControllerWidth = 400, kControllerHeight = 250;

struct ControllerLights {
  // Unset lights are those of the cross and buttons, so sticks and triggers then look like plain
  // parts.
  Light leftStick = kControllerPart, rightStick = kControllerPart, triggers = kControllerPart;
};
Painting PaintController(const ControllerLights& lights = {});

}  // namespace sample
