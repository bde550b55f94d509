// Draws the title's frames.
#pragma once

#include "title/vector.h"

namespace title {

/// From now on the application runs and draws the game's frames.
void RenderInstallAppHooks();
void RenderShutdown();

/// From the world to the camera of this frame's main view.
const Matrix& RenderGetFrameViewMatrix();

}  // namespace title
