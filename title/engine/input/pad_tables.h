// What the title's data tell of the players' input.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

/// What some buttons of a controller mean.
struct PadButtonEntry {
  u32 held;     ///< ControllerButton bits; one of them is enough
  u32 buttons;  ///< PadButton bits
};
struct PadLayout {
  PadButtonEntry entries[24];  ///< the first kPadButtonCount are the player's to change
};
static_assert(sizeof(PadLayout) == 192);

/// By PadControl.
constexpr int kPadLayoutCount = 4;
extern const Static<PadLayout[kPadLayoutCount]> padLayouts;

/// What players can give a button to do, as a PadButton bit; the first one is nothing.
constexpr int kPadMeaningCount = 4;
extern const Static<u32[kPadMeaningCount]> padMeanings;

/// How buttons repeat, in frames.
struct InputTiming {
  s16 delay, interval;
  s16 pulses;     ///< after so many it goes on all the time
  s16 doubleTap;  ///< the longest time between two taps
};
extern const Static<InputTiming> inputTiming;

}  // namespace title
