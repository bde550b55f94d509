// The screen that leads to all settings.
#pragma once

namespace title {

bool ConfigHubOpen();
void ConfigHubClose();
bool ConfigHubIsRunning();

/// Whether the player has asked for the closing sequence.
bool ConfigHubIsState7();

}  // namespace title
