// The title's name, cut in two by a jet.
#pragma once

#include "sample/painting.h"

namespace sample {

Painting PaintLogo();

}  // namespace sample
