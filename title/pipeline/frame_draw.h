// Draws the title's frames.
#pragma once

namespace title {

/// From now on the application runs and draws the game's frames.
void RenderInstallAppHooks();
void RenderShutdown();

}  // namespace title
