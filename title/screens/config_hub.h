// The screen that leads to all settings.
#pragma once

namespace title {

/// Whether the player has asked for the closing sequence.
bool ConfigHubIsState7();

}  // namespace title
