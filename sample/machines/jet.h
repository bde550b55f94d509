// The jet of the title picture and what it leaves behind.
#pragma once

#include "sample/painting.h"

namespace sample {

/// Climbs to the right.
Painting PaintJet();
/// Lies straight, with its fresh end on the right.
Painting PaintTrail();

}  // namespace sample
