// The screen after a game.
#pragma once

namespace title {

void PanelScreenOpen(bool asksToQuit);
void PanelScreenClose();
/// False once the player has answered.
bool PanelScreenIsOpen();
/// Whether the player wants to quit.
bool PanelScreenGetChoice();

}  // namespace title
