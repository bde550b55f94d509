// The layouts of the controllers' buttons.
#include <algorithm>

#include "sample/sample.h"
#include "title/engine/input/pad.h"
#include "title/engine/input/pad_tables.h"

namespace sample {
namespace {

using namespace title;

// Links each button of the controller to what it does in the game, with 0 for nothing. The
// triggers are listed although they do nothing here, because WithoutTriggers looks for these
// entries to fill them in.
constexpr PadLayout kTriggers{{
    {kButtonA, kPadButtonGun},
    {kButtonB, kPadButtonMissile},
    {kButtonX, kPadButtonSpecial},
    {kButtonY, 0},
    {kButtonLeftTrigger, 0},
    {kButtonRightTrigger, 0},
    {kButtonLeftShoulder, kPadButtonSpecial},
    {kButtonRightShoulder, kPadButtonSpecial},
    {kButtonLeftStick, 0},
    {kButtonRightStick, kPadButtonSpecial},

    {kButtonStart, kPadButtonStart},
    {kPadLeft, kPadButtonLeft},
    {kPadRight, kPadButtonRight},
}};

/// With a stick as throttle, the triggers fire.
PadLayout WithoutTriggers() {
  // Works on a copy, so the table above stays as it is for the layouts that use it unchanged.
  PadLayout layout = kTriggers;
  for (PadButtonEntry& entry : layout.entries) {
    if (entry.held == kButtonLeftTrigger) entry.buttons = kPadButtonMissile;
    if (entry.held == kButtonRightTrigger) entry.buttons = kPadButtonGun;
  }
  return layout;
}

const Step kPads{"pads", [](Folder&) {
                   // All layouts get firing triggers first, and then two of them are put back to
                   // kTriggers. The other way round, the fill would wipe out both exceptions.
                   std::ranges::fill(padLayouts, WithoutTriggers());
                   padLayouts[kTriggersAreThrottle] = padLayouts[kPadIsFlightStick] = kTriggers;
                   *inputTiming = {.delay = 24, .interval = 5, .pulses = 10, .doubleTap = 15};
                 }};

}  // namespace
}  // namespace sample
