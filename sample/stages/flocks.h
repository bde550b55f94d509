// Flocks of small scouts, which fly with somebody and fall with him.
#pragma once

#include "sample/stages/encounters.h"

namespace sample {

enum class Sky { Wide, Narrow };

/// Gives each wave a flock, if there is somebody in it whom scouts can follow. Each has another form than the one
/// before it; in a narrow sky they fly close together.
std::vector<Wave> WithFlocks(std::vector<Wave> waves, Sky sky = Sky::Wide);

}  // namespace sample
