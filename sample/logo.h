// The title's name, before and after a jet has flown through it.
#pragma once

#include "sample/painting.h"

namespace sample {

Painting PaintLogo();
Painting PaintCutLogo();
/// A band of light for the letters.
Painting PaintGleam();

}  // namespace sample
