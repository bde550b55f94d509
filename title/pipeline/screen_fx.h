// Effects on the whole picture.
#pragma once

namespace title {

void ScreenFxTaskCreate();
/// Brings the scene to the screen, with the effects that run.
void ScreenFxDrawScene();

}  // namespace title
