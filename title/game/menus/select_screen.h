// Lets the player choose his aircraft and its colours.
#pragma once

namespace title {

/// Tells the game's flow when it is done.
void SelectScreenCreate();

}  // namespace title
