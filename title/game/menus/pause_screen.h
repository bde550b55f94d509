// The screen of the paused game.
#pragma once

namespace title {

/// From now on the game can be paused.
void PadScreenOpen();
void PadScreenClose();

}  // namespace title
