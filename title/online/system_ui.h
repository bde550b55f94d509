// The console's own dialogs.
#pragma once

#include <cstdint>
#include <span>

namespace title {

/// Shows a player a message of the system; false when it can't be shown now. Without a title it has the player's.
bool SysUiSignInBox(int user, const char* title, const char* text, std::span<const char* const> buttons,
                    int focusButton);
/// Whether the message is closed.
bool SysUiMessageBoxIdle();

// The console's own screens.
void SysUiShowAchievements();
void SysUiShowGamerCard(uint64_t player);
/// Whether they are closed.
bool LiveRequestIdle();
/// Whether the console shows something over the title.
bool SysUiBusy();

/// Shows the damaged-disc message to the active player. Doesn't wait for it.
void SysUiDirtyDiscAsync();

}  // namespace title
