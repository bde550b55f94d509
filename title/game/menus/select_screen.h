// Lets the player choose his aircraft and its colors.
#pragma once

namespace title {

/// Tells the game's flow when it is done.
void SelectScreenCreate();

}  // namespace title
