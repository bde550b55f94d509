// Draws the title's frames.
#pragma once

namespace title {

/// What all tasks draw, and then the passes that bring it to the screen. Nothing before the first update is over.
void RenderFrameDraw();

}  // namespace title
