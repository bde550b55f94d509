// Adapts the picture's brightness to the scene.
#pragma once

namespace title {

void ExposureTaskCreate();

}  // namespace title
