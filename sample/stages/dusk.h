// The scene of the title picture: the sea at dusk.
#pragma once

#include "sample/painting.h"

namespace sample {

/// Light of the clear sky and its sun. Places are counted in heights of the screen: to the right of the sun, and up
/// from the horizon.
Light SkyLight(float right, float up);

/// The whole screen.
Painting PaintDusk();
/// Thin clouds as wide as the screen, which fit to themselves on both sides.
Painting PaintMist();

}  // namespace sample
