// For tests and benchmarks: somebody at the keyboard, which is the first controller.
#pragma once

#include <SDL.h>

#include "runtime/app/cvar.h"
#include "runtime/console/input_system.h"

namespace console {

class VirtualKeyboard {
 public:
  VirtualKeyboard() { rex::cvar::SetFlagByName("mnk_mode", "true"); }
  ~VirtualKeyboard() { rex::cvar::SetFlagByName("mnk_mode", "false"); }

  void Press(SDL_Scancode key, bool down) {
    SDL_Event event{.type = down ? SDL_KEYDOWN : SDL_KEYUP};
    event.key.keysym.scancode = key;
    system_.HandleEvent(event);
  }

 private:
  InputSystem system_;
};

}  // namespace console
