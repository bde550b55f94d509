// What others ask of a model that the model manager plays, by its key.
#pragma once

#include <cstdint>

#include "title/core/shapes.h"

namespace title {

bool ModelIsPlaying(uint32_t model);
/// Seconds since its animation began.
float ModelGetTime(uint32_t model);
/// In the world. Null when there is no such model.
const Sphere* ModelGetBounds(uint32_t model);
/// From a part, 0 being the whole model, to the world. Null when there is no such part.
const Matrix* ModelGetPartMatrix(uint32_t model, int32_t part);

}  // namespace title
