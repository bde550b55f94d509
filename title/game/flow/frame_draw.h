// Draws the title's frames.
#pragma once

namespace title {

/// From now on the application runs and draws the game's frames.
void RenderInstallAppHooks();

/// What all tasks draw, and then the passes that bring it to the screen. Nothing before the first update is over.
void RenderFrameDraw();

}  // namespace title
