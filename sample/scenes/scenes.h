// The scenes of the sample game.
#pragma once

#include <string>

#include "sample/writers/sprite_writer.h"

namespace sample {

/// What they show over their picture. It lies in the layout of the messages.
Animations MakeSceneCaptions();

/// Returns the path for its file.
std::string AddScene(int number);

}  // namespace sample
