/*
 * Keeps the state of the four controllers and decides which vibration request each of them
 * follows.
 */
#include "title/player/controllers.h"

#include <algorithm>
#include <iterator>

namespace title {

ControllerState controllers[4];

void PadVibrationSet(int controller, float strength, int32_t frames, int32_t priority) {
  if (controller < 0 || controller >= std::ssize(controllers)) return;
  ControllerState& state = controllers[controller];
  // An equal priority replaces the request, so a new one of the same kind restarts it.
  if (priority < state.rumbleLevel) return;
  state.rumbleStrength = strength > 0 ? std::min(strength, 1.f) : 0;  // not a number: 0
  state.rumbleFrames = frames;
  state.rumbleLevel = priority;
}

}  // namespace title
