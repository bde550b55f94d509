// The animated models of the sample game.
#pragma once

#include "sample/sample.h"
#include "sample/writers/animated_model_writer.h"
#include "title/engine/animation/models.h"

namespace sample {

using AnimatedModels = Parts<std::function<AnimatedModel()>, title::AnimatedModel>;

}  // namespace sample
