// What the stage's environment does to the picture: fog, the color of the sun, the haze of the sky, and its tone.
#pragma once

namespace title {

/// Gives the environment that holds now to the renderer and its programs.
void RenderApplyFog();

}  // namespace title
