// The players' controllers.
#pragma once

#include "title/guest.h"
#include "title/player/controllers.h"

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

// The controllers' buttons that mean something in menus.
constexpr uint32_t kPadY = kButtonY;
constexpr uint32_t kPadCancel = kButtonB;
constexpr uint32_t kPadDecide = kButtonA;
constexpr uint32_t kPadStart = kButtonStart;
constexpr uint32_t kPadRight = kButtonPadRight | kButtonLeftStickRight;
constexpr uint32_t kPadLeft = kButtonPadLeft | kButtonLeftStickLeft;

// The first pad on which one of the buttons is held or was pressed; -1: none.
int PadFindButtonHeld(uint32_t buttons);
int PadFindButton(uint32_t buttons);
int PadFindDecide();
int PadFindCancel();

}  // namespace title
