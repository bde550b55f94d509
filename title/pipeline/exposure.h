// Adapts the picture's brightness to the scene.
#pragma once

namespace title {

void ExposureTaskCreate();
/// Measures the scene that was drawn.
void ExposureMeasureDraw();

}  // namespace title
