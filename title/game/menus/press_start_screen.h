// Waits for the first player to press START.
#pragma once

namespace title {

void PressStartScreenOpen();
void PressStartScreenClose();
bool PressStartScreenIsOpen();

}  // namespace title
