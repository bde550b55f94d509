// For tests: controllers that exist only for SDL.
#pragma once

#include <SDL.h>
#include <gtest/gtest.h>

#include "runtime/console/input_system.h"

namespace console {

// Plugs a controller into SDL for as long as the object lives. SDL keeps its address for the
// rumble callback, so the object must not move.
class VirtualController {
 public:
  explicit VirtualController(bool rumbles = true) {
    // Once something was drawn there is a window, which never has the focus.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    SDL_VirtualJoystickDesc description{};
    description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    description.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    description.naxes = SDL_CONTROLLER_AXIS_MAX;
    description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
    // One bit for each axis, from the lowest up: six axes give (1 << 6) - 1 = 63.
    description.axis_mask = (1 << SDL_CONTROLLER_AXIS_MAX) - 1;
    description.button_mask = (1 << SDL_CONTROLLER_BUTTON_MAX) - 1;
    description.userdata = this;
    // Without the callback SDL treats the controller as one that can't rumble.
    if (rumbles) {
      description.Rumble = [](void* self, Uint16 low, Uint16 high) {
        static_cast<VirtualController*>(self)->motors = {low, high};
        return 0;
      };
    }
    const int index = SDL_JoystickAttachVirtualEx(&description);
    joystick_ = SDL_JoystickOpen(index);
    EXPECT_TRUE(joystick_) << SDL_GetError();
  }
  ~VirtualController() {
    // The number has to be read before the joystick is closed. Detaching wants an index, which
    // shifts as other devices come and go, so it is looked up again by that number.
    const SDL_JoystickID id = SDL_JoystickInstanceID(joystick_);
    SDL_JoystickClose(joystick_);
    for (int index = 0; index < SDL_NumJoysticks(); ++index) {
      if (SDL_JoystickGetDeviceInstanceID(index) == id) SDL_JoystickDetachVirtual(index);
    }
  }

  // Takes effect when SDL next updates its joysticks, as it does while HandleEvents polls.
  void Press(SDL_GameControllerButton button, bool down) { SDL_JoystickSetVirtualButton(joystick_, button, down); }
  void Move(SDL_GameControllerAxis axis, int16_t value) { SDL_JoystickSetVirtualAxis(joystick_, axis, value); }

  InputVibration motors;

 private:
  SDL_Joystick* joystick_;
};

/// The system learns what has been plugged in and out.
inline void HandleEvents(InputSystem& system) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) system.HandleEvent(event);
}

}  // namespace console
