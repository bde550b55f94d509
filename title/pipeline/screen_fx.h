// Effects on the whole picture.
#pragma once

#include <cstdint>

namespace title {

void ScreenFxTaskCreate();
/// Brings the scene to the screen, with the effects that run.
void ScreenFxDrawScene();

/// Fades from one colour, 0xAARRGGBB, to another. Only an effect of a higher priority takes its place.
void ScreenFxFade(uint32_t from, uint32_t to, int32_t frames, int32_t priority);

/// Loads the textures of effects.
void ScreenFxPackageLoadStart();
/// Whether they are there. To be asked in every frame until then.
bool ScreenFxPackagePoll();

}  // namespace title
