// The players' controllers.
#pragma once

#include "title/player/controllers.h"

namespace title {

void PadClear();
/// Reads the controllers. Once a frame.
void PadPoll();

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
