// The players' controllers.
#pragma once

#include <cstdint>

#include "title/guest.h"

namespace title {

void PadClear();
/// Reads the controllers. Once a frame.
void PadPoll();

/// What one of the two pads says.
struct PadFrame {
  u32 buttons;  ///< of the game
  s16 integerAxes[8];
  f32 axes[8];  ///< stick x and y, the third axis, throttle, and four more
};
static_assert(sizeof(PadFrame) == 52);
/// False, and nothing is written, when there is no such pad.
bool PadSlotCopyOutput(PadFrame* frame, int pad);

enum PadButton : uint32_t {
  kPadY = 0x1,
  kPadCancel = 0x2,
  kPadDecide = 0x4,
  kPadStart = 0x200,
  kPadRight = 0x22000,  ///< on the pad or with the left stick
  kPadLeft = 0x88000,
};

// The first pad on which one of the buttons is held or was pressed; -1: none.
int PadFindButtonHeld(uint32_t buttons);
int PadFindButton(uint32_t buttons);
int PadFindDecide();
int PadFindCancel();

}  // namespace title
