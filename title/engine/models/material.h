// Materials of models: their textures, blending, colors and programs.
#pragma once

#include "title/engine/models/model_draw.h"

namespace title {

/// Whether the pass of blended groups draws it.
bool IsBlended(const Material& material);

/// Draws with the group's material from now on. `program` takes the place of its own unless it is null.
void MaterialBind(const ModelDrawInfo& group, const char* program);
void MaterialUnbind(const Material& material);

}  // namespace title
