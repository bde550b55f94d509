// The animated models of the sample game, by their numbers in `data/models.bin`. The title has numbers of its own for
// its flashes, flames and blasts: 0x2060000 is number 6.
#pragma once

#include "sample/animated_model_writer.h"
#include "sample/sample.h"

namespace sample {

using AnimatedModels = Parts<std::function<AnimatedModel()>>;

}  // namespace sample
