// What the events of the stages show.
#pragma once

#include <vector>

#include "sample/sprite_writer.h"

namespace sample {

/// For layout 0x2000E.
std::vector<Animation> MakeEventBanners();

}  // namespace sample
