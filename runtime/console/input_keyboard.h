// The keyboard as a controller: which key stands for which button is set by the `keybind_*` settings.
#pragma once

#include <SDL_scancode.h>

#include <set>

#include "runtime/console/input.h"

namespace console {

/// What a controller would report while these keys are held.
InputGamepad GamepadFromKeys(const std::set<SDL_Scancode>& held);

/// Moves the sticks from where they were at the title's last look towards what the keys say now, so that a short press
/// steers a little. Menus see a direction at once.
InputGamepad FollowKeys(const InputGamepad& last, InputGamepad keys);

}  // namespace console
