// Adapts the picture's brightness to the scene, as an eye does: slowly to how bright it is, and at once to the sun and
// to flashes.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

void ExposureTaskCreate();
/// Measures the scene that was drawn.
void ExposureMeasureDraw();

// What flashes. Of all that is announced, the largest on the screen counts, once.

/// For so many frames. There is room for 16.
void ScreenFxAddPoint(const Vec3& position, float frames, float radius);
/// A model of the model manager, by its key. There is room for four.
void ExposureAddModel(uint32_t model);

}  // namespace title
