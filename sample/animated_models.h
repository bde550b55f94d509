// The animated models of the sample game.
#pragma once

#include "sample/animated_model_writer.h"
#include "sample/sample.h"
#include "title/engine/animation/models.h"

namespace sample {

using AnimatedModels = Parts<std::function<AnimatedModel()>, title::AnimatedModel>;

}  // namespace sample
