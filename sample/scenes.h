// What the scenes of the sample game show over their picture. It lies in the layout of the messages.
#pragma once

#include <vector>

#include "sample/sprite_writer.h"

namespace sample {

std::vector<Animation> MakeSceneCaptions();

}  // namespace sample
