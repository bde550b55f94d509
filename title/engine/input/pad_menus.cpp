// What menus ask the pads.
#include "title/engine/core/system.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"

namespace title {
namespace {

// Indexed by pad and not by controller, so a pad keeps its setting when it is given another
// controller.
bool isEnabled[kPadCount] = {true, true};

/// The first pad whose controller has one of the buttons in `state`.
int Find(uint32_t buttons, uint32_t ControllerState::*state) {
  // The lower pad wins when both match. The controller is checked before it serves as an index, as
  // a pad without one reports -1.
  for (int pad = 0; pad < kPadCount; ++pad) {
    const int controller = PadSlotGetController(pad);
    if (isEnabled[pad] && controller >= 0 && controllers[controller].*state & buttons) return pad;
  }
  return -1;
}

// `back` wins when both directions are pressed. With `last` at 2, going back from 0 gives 2 if it
// wraps; otherwise the cursor stays at 0 and the result is false.
bool MoveCursor(int32_t& cursor, int32_t last, bool wraps, uint32_t back, uint32_t forth) {
  const int32_t old = cursor;
  if (PadFindButton(back, PadPress::Repeats) >= 0) {
    cursor = old > 0 ? old - 1 : wraps ? last : 0;
  } else if (PadFindButton(forth, PadPress::Repeats) >= 0) {
    cursor = old < last ? old + 1 : wraps ? 0 : last;
  }
  return cursor != old;
}

}  // namespace

// 0 leaves only the first pad on, kPadCount turns on both, and a number that fits neither, such as
// -1, turns both off.
void PadSetEnabled(int pads) {
  for (int i = 0; i < kPadCount; ++i) isEnabled[i] = pads == i || pads == kPadCount;
}
bool PadIsEnabled(int pad) { return pad >= 0 && pad < kPadCount && isEnabled[pad]; }

int PadFindButtonHeld(uint32_t buttons) { return Find(buttons, &ControllerState::held); }
int PadFindButton(uint32_t buttons, PadPress press) {
  if (TaskIsLaterPass()) return -1;
  return Find(buttons, press == PadPress::Once ? &ControllerState::pressed : &ControllerState::repeat);
}
int PadFindDecide() { return PadFindButton(SysGetButtonSwap() ? kPadCancel : kPadDecide); }
int PadFindCancel() { return PadFindButton(SysGetButtonSwap() ? kPadDecide : kPadCancel); }

// Goes by controllers and not by pads, so PadSetEnabled has no effect here.
int PadFindStartController() {
  if (TaskIsLaterPass()) return -1;
  const auto isPressed = [](int controller) { return controllers[controller].pressed & kPadStart; };
  // An active controller decides alone: if it didn't press START, the others aren't asked.
  if (const int active = PadGetActiveIndex(); active >= 0) return isPressed(active) ? active : -1;
  for (int controller = 0; controller < static_cast<int>(std::size(controllers)); ++controller) {
    if (controllers[controller].connected && isPressed(controller)) return controller;
  }
  return -1;
}

bool PadCursorStep(int32_t& cursor, int32_t last, bool wraps) {
  return MoveCursor(cursor, last, wraps, kPadUp, kPadDown);
}
bool PadCursorStepHorizontal(int32_t& cursor, int32_t last, bool wraps) {
  return MoveCursor(cursor, last, wraps, kPadLeft, kPadRight);
}

}  // namespace title
