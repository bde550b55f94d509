// The console's own dialogs.
#pragma once

#include <cstdint>
#include <span>

namespace title {

/// Shows a player a message, as soon as the console shows nothing else. False while another one is open. Without a
/// title it has the player's name.
bool SysUiMessageBoxOpen(int user, const char* title, const char* text, std::span<const char* const> buttons,
                         int focusButton);
/// Whether the message is closed.
bool SysUiMessageBoxIdle();
/// What the player has pressed then; -1: nothing.
int SysUiMessageBoxGetButton();

// The console's own screens, for the active player.
void SysUiShowAchievements();
void SysUiShowGamerCard(uint64_t player);
/// Whether they are closed.
bool LiveRequestIdle();
/// Whether the console shows something over the title.
bool SysUiBusy();

}  // namespace title
