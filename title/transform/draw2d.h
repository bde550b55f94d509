// Draws flat pictures over the scene, in layers.
#pragma once

namespace title {

/// Empties the layers for the frame.
void Draw2DFrameBegin();
void Draw2DShutdown();

}  // namespace title
