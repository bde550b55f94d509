// The jet of the title picture.
#pragma once

#include "sample/painting.h"

namespace sample {

/// Flies to the right, with its engines at `kJetEngines`, in pixels from the top left corner.
Painting PaintJet();
constexpr float kJetEnginesX = 62, kJetEnginesY = 122;

}  // namespace sample
