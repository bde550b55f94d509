// Effects on the whole picture.
#pragma once

namespace title {

void ScreenFxTaskCreate();

/// Loads the textures of effects.
void ScreenFxPackageLoadStart();
/// Whether they are there. To be asked in every frame until then.
bool ScreenFxPackagePoll();

}  // namespace title
